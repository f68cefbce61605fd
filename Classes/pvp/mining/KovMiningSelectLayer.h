#pragma once
#include "Classes/pvp/mining/MineParts.h"

// The empty mines on offer, of which the player chooses one for a slot.
class KovMiningSelectLayer : public MinePopup {
public:
    static KovMiningSelectLayer* create(int slotId);
    bool init(int slotId);

private:
    void onMineUpdate();
    void onMineButton(int templateId) const;

    int nSlotId = 0;
    engine::Node* offer_ = nullptr;
};
