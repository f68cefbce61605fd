#pragma once
#include "Classes/framework/DataManager.h"
#include "Classes/player/Bag.h"

// The player's items.
class KovPropManager : public Singleton<KovPropManager>, public Bag {
public:
    void init() { load(); }
};
