#pragma once
#include "Classes/framework/Property.h"

class KovPropTemplate;

using KovRewardType = int;  // RuvEntity::RewardType
constexpr KovRewardType kNoReward = 12;

// Something that the player receives: an item, or so much of a currency.
class KovReward {
public:
    KOV_PROPERTY(KovRewardType, nType, kNoReward)
    KOV_PROPERTY(const KovPropTemplate*, pProp)  // null unless it is an item
    KOV_PROPERTY(int, nCount)
};
