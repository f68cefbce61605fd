#pragma once
#include "rankinglist.pb.h"

// What tells the rankings from each other, for the game and the practice server.
struct RankingList {
    RuvEntity::RankingListType type;
    int tab;                         // of the menu
    const char *title, *valueTitle;  // texts
    const char* openLevel;           // a name of Glob_GlobalConfig
    const char *rules, *rewards;     // a rule file and a table of tiers; only the fight lists have their own
};

inline constexpr RankingList kRankingLists[] = {
    {RuvEntity::Arena_RealTime, 0, "RankList_Title_JJC_RealTime", "RankList_Info_JJC_RealTime",
     "RankingListArenaRealTimeOpenLevel", nullptr, nullptr},
    {RuvEntity::Fight_All, 1, "RankList_Title_Fight_All", "RankList_Info_Fight_All", "RankingListFightAllOpenLevel",
     "RL_FightAll_Rule.xml", "RankingList_RewardFightAll"},
    {RuvEntity::Fight_Sky, 1, "RankList_Title_Fight_Air", "RankList_Info_Fight_Air", "RankingListFightSkyOpenLevel",
     "RL_FightAir_Rule.xml", "RankingList_RewardFightSky"},
    {RuvEntity::Fight_Ground, 1, "RankList_Title_Fight_Land", "RankList_Info_Fight_Land",
     "RankingListFightGroundOpenLevel", "RL_FightLand_Rule.xml", "RankingList_RewardFightGround"},
    {RuvEntity::Fight_TotalStar, 1, "RankList_Title_Fight_Star", "RankList_Info_Fight_Star",
     "RankingListFightTotalStarOpenLevel", "RL_FightStar_Rule.xml", "RankingList_RewardTotalStar"},
    {RuvEntity::League_Vitality, 2, "RankList_Title_Guild_Liveness3", "RankList_Info_Guild_Liveness3", "UnionOpenLevel",
     nullptr, nullptr},
};

constexpr const RankingList& rankingList(RuvEntity::RankingListType type) {
    return kRankingLists[type - RuvEntity::Arena_RealTime];
}

inline constexpr int kSoldiersOnCard = 5;  // of a player in the sky or the ground list
