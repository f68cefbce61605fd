#pragma once
#include "Classes/pvp/mining/MineParts.h"

// What one kind of mine yields, and the way to the formation that is to dig it.
class KovMiningDetailLayer : public MinePopup {
public:
    static KovMiningDetailLayer* create(int slotId, int templateId);  // null for an unknown kind
    bool init(int slotId, int templateId);
};
