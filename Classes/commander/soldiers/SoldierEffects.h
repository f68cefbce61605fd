#pragma once
#include <functional>

#include "engine/nodes/Node.h"

class FloatingTexts;
class KovArms;

// What plays over a SoldierPanel when its soldier has become stronger. It stands on the panel's lower left corner.
class SoldierEffects : public engine::Node {
public:
    static SoldierEffects* create();
    bool init();

    void onPropertyEffect(const KovArms& before, const KovArms& now);  // what has changed floats up
    void dropWaitingTexts();
    void shineOnSlot(int slot);
    void cheer();

    // The six pieces that he wore fly into him and he lights up. No touch gets through until `done` is called.
    void runQualityUpEffect(KovArms& before, KovArms& now, std::function<void()> done);

private:
    void gatherPieces(int templateId, int quality);
    void setBtnUnValid();
    void setBtnValid();

    FloatingTexts* texts_ = nullptr;
    engine::Node* block_ = nullptr;
};
