#pragma once
#include "Classes/bag/feeding/Feeding.h"
#include "Classes/ui/widgets/ExperienceBar.h"

class KovIcon;
class KovPackUseData;

// A soldier's card in the popup that shares out experience items; its bar runs with each that he gets.
class KovPackUseCellItem : public KovMovableSprite {
public:
    static KovPackUseCellItem* create(const LevelRules& rules);
    bool init(const LevelRules& rules);

    void refresh(const KovPackUseData& share);  // what was still playing for another soldier ends
    void doUpEffect(Experience from, Experience to, int useCount);

private:
    void stopAnimation();

    KovIcon* icon_ = nullptr;
    engine::Label *name_ = nullptr, *count_ = nullptr;
    ExperienceBar* bar_ = nullptr;
    engine::Node* overlay_ = nullptr;  // of all that goes with a new level
};
