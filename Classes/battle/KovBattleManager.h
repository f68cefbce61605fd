#pragma once
#include "Classes/battle/DisplayModels.h"
#include "Classes/battle/Formations.h"
#include "Classes/framework/data/DataManager.h"

// What battles need before and after them.
class KovBattleManager : public Singleton<KovBattleManager>, public DisplayModels, public Formations {
public:
    void init();  // a step of loading
};
