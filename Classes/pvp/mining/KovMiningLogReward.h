#pragma once
#include <vector>

#include "Classes/pvp/mining/MineParts.h"

// The reward of one fight in the log, with a word of praise or of comfort.
class KovMiningLogReward : public MinePopup {
public:
    static void show(const std::vector<KovReward>& rewards, bool win);
    bool init(const std::vector<KovReward>& rewards, bool win);
};
