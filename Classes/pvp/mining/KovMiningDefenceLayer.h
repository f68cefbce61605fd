#pragma once
#include "Classes/pvp/mining/MineParts.h"

// The formation that digs one of the player's mines, and defends it. It closes when that mine has gone.
class KovMiningDefenceLayer : public MinePopup {
public:
    static KovMiningDefenceLayer* create(int slotId);  // null for a slot without a mine
    bool init(int slotId);
};
