/*
 * Hooks the bag's screens into the shared feature table, through which other code can open them
 * without including these headers.
 */
#include "Classes/bag/BagFeatures.h"

#include "Classes/bag/KovPackDetailLayer.h"
#include "Classes/bag/KovPackLayer.h"
#include "Classes/bag/KovRewardLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/main/KovMainButtonId.h"

void addBagFeatures() {
    features().rewards = KovRewardLayer::show;
    features().hub[KovMainButtonId::bag].create = KovPackLayer::create;
    features().itemDetail = KovPackDetailLayer::show;
}
