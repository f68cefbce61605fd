#pragma once
#include "rankinglist.pb.h"

class Panel;

// The rules of one of the four fight lists, with its tiers. To be pushed without an animation.
struct KovRankingListRuleLayer {
    static Panel* create(RuvEntity::RankingListType type);
};
