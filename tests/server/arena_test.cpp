// The ladder and its rules, as the game comes to know them.
#include "server/pvp/Arena.h"

#include <set>

#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "chat.pb.h"
#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/Veteran.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"
#include "server/pvp/Ladder.h"
#include "server/pvp/Rivals.h"
#include "tests/server/ServerBattleTest.h"
#include "tests/support/Guest.h"

using namespace engine;
using namespace RuvEntity;
using server::setting;

namespace {

// The made commanders hold the ranks from 1 to kMadeCommanders, so the first real player to join
// gets the next one.
constexpr int kDay = 86400, kFirstRank = server::kMadeCommanders + 1;

// Sends requests through the game's arena manager and compares what the game then believes with
// the server's own state, which the helpers also change directly to set up a case.
class ServerArenaTest : public ServerBattleTest {
protected:
    void SetUp() override {
        ServerBattleTest::SetUp();
        features().vipLevelUp = [](int) {};
        // Keeps what the game announces for a new best rank as {from, to, gold}, in the order of
        // arrival.
        features().bestRank = [this](int from, int to, int gold) { prizes.push_back({from, to, gold}); };
    }
    void comeInAsVeteran() {
        // This changes the server's side alone. The game learns of it by logging in again.
        server::makeVeteran(player());
        comeIn();
    }
    server::World& world() { return server->players.world; }
    // The rank must have a holder, for the result is used without a check.
    std::string guidAt(int rank) { return server::holderOf(server->players, rank)->guid; }
    // Trades places with the holder of the rank, so the ladder keeps one holder for a rank. The
    // best rank is set along with it, as if the player had climbed there himself.
    void moveTo(int rank, const std::string& account = "tester") {
        server::swapRanks(world(), player(account).guid, guidAt(rank));
        player(account).arena.bestRank = rank;
    }
    void settle() {
        until([&] { return !spinner; });
    }
    // The ranks in the order in which the game lists the rivals, or nothing while the player has
    // no place on the ladder.
    std::vector<int> rivals() {
        arena().refreshEnemy(), settle();
        std::vector<int> ranks;
        for (const KovArenaEnemy& enemy : arena().getvEnemies()) ranks.push_back(enemy.nRank);
        return ranks;
    }
    // Lifts the cool-down and the day's count on the server, so that a test can fight as often as
    // it likes. The game isn't told.
    void rest() { player().arena.coolDownEnd = player().arena.fights = 0; }
    void ask(int rank, const std::string& guid) {
        arena().challenge(rank, guid, [] {});
    }
    // Answers an empty guid when refused, since pvp is cleared first. The holder is looked up just
    // before the request, because the server turns down a rank and a guid that don't belong
    // together.
    std::string attack(int rank) {
        pvp.Clear();
        ask(rank, guidAt(rank)), settle();
        return pvp.battleinfo().battleguid();
    }
    // A whole fight. The battle is opened while the arguments of report() are worked out, so its
    // guid is fresh.
    void fight(int rank, bool isWon) { rest(), report(attack(rank), isWon, isWon ? 3 : 0); }

    std::vector<std::vector<int>> prizes;
};

TEST_F(ServerArenaTest, APlayerJoinsAtTheEndWithHisFormationOnReachingTheLevel) {
    EXPECT_EQ(arena().getnRank(), 0);
    EXPECT_TRUE(rivals().empty());
    // Rank 1000 has a holder, so the level alone is the reason for the refusal.
    EXPECT_EQ(refusalOf([&] { ask(1000, guidAt(1000)); }), Character_LevelLimited);
    EXPECT_EQ(refusalOf([&] { arena().defenceStore()->saveSkills({}, [](bool) {}); }), Character_LevelLimited);

    // Must come before the level is reached: the formation of that moment becomes the defence, and
    // a single skill makes the copy easy to recognise.
    player().formation.skills = {player().skills.front()};
    while (player().level < setting("ArenaOpenLevel")) server::gainExperience(session(), player(), 100);
    // The experience was given on the server without a request, so there is no spinner to wait
    // for.
    run(3);
    EXPECT_EQ(arena().getnRank(), kFirstRank);
    EXPECT_EQ(arena().getnHighestRank(), kFirstRank);
    EXPECT_EQ(skillTemplates(arena().getDefence().skills), player().formation.skills);
}

TEST_F(ServerArenaTest, SomeFifteenWinsReachTheTopAndEachRankIsPaidOnce) {
    comeInAsVeteran();
    std::vector<std::string> banners;
    observe<CMD_CHAT_STC_SENDMARQUEERECORD>(owner, [&](const auto& banner) {
        // Written as the id and the first two parameters, so "2 tester 1" below is banner 2 for
        // tester at rank 1.
        banners.push_back(std::to_string(banner.id()) + " " + banner.paramlist(0) + " " + banner.paramlist(1));
    });
    const int gold = player().purse[Gold], coins = arena().getnArenaCoin();
    int wins = 0, paid = 0;
    // The rank is read from the game after a win, so the loop also proves that the game was told.
    for (int own = kFirstRank; own > 1; own = arena().getnRank(), ++wins) {
        const std::vector<int> ranks = rivals();
        ASSERT_EQ(std::set(ranks.begin(), ranks.end()).size(), 3u);
        // The rivals are listed from the worst to the best, and they stand above the player. From
        // rank 3 upwards this can't hold, as rank 3 has just two better ones.
        ASSERT_TRUE(own <= 3 || (own > ranks[0] && ranks[0] > ranks[1] && ranks[1] > ranks[2])) << own;
        const int best = *std::min_element(ranks.begin(), ranks.end());
        // Looked up before the fight, because the win changes who stands there. Afterwards the
        // loser must hold the winner's old rank.
        const std::string loser = guidAt(best);
        fight(best, true);
        ASSERT_EQ(arena().getnRank(), best);
        ASSERT_EQ(guidAt(own), loser);
        ASSERT_EQ(arena().getvRecords().front().nRank, own - best);
        // The gold is compared with itself, so this line checks just the two ranks. The amounts
        // are judged by their sum below.
        ASSERT_EQ(prizes.back(), (std::vector{own, best, prizes.back()[2]}));
        paid += prizes.back()[2];
    }
    EXPECT_NEAR(wins, 15, 3);
    EXPECT_EQ(player().purse[Gold], gold + paid);
    EXPECT_GE(paid, 810) << "the table's sum, each step rounded up";
    // Rounding up adds less than one gold to a step, so 15 wins would pay between 810 and 824.
    EXPECT_LT(paid, 810 + wins);
    EXPECT_EQ(arena().getnArenaCoin(), coins + wins * setting("ArenaWinCoins"));
    ASSERT_FALSE(banners.empty());
    EXPECT_EQ(banners.back(), "2 tester 1");
    EXPECT_LE(banners.size(), 3u);

    EXPECT_EQ(rivals(), (std::vector{2, 3, 4}));
    fight(3, true);
    EXPECT_EQ(arena().getnRank(), 1) << "a win over a worse rank moves nobody";
    // Puts the player on rank 2 without a fight. The win that follows brings him back to rank 1,
    // which he has been paid for, so neither gold nor prizes may grow.
    server::swapRanks(world(), player().guid, guidAt(2));
    EXPECT_EQ(rivals(), (std::vector{1, 3, 4}));
    fight(1, true);
    EXPECT_EQ(player().purse[Gold], gold + paid);
    EXPECT_EQ(prizes.size(), static_cast<size_t>(wins));
}

TEST_F(ServerArenaTest, WhatIsWrongOrRepeatedChangesNothing) {
    comeInAsVeteran();
    // Copies the rank and the guid, since the function it returns is called after this one has
    // ended. The guid is the one held when the case was written, not when it is sent.
    const auto challenge = [&](int rank, std::string guid) { return [=] { ask(rank, guid); }; };
    const auto buy = [] { arena().buyChallenge(); };
    const auto clear = [] { arena().resetCD(); };
    EXPECT_EQ(refusalOf(challenge(900, "nobody")), Arena_LackPKMember);
    EXPECT_EQ(refusalOf(challenge(kFirstRank, player().guid)), Arena_LackPKMember);
    EXPECT_EQ(refusalOf(challenge(1, guidAt(1))), Arena_RankChange) << "out of reach";
    // The guid of 901 under the rank 900 looks like a list that is out of date, as when the ladder
    // has moved since it was shown.
    EXPECT_EQ(refusalOf(challenge(900, guidAt(901))), Arena_RankChange);
    EXPECT_EQ(arena().getvEnemies().size(), 3u) << "which brings fresh rivals";
    EXPECT_EQ(refusalOf(buy), Fail) << "fights are left";
    // There is no cool-down yet that could be cleared.
    EXPECT_EQ(refusalOf(clear), Fail);
    CMD_ARENA_CTS_SETFORMATION stolen;
    stolen.set_commandertype(LIFE_GROUND);
    // A soldier of the commander on rank 1, whom the player doesn't own.
    stolen.add_soldiers(server::madeCommander(server->players, 1).soldiers[0].guid);
    EXPECT_EQ(refusalOf([&] { request(owner, stolen).awaiting<CMD_ARENA_STC_SETFORMATION>().send(); }),
              Formation_DataError);

    const std::string battle = attack(900);
    report(battle, true, 3);
    const std::string after = possessions();
    // The battle ended with the first report, so the second finds nothing to reward.
    report(battle, true, 3);
    EXPECT_EQ(possessions(), after);
    EXPECT_EQ(refusalOf(challenge(800, guidAt(800))), Arena_CoolTime);
    player().purse[Gold] = 0;
    EXPECT_EQ(refusalOf(clear), Character_LessGold);
    // The cool-down is still running, yet the used-up fights are the reason told, so the server
    // looks at them first.
    player().arena.fights = setting("ArenaDailyFights");
    EXPECT_EQ(refusalOf(challenge(800, guidAt(800))), Arena_LackChallengeTimes);
    EXPECT_EQ(refusalOf(buy), Character_LessGold);
    // With plenty of gold, the number of purchases is the one thing left to refuse.
    player().purse[Gold] = 9999, player().arena.purchases = arena().getnMaxBuyTimes();
    EXPECT_EQ(refusalOf(buy), Arena_MaxChallengeTimes);
}

TEST_F(ServerArenaTest, FightsCountForTasksAndTheEventDoublesAWin) {
    constexpr int kThreeFights = 129203001, kDayOfTheEvent = 5;
    comeInAsVeteran();
    // Fights the next better rank and answers by how much the arena coins and the dollars have
    // grown.
    const auto gain = [&](bool isWon) {
        const int coins = arena().getnArenaCoin(), dollars = game().getnCoin();
        fight(arena().getnRank() - 1, isWon);
        return std::pair(arena().getnArenaCoin() - coins, game().getnCoin() - dollars);
    };
    const auto [coins, dollars] = gain(true);
    EXPECT_GT(dollars, 0);
    EXPECT_EQ(gain(false), std::pair(setting("ArenaLossCoins"), 0));
    rest(), attack(900), cancel();
    // The count was set to 0 by rest() just before, so the 1 comes from the battle that was left.
    EXPECT_EQ(arena().getnChallengeTimes(), 1) << "who leaves has used his fight";
    // The win and the loss count for the task, the battle that was left doesn't.
    EXPECT_EQ(KovTaskManager::sharedInstance()->getTaskById(kThreeFights)->getnProgress(), 2);
    // Moves the player's first day back instead of the clock forward, so no new day interferes
    // with the comparison.
    player().events.firstDay -= kDayOfTheEvent;
    EXPECT_EQ(gain(true), std::pair(2 * coins, 2 * dollars));
}

TEST_F(ServerArenaTest, TheDefenceFollowsARetirementAndASkillsNewLevel) {
    server::makeVeteran(player());
    // Takes the old id and leaves the one below it in the formation, so the skill has one level to
    // gain. The learned skills must follow, or the formation would hold a skill that the player
    // doesn't have.
    const int highest = player().formation.skills[0]--;
    std::replace(player().skills.begin(), player().skills.end(), highest, highest - 1);
    comeIn();
    // A copy, because both requests below change the defence.
    const server::Formation before = player().arena.defence;
    CMD_SOLR_CTS_DELETESOLDIER retire;
    retire.add_guid(before.soldiers[0]);
    request(owner, retire).answer<CMD_SOLR_STC_DELETESOLDIER>().send(), settle();
    CMD_CRT_CTS_UpSkillLevel raise;
    raise.set_template_id(before.skills[0]);
    request(owner, raise).answer<CMD_CRT_STC_UpSkillLevel>().send(), settle();

    // The retired soldier leaves no gap: the others move up in their old order.
    EXPECT_EQ(player().arena.defence.soldiers, std::vector(before.soldiers.begin() + 1, before.soldiers.end()));
    EXPECT_EQ(player().arena.defence.skills[0], highest);
    EXPECT_EQ(arena().getDefence().soldiers().size(), before.soldiers.size() - 1);
    EXPECT_EQ(skillTemplates(arena().getDefence().skills), player().arena.defence.skills);
}

TEST_F(ServerArenaTest, MadeCommandersAttackAboutOnceADayAndAllSurvivesARestart) {
    comeInAsVeteran();
    // Places the player among made commanders of about his strength, so that he wins some of the
    // attacks and loses others.
    moveTo(server::numberAsStrongAs(server->players, server::arenaInfo(server->players, player()).fight()));
    const int start = server::rankOf(world(), player().guid);
    // The days pass one by one, with a short run in between that lets the server act on each.
    for (int day = 0; day < 30; ++day) wallClock().advance(kDay), run(0.5f);
    run(3);
    ASSERT_EQ(arena().getvRecords().size(), static_cast<size_t>(setting("ArenaMaxLogCount")));
    std::set<std::pair<bool, bool>> kinds;  // won, fallen
    for (const KovArenaRecord& record : arena().getvRecords()) kinds.emplace(record.bWin, record.nRank < 0);
    // Just these two kinds may occur: an attack that is beaten off costs no rank, and a lost one
    // does.
    EXPECT_EQ(kinds, (std::set{std::pair{true, false}, {false, true}}));
    // A greater number is a worse rank. The best rank remembered stays where he began.
    EXPECT_GT(arena().getnRank(), start);
    EXPECT_EQ(arena().getnHighestRank(), start);
    EXPECT_TRUE(arena().getbRedPointVisible());

    const auto ladder = world().ladder;
    const KovArenaRecord newest = arena().getvRecords().front();
    // The red point is cleared before the restart, so that its absence afterwards shows that this
    // was saved too.
    arena().clearNotify(), run(0.2f);
    startServer(), comeIn();
    EXPECT_EQ(world().ladder, ladder);
    EXPECT_EQ(arena().getvRecords().front().sName, newest.sName);
    EXPECT_LT(std::abs(arena().getvRecords().front().nTime - newest.nTime), 3);
    EXPECT_FALSE(arena().getbRedPointVisible());

    // Without the old records, those counted below must come from the absence.
    player().arena.log.clear();
    KovNetwork::sharedInstance()->disconnect(), run(0.1f);
    // At about one attack a day, 100 days would bring far more than the 7 records allowed.
    wallClock().advance(100 * kDay);
    comeIn();
    EXPECT_TRUE(arena().getbRedPointVisible());
    EXPECT_LE(arena().getvRecords().size(), 7u) << "a holiday counts for a few days only";
}

TEST_F(ServerArenaTest, TwoPlayersMeetHoldARivalAndHearOfEachOthersAttacks) {
    comeInAsVeteran();
    player("bo").name = "Bo";
    server::makeVeteran(player("bo"));
    // Bo comes in after the tester has his place, so he joins one rank below him.
    Guest bo(*server, "bo");
    ASSERT_EQ(bo.last<CMD_ARENA_STC_BASEINFO>().rank(), kFirstRank + 1);
    const auto boAttacks = [&](int rank) {
        CMD_ARENA_CTS_CHALLENGE message;
        message.set_rank(rank);
        message.set_character_guid(guidAt(rank));
        // Bo has no game of his own, so his cool-down and his count are lifted here as rest() does
        // for the tester.
        player("bo").arena.coolDownEnd = player("bo").arena.fights = 0;
        return bo.ask<CMD_ARENA_STC_CHALLENGE>(message).result();
    };
    const auto boWins = [&] {
        bo.ask<CMD_BATTLE_STC_BATTLEENDRESPONSE>(
            reportOf(bo.last<CMD_BATTLE_STC_STARTPVPBATTLE>().battleinfo().battleguid(), true, 3));
        run(0.5f);
    };

    // One rival, one attacker at a time.
    attack(900);
    EXPECT_EQ(boAttacks(900), Arena_InFight);
    cancel();
    ASSERT_EQ(boAttacks(900), Success);
    rest();
    EXPECT_EQ(refusalOf([&] { ask(900, guidAt(900)); }), Arena_InFight);
    // Once the hold time is over, rank 900 is free again although Bo's battle is still open. The
    // tester wins it and his rival drops to kFirstRank, so Bo's late win brings him from
    // kFirstRank + 1 to kFirstRank.
    wallClock().advance(setting("ArenaHoldTime"));
    fight(900, true);
    boWins();
    EXPECT_EQ(bo.last<CMD_ARENA_STC_BASEINFO>().rank(), kFirstRank) << "where his rival stood at the report";

    int offers = 0;
    for (int n = 0; n < 20; ++n)
        offers += bo.ask<CMD_ARENA_STC_REFRESH>(CMD_ARENA_CTS_REFRESH()).members(0).name() == "tester";
    EXPECT_GT(offers, 3) << "a friend isn't one in a hundred";

    // Shortens the defence and not the formation, which proves that an attacker meets the defence.
    player().arena.defence.soldiers.resize(1);
    ASSERT_EQ(boAttacks(900), Success);
    EXPECT_EQ(bo.last<CMD_BATTLE_STC_STARTPVPBATTLE>().battleinfo().enemysoldiers_size(), 1);
    boWins();
    EXPECT_EQ(arena().getnRank(), kFirstRank);
    EXPECT_TRUE(arena().getbRedPointVisible());
    const KovArenaRecord record = arena().getvRecords().front();
    // A fall is negative: 900 minus kFirstRank, since the tester went from 900 down to the place
    // that Bo left.
    EXPECT_EQ(std::tuple(record.sName, record.bWin, record.nRank), std::tuple("Bo", false, 900 - kFirstRank));

    // And one who is away.
    server->sessionOf(player("bo"))->connection.close(), run(0.1f);
    fight(900, true);
    const Guest again(*server, "bo");
    EXPECT_EQ(again.last<CMD_ARENA_STC_BASEINFO>().rank(), kFirstRank);
    // The message has its newest record at the end, while the game's list has it in front.
    EXPECT_EQ(again.last<CMD_ARENA_STC_CHALLENGELOG>().logs().rbegin()->rankchange(), 900 - kFirstRank);
    EXPECT_EQ(again.count<CMD_ARENA_STC_UPDATELOGSIGN>(), 1u);
}

}  // namespace
