#include "Classes/bag/BagFeatures.h"

#include "Classes/bag/KovRewardLayer.h"
#include "Classes/framework/Features.h"

void addBagFeatures() { features().rewards = KovRewardLayer::show; }
