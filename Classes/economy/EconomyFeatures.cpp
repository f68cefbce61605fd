#include "Classes/economy/EconomyFeatures.h"

#include "Classes/framework/Features.h"
#include "Classes/player/KovRechargeManager.h"

void addEconomyFeatures() {
    features().loadingSteps["KovRechargeManager"] = [] { KovRechargeManager::sharedInstance()->init(); };
}
