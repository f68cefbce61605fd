#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "rankinglist.pb.h"

// A tier of a fight list.
struct KovRankingReward {
    int nMinRank, nMaxRank;  // its first rank, and the first after it
    int nRewardId;           // of Glob_RewardConfig
};

// The rankings as the server has sent them last, and the formation of one player in them. "MSG_RankList_Refresh" tells
// of a list, "MSG_RankList_ShowTips" of a formation. The four fight lists share one place: it holds the one that was
// asked for last.
class KovRankingListManager : public Singleton<KovRankingListManager> {
public:
    using Type = RuvEntity::RankingListType;
    static constexpr int kNoRow = -1;

    void onRank_Req(Type type);
    void onFormation_Req(Type type, const std::string& targetGuid);

    std::vector<KovRankingReward> getRewardListByType(Type type) const;  // from rank 1 down

    KOV_READONLY(RuvEntity::ArenaCharacter, cSelfArena)
    KOV_READONLY(std::vector<RuvEntity::ArenaCharacter>, vArenaList)
    KOV_READONLY(RuvEntity::ArenaDefendFormation, cCurArenaFormation)
    KOV_READONLY(RuvEntity::FightCharacter, cSelfFight)
    KOV_READONLY(std::vector<RuvEntity::FightCharacter>, vFightList)
    KOV_READONLY(RuvEntity::SoldierList, cCurFightSoldierList)
    KOV_READONLY(RuvEntity::Rank_LeagueInfo, cSelfGuild)
    KOV_READONLY(std::vector<RuvEntity::Rank_LeagueInfo>, vGuildList)
    KOV_READONLY(Type, nRankListType, RuvEntity::Arena_RealTime)
    KOV_PROPERTY(int, nSelectIndex, kNoRow)  // the row that was tapped, until the next list

private:
    void begin() override;
    void loadRewardFile();

    void onArenaRank_Res(const RuvEntity::CMD_RANKINGLIST_STC_SENDRANKARENA& reply);
    void onFightRank_Res(const RuvEntity::CMD_RANKINGLIST_STC_SENDRANKFIGHT& reply);
    void onGuildRank_Res(const RuvEntity::CMD_RANKINGLIST_STC_SENDRANKLEAGUEVATALITY& reply);
    void tellList();
    void onArenaFormation_Res(const RuvEntity::CMD_RANKINGLIST_STC_SENDARENAFORMATION& reply);
    void onFightFormation_Res(const RuvEntity::CMD_RANKINGLIST_STC_SENDFIGHTFORMATION& reply);

    std::map<Type, std::vector<KovRankingReward>> mapRewards;
    std::optional<Type> selfFightType_;  // the list that `cSelfFight` belongs to
};

inline KovRankingListManager& rankings() { return *KovRankingListManager::sharedInstance(); }
