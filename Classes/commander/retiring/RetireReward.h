#pragma once
#include <map>
#include <string>
#include <vector>

// What soldiers leave to the player when they retire: handbooks for their stars, items for their levels and dollars
// for their qualities.
struct RetireReward {
    std::map<int, int> mapRewardItems;  // item to count
    int nCoin = 0;
};

RetireReward getRetireReward(const std::vector<std::string>& guids);  // of those that the player has

bool hasRetired(const std::string& guid);
