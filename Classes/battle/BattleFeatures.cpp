#include "Classes/battle/BattleFeatures.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/Features.h"

void addBattleFeatures() {
    features().loadingSteps["KovBattleManager"] = [] { KovBattleManager::sharedInstance()->init(); };
}
