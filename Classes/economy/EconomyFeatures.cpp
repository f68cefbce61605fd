#include "Classes/economy/EconomyFeatures.h"

#include "Classes/economy/draw/KovTakeCardSoldierPopLayer.h"
#include "Classes/framework/Features.h"

void addEconomyFeatures() { features().soldierCard = KovTakeCardSoldierPopLayer::show; }
