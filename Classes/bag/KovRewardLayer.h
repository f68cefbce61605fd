#pragma once
#include <string>
#include <vector>

#include "Classes/player/items/KovReward.h"

// What the player has received: each soldier on a card of its own first, then all else in a list.
namespace KovRewardLayer {

void show(const std::vector<KovReward>& rewards, const std::string& title);

}  // namespace KovRewardLayer
