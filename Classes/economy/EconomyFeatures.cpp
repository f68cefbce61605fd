#include "Classes/economy/EconomyFeatures.h"

#include "Classes/economy/KovRechargeManager.h"
#include "Classes/framework/Features.h"

void addEconomyFeatures() {
    features().loadingSteps["KovRechargeManager"] = [] { KovRechargeManager::sharedInstance()->init(); };
}
