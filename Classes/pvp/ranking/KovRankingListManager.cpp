/*
 * Requests rankings and formations, keeps the latest replies and announces them. begin sets up the
 * observers that store every reply, whether or not a request still waits for it, and loads the
 * reward tiers. Listeners get no data with a message; they read it from the getters, so each
 * handler stores first and posts afterwards. A new list also drops the chosen row.
 */
#include "Classes/pvp/ranking/KovRankingListManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/data/Table.h"
#include "Classes/pvp/ranking/RankingLists.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

// The replies are read here, so that none is lost when a second request overtakes the first; a request only waits.
void KovRankingListManager::begin() {
    observe<CMD_RANKINGLIST_STC_SENDRANKARENA>(this, [this](const auto& reply) { onArenaRank_Res(reply); });
    observe<CMD_RANKINGLIST_STC_SENDRANKFIGHT>(this, [this](const auto& reply) { onFightRank_Res(reply); });
    observe<CMD_RANKINGLIST_STC_SENDRANKLEAGUEVATALITY>(this, [this](const auto& reply) { onGuildRank_Res(reply); });
    observe<CMD_RANKINGLIST_STC_SENDARENAFORMATION>(this, [this](const auto& reply) { onArenaFormation_Res(reply); });
    observe<CMD_RANKINGLIST_STC_SENDFIGHTFORMATION>(this, [this](const auto& reply) { onFightFormation_Res(reply); });
    loadRewardFile();
}

// --- tiers ---

static bool CompareRankingReward(const KovRankingReward& a, const KovRankingReward& b) {
    // Tiers are ordered by their lower bound alone; the stable sort keeps rows with an equal one
    // in the order of the table.
    return a.nMinRank < b.nMinRank;
}

void KovRankingListManager::loadRewardFile() {
    for (const RankingList& list : kRankingLists) {
        // A list without a reward table gets no entry in mapRewards, and getRewardListByType then
        // gives an empty vector.
        if (!list.rewards) continue;
        std::vector<KovRankingReward>& tiers = mapRewards[list.type];
        // Rows are appended to what is there, so this has to run only once; a second run would
        // double each tier.
        for (const TableRow& row : Table(list.rewards))
            tiers.push_back({row.i("MinRank"), row.i("MaxRank"), row.i("RewardID")});
        std::stable_sort(tiers.begin(), tiers.end(), CompareRankingReward);
    }
}

std::vector<KovRankingReward> KovRankingListManager::getRewardListByType(Type type) const {
    const auto* const tiers = lookUp(mapRewards, type);
    return tiers ? *tiers : std::vector<KovRankingReward>();
}

// --- lists ---

void KovRankingListManager::onRank_Req(Type type) {
    // Set before the reply can come: fight replies are matched to this type, and the view takes it
    // as the type of the list it draws.
    nRankListType = type;
    CMD_RANKINGLIST_CTS_GETRANK message;
    message.set_type(type);
    request(this, message)
        .answer(RANKINGLIST_STC_SENDRANKARENA, [] {})
        .answer(RANKINGLIST_STC_SENDRANKFIGHT, [] {})
        .answer(RANKINGLIST_STC_SENDRANKLEAGUEVATALITY, [] {})
        .send();
}

void KovRankingListManager::onArenaRank_Res(const CMD_RANKINGLIST_STC_SENDRANKARENA& reply) {
    // A rank of 0 means that the reply has no entry for the player, and the earlier one is kept.
    if (reply.myarenarankinfo().rank() != 0) cSelfArena = reply.myarenarankinfo();
    vArenaList.assign(reply.ranklist().begin(), reply.ranklist().end());
    tellList();
}

// A reply without the player's entry leaves him the last one, but never that of another list.
void KovRankingListManager::onFightRank_Res(const CMD_RANKINGLIST_STC_SENDRANKFIGHT& reply) {
    // Several lists share this reply. If Fight_Ground follows Fight_Sky, the entry of the sky list
    // is cleared first, so a reply without an own entry (level 0) leaves it blank. If the same
    // list comes again, the entry survives.
    if (std::exchange(selfFightType_, nRankListType) != nRankListType) cSelfFight.Clear();
    if (reply.myfightcharacter().level() != 0) cSelfFight = reply.myfightcharacter();
    vFightList.assign(reply.ranklist().begin(), reply.ranklist().end());
    tellList();
}

void KovRankingListManager::onGuildRank_Res(const CMD_RANKINGLIST_STC_SENDRANKLEAGUEVATALITY& reply) {
    // Replaced even by an empty entry, since the view tells by the missing leader's name that
    // there is no guild to show.
    cSelfGuild = reply.myleague();
    vGuildList.assign(reply.leaguelist().begin(), reply.leaguelist().end());
    tellList();
}

void KovRankingListManager::tellList() {
    nSelectIndex = kNoRow;  // somebody else may stand in that row now
    notifications().post("MSG_RankList_Refresh");
}

// --- formations ---

void KovRankingListManager::onFormation_Req(Type type, const std::string& targetGuid) {
    // Both are emptied before asking, so the last target's formation cannot be taken for the new
    // one's while the reply is on its way.
    cCurArenaFormation.Clear();
    cCurFightSoldierList.Clear();
    CMD_RANKINGLIST_CTS_GETFORMATION message;
    message.set_type(type);
    message.set_target_guid(targetGuid);
    request(this, message)
        .answer(RANKINGLIST_STC_SENDARENAFORMATION, [] {})
        .answer(RANKINGLIST_STC_SENDFIGHTFORMATION, [] {})
        .send();
}

void KovRankingListManager::onArenaFormation_Res(const CMD_RANKINGLIST_STC_SENDARENAFORMATION& reply) {
    cCurArenaFormation = reply.formation();
    notifications().post("MSG_RankList_ShowTips");
}

void KovRankingListManager::onFightFormation_Res(const CMD_RANKINGLIST_STC_SENDFIGHTFORMATION& reply) {
    // Shares its message with the arena's reply; the view picks the right store by the list it is
    // showing.
    cCurFightSoldierList = reply.soldierlist();
    notifications().post("MSG_RankList_ShowTips");
}
