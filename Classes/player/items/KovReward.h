#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"

namespace google::protobuf {
template <class Message>
class RepeatedPtrField;
}
namespace RuvEntity {
class Reward;
}
class KovPropTemplate;

using KovRewardType = int;  // RuvEntity::RewardType
constexpr KovRewardType kNoReward = 12;

// Something that the player receives: an item, or so much of a currency.
class KovReward {
public:
    std::string getIcon() const;  // a frame; empty for what has none

    KOV_PROPERTY(KovRewardType, nType, kNoReward)
    KOV_PROPERTY(const KovPropTemplate*, pProp)  // null unless it is an item
    KOV_PROPERTY(int, nCount)
};

// As the server's messages list them.
std::vector<KovReward> readRewards(const google::protobuf::RepeatedPtrField<RuvEntity::Reward>& list);

// Experience and rare currencies come first, then gold, dollars, stamina and items.
std::vector<KovReward> inDisplayOrder(std::vector<KovReward> rewards);
