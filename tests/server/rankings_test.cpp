// Who the server lists, in which order, and what it remembers of yesterday.
#include "server/pvp/Rankings.h"

#include <algorithm>
#include <tuple>

#include "Classes/pvp/ranking/KovRankingListManager.h"
#include "engine/base/Clock.h"
#include "league.pb.h"
#include "server/Time.h"
#include "server/Veteran.h"
#include "server/battle/Formation.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"
#include "server/pvp/Ladder.h"
#include "server/pvp/Rivals.h"
#include "tests/support/ServerTest.h"

using namespace RuvEntity;
using namespace server;

namespace {

// Checks the ranking lists as the game receives them, asked through the client's own ranking
// manager, against sums worked out from the players' data. Real players share the lists with made
// commanders, whose totals are known without building them; several tests watch that few are
// built. A helper sends a request and waits until the spinner is gone, so each test reads the
// manager's state only after the reply. Ranks of the day before are kept by the server and give
// the change shown beside a rank.
constexpr int kRifleman = 102001, kDrone = 102003, kDay = 86400;

class RankingRulesTest : public ServerTest {
protected:
    Players& players() { return server->players; }

    Player& veteran(const std::string& account) {
        Player& one = player(account);
        one.name = account;
        makeVeteran(one);
        return one;
    }
    static void setStars(Player& one, int stars) {
        for (Soldier& soldier : one.soldiers) soldier.star = stars;
    }
    // The wait ends with a reply, so a request that can't be answered must still get one, or the
    // test would hang here until it fails.
    void ask(RankingListType list) {
        rankings().onRank_Req(list);
        until([&] { return !spinner; });
    }
    void lookAt(RankingListType list, const std::string& guid) {
        rankings().onFormation_Req(list, guid);
        until([&] { return !spinner; });
    }
    static const FightCharacter& own() { return rankings().getcSelfFight(); }
};

TEST_F(RankingRulesTest, TheQuickWeighingAgreesWithTheMadeCommanders) {
    // Totals of all made commanders, counted from 1, so number 1 is at index 0. None may be built
    // for this; every seventh is then built and compared in full.
    const std::vector<Strength> all = madeStrengths(players());
    ASSERT_EQ(all.size(), size_t{kMadeCommanders});
    EXPECT_TRUE(players().made.empty());
    for (int number = 1; number <= kMadeCommanders; number += 7) {
        const Strength quick = all[static_cast<size_t>(number - 1)],
                       real = strengthOf(madeCommander(players(), number));
        ASSERT_EQ(std::tie(quick.commander, quick.sky, quick.ground, quick.stars),
                  std::tie(real.commander, real.sky, real.ground, real.stars))
            << number;
    }
}

TEST_F(RankingRulesTest, EachListHoldsTheBestFiftyAndTheAskerWhereverHeStands) {
    Player& asker = veteran("tester");
    // Three recruits, one of them in the formation and the strongest in reserve, give a total that
    // is easy to work out and too small for the first fifty.
    asker.soldiers = {recruit(kRifleman, "a"), recruit(kRifleman, "b"), recruit(kDrone, "c")};
    asker.soldiers[1].level = 9, asker.soldiers[1].star = 4;
    asker.formation.soldiers = {"a"};
    logIn();
    const auto fight = [&](size_t n) { return infoOf(asker.soldiers[n]).fight(); };
    const std::pair<RankingListType, int> sums[] = {
        {Fight_All, abilityOf(asker).fight() + fight(0) + fight(1) + fight(2)},
        {Fight_Sky, fight(2)},
        {Fight_Ground, fight(0) + fight(1)},
        {Fight_TotalStar, asker.soldiers[0].star + 4 + asker.soldiers[2].star}};
    for (const auto& [list, sum] : sums) {
        SCOPED_TRACE(list);
        ask(list);
        const auto& listed = rankings().getvFightList();
        ASSERT_EQ(listed.size(), 50u);
        // Sorted from high to low, the known totals must match the fifty listed. The guid of each
        // listed one must also lead back to the same total.
        std::vector<int> made = players().madeTotals.at(list);
        std::sort(made.rbegin(), made.rend());
        for (size_t n = 0; n < listed.size(); ++n) {
            EXPECT_EQ(listed[n].rank(), n + 1);
            EXPECT_EQ(listed[n].total(), made[n]);
            EXPECT_EQ(players().madeTotals.at(list).at(static_cast<size_t>(numberOf(listed[n].guid()) - 1)), made[n]);
        }
        EXPECT_EQ(own().total(), sum);
        ASSERT_GT(own().rank(), 50u);
        // With rank r, r - 1 made commanders stand ahead: the last of them, at index r - 2, must
        // be stronger, and the next may be equal at most.
        EXPECT_GT(made[own().rank() - 2], sum);
        EXPECT_LE(made[own().rank() - 1], sum) << "he stands ahead of his equals";
    }
    // Four lists of fifty name 200 made commanders at most, so a count near this bound is fine and
    // one far above it means that unlisted ones were built.
    EXPECT_LT(players().made.size(), 250u) << "only those who are listed";

    lookAt(Fight_Ground, asker.guid);
    const auto& card = rankings().getcCurFightSoldierList().soldiers();
    ASSERT_EQ(card.size(), 2);
    EXPECT_EQ(card[1].level(), 9u) << "a reserve stands behind the formation, however strong";
    EXPECT_EQ(card[0].soldiertype(), 1u);
}

TEST_F(RankingRulesTest, OwningEveryKindOfSoldierIsNotEnoughToTopAList) {
    veteran("tester");
    logIn();
    // A veteran stands high, from 2 to 99, in each list, but first in none.
    for (const RankingListType list : {Fight_All, Fight_Sky, Fight_Ground, Fight_TotalStar}) {
        ask(list);
        EXPECT_GT(own().rank(), 1u) << list;
        EXPECT_LT(own().rank(), 100u) << list;
    }
}

TEST_F(RankingRulesTest, TheLiveliestGuildsOfThreeDaysComeFirstAndTheAskersInAnyCase) {
    constexpr int kGuilds = 60, kOwn = 55;
    const int day = today();
    for (int n = 1; n <= kGuilds; ++n) {
        Player& leader = veteran("Lea" + std::to_string(n));
        // The large amount lies three days back and must not count; if it did, it would turn the
        // order round. The other two days give guild 1 a sum of 59 + 100 = 159 and guild 50 a sum
        // of 110.
        leader.company.liveness = {{day - 3, 100000 * n}, {day - 2, kGuilds - n}, {day, 100}};
        Guild& guild = players().world.guilds[leader.guid];
        guild.name = "Guild" + std::to_string(n);
        guild.members = {{leader.guid, Leader}};
    }
    Player& asker = veteran("tester");
    logIn();
    ask(League_Vitality);
    const auto& listed = rankings().getvGuildList();
    ASSERT_EQ(listed.size(), 50u);
    for (int n = 1; n <= 50; ++n) {
        const Rank_LeagueInfo& guild = listed[static_cast<size_t>(n - 1)];
        EXPECT_TRUE(guild.rank() == n && guild.leaguename() == "Guild" + std::to_string(n) &&
                    guild.leadername() == "Lea" + std::to_string(n) && guild.vatality() == 100 + kGuilds - n)
            << guild.DebugString();
    }
    EXPECT_EQ(rankings().getcSelfGuild().leadername(), "");

    // The key is the leader's guid, which here equals the account name. The guild stands at 55,
    // beyond the fifty listed, and the asker still gets its rank.
    players().world.guilds["Lea" + std::to_string(kOwn)].members[asker.guid] = NormalMember;
    ask(League_Vitality);
    EXPECT_EQ(rankings().getcSelfGuild().rank(), kOwn);
    EXPECT_EQ(rankings().getcSelfGuild().memberscount(), 2);
}

TEST_F(RankingRulesTest, TwoPlayersMeetInTheListsAndKeepYesterdayOverARestart) {
    setStars(veteran("ann"), 5), setStars(veteran("bob"), 4);  // no made commander has more than four a soldier
    logIn("ann"), logIn("bob");
    setStars(veteran("abe"), 1);  // behind both, though the first by name
    // The next attacks are due an hour after the day that is skipped below, so none falls into it
    // and the arena ranks stay as they are set here.
    player("ann").arena.nextAttack = player("bob").arena.nextAttack = engine::wallClock().seconds() + kDay + 3600;
    swapRanks(players().world, "ann", "made-7");
    ask(Fight_TotalStar);
    EXPECT_EQ(rankings().getvFightList().at(0).name(), "ann");
    EXPECT_EQ(own().rank(), 2u);
    EXPECT_EQ(own().changerank(), 0) << "he has no yesterday";
    ask(Fight_Sky);
    const int inSky = static_cast<int>(own().rank());

    lookAt(Arena_RealTime, "ann");
    const ArenaDefendFormation& defence = rankings().getcCurArenaFormation();
    EXPECT_EQ(defence.totalfight(), fightOf(player("ann"), player("ann").arena.defence));
    EXPECT_EQ(defence.soldierlist().soldiers_size(), 6);

    KovNetwork::sharedInstance()->disconnect();
    // The day ends while no server runs, so the ranks of yesterday have to be settled at the next
    // start. Both players must get theirs, though only bob logs in.
    server = nullptr;
    engine::wallClock().advance(kDay);
    startServer();
    logIn("bob");
    EXPECT_LT(players().made.size(), 50u);
    EXPECT_EQ(rankAtDayEnd(players(), player("ann"), Arena_RealTime), 7) << "though she is away";
    EXPECT_EQ(rankAtDayEnd(players(), player("bob"), Fight_Sky), inSky);

    // Bob and ann trade places in stars and in the arena, then the server starts again on the same
    // day. Yesterday's ranks must outlast that.
    setStars(player("ann"), 4), setStars(player("bob"), 5);
    swapRanks(players().world, "ann", "bob");
    startServer();
    logIn("bob");
    ask(Fight_TotalStar);
    // The change is today's rank minus yesterday's, so a climb is negative: bob goes from 2 to 1
    // and gets -1, ann gets 1.
    EXPECT_EQ(own().changerank(), -1);
    EXPECT_EQ(rankings().getvFightList().at(1).changerank(), 1);
    ask(Arena_RealTime);
    EXPECT_EQ(rankings().getvArenaList().at(6).name(), "bob");
    EXPECT_EQ(rankings().getcSelfArena().changerank(), 7 - 1002);
}

TEST_F(RankingRulesTest, WhatCannotBeAnsweredGetsAWholeReplyThatNamesNobody) {
    // Each level is one below what a list asks for: young may not appear in the star list, and the
    // tester may not see the arena.
    veteran("young").level = setting("RankingListFightTotalStarOpenLevel") - 1;
    veteran("tester").level = setting("RankingListArenaRealTimeOpenLevel") - 1;
    logIn();
    players().world.guilds["own"].members[player().guid] = Leader;
    ask(Arena_RealTime), ask(Fight_Sky), ask(League_Vitality);
    EXPECT_TRUE(rankings().getvGuildList().empty());
    EXPECT_TRUE(rankings().getvArenaList().empty() && rankings().getvFightList().empty());
    // Both ranks are unsigned, so a sum of 0 means that neither is set.
    EXPECT_EQ(rankings().getcSelfArena().rank() + own().rank(), 0u);
    lookAt(Arena_RealTime, "made-1");
    EXPECT_EQ(rankings().getcCurArenaFormation().commander().templeteid(), 0u);

    player().level = 35;
    ask(Fight_TotalStar);
    for (const FightCharacter& listed : rankings().getvFightList()) EXPECT_NE(listed.name(), "young");
    // Now her level is high enough, and the reply is empty for another reason: the guid is
    // unknown, or the list asked is the one over all soldiers.
    for (const RankingListType list : {Arena_RealTime, Fight_Ground, Fight_All}) {
        lookAt(list, list == Fight_All ? "made-1" : "made-1001");
        EXPECT_EQ(rankings().getcCurArenaFormation().totalfight(), 0u);
        EXPECT_EQ(rankings().getcCurFightSoldierList().soldiers_size(), 0);
    }
    // All of these were answered with empty replies, and none with a refusal.
    EXPECT_TRUE(refusals.empty());
}

}  // namespace
