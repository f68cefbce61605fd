// The server's side of the mines, between two players on lines of their own.
#include <fstream>

#include "Classes/pvp/mining/MineRules.h"
#include "mining.pb.h"
#include "server/State.h"
#include "server/battle/Formation.h"
#include "server/machinery/Tables.h"
#include "server/pvp/MineLog.h"
#include "tests/server/VeteransTest.h"

using namespace engine;
using namespace RuvEntity;
using server::Formation;
using server::Player;
using server::setting;

namespace {

// Plays the server's mines as a game would: sends requests, then checks the replies, the messages
// pushed and now and then the player's own data. A Miner pairs a line with the player behind it;
// its asking helpers return a code or a reply, its reading helpers look at the newest message of a
// kind. The wall clock is moved by hand, so hours of digging pass at once and amounts can be
// compared exactly. What another player or the clock causes has to be taken in with listen before
// it is read. After a restart, players and lines from before it are not to be used.
constexpr int kSmallBank = 1510011, kOldBank = 1510012, kRoyalBank = 1510013, kOreValley = 1510033;
constexpr int kOre = 105041, kPage = 105042;
constexpr int kMinute = 60, kHour = 3600, kDay = 86400;

// One of the two, with the requests that a game sends.
struct Miner {
    // Sends the crew field by field, so a test can pass a formation that breaks a rule. An empty
    // crew is a legal one.
    int dig(int slot, int kind, const Formation& crew) {
        CMD_MINING_CTS_BEGINMINEDIGGING request;
        request.set_slotid(slot);
        request.set_mineprototype(kind);
        request.set_commandertype(static_cast<CommanderFormType>(crew.form));
        for (const std::string& guid : crew.soldiers) request.add_soldiers(guid);
        for (const int id : crew.skills) request.add_skillids(id);
        return line->ask<CMD_MINING_STC_BEGINMINEDIGGING>(request).code();
    }
    // In the first slot, with her whole formation, and safe from made commanders.
    std::string dig(int kind) {
        // The mine must exist before its raid time can be changed, so the dig comes first. Zero in
        // raidAt means that no raid is due, which keeps the output and the log of the other tests
        // exact.
        EXPECT_EQ(dig(1, kind, player->formation), Success);
        player->mining.mines[1].raidAt = 0;
        return own().id();
    }
    // Asks for an unknown mine along with the real one: the server has to leave the unknown one
    // out and answer just one entry. With another count the result is an empty info, and the
    // caller's comparisons fail.
    CurrentOutputInfo output(const std::string& id) {
        CMD_MINING_CTS_CURRENTOUTPUT request;
        request.add_miningids("another");
        request.add_miningids(id);
        const auto reply = line->ask<CMD_MINING_STC_CURRENTOUTPUT>(request);
        return reply.mingingcurrentinfos_size() == 1 ? reply.mingingcurrentinfos(0) : CurrentOutputInfo();
    }
    CMD_MINING_STC_FETCHMINE fetch(const std::string& id) {
        CMD_MINING_CTS_FETCHMINE request;
        request.set_mineid(id);
        return line->ask<CMD_MINING_STC_FETCHMINE>(request);
    }
    int refreshEmpty() { return line->ask<CMD_MINING_STC_REFRESHEMPTYMINE>(CMD_MINING_CTS_REFRESHEMPTYMINE()).code(); }
    int refreshOthers() {
        return line->ask<CMD_MINING_STC_REFRESHOTHERSMINE>(CMD_MINING_CTS_REFRESHOTHERSMINE()).code();
    }
    int look() { return line->ask<CMD_MINING_STC_REFRESHOTHERMINEINFO>(CMD_MINING_CTS_REFRESHOTHERMINEINFO()).code(); }
    int attack(const std::string& id) {
        CMD_MINING_CTS_ROBMINE request;
        request.set_mineid(id);
        return line->ask<CMD_MINING_STC_ROBMINE>(request).code();
    }
    // Answers the loot.
    int report(bool isWon) {
        // Ends the battle that was started last on this line, since the guid comes from the newest
        // start message. With two attacks in a row, the earlier battle can no longer be reported
        // through here. The loot is the amount of the first reward, or 0 when the result has none.
        CMD_BATTLE_CTS_BATTLEEND end;
        end.set_battleguid(line->last<CMD_BATTLE_STC_STARTPVPBATTLE>().battleinfo().battleguid());
        end.set_result(isWon ? end.AttackerWin : end.AttackerLose);
        end.set_star(isWon);
        line->ask<CMD_BATTLE_STC_BATTLEENDRESPONSE>(end);
        const auto result = line->last<CMD_MINING_STC_ROBMINERESULT>();
        return result.rewards().empty() ? 0 : static_cast<int>(result.rewards(0).amount());
    }
    int rob(const std::string& id, bool isWon) {
        EXPECT_EQ(attack(id), Success);
        return report(isWon);
    }
    // Without an id it asks for the rewards of the whole log, so fetchLog({}) means all.
    CMD_MINING_STC_FETCHREWARDINLOGS fetchLog(std::optional<int> id) {
        CMD_MINING_CTS_FETCHREWARDINLOGS request;
        id ? request.set_id(*id) : request.set_all(true);
        return line->ask<CMD_MINING_STC_FETCHREWARDINLOGS>(request);
    }
    int retire(const std::string& guid) {
        CMD_SOLR_CTS_DELETESOLDIER request;
        request.add_guid(guid);
        return line->ask<CMD_SOLR_STC_DELETESOLDIER>(request).result();
    }

    // The newest list counts as the whole state, and at(0) needs at least one mine in it. Check
    // mines_size instead when the list may be empty.
    SelfMineinfo own() { return line->last<CMD_MINING_STC_SELFMINES>().mines().at(0); }
    OtherPlayerMineInfo other(int place) { return line->last<CMD_MINING_STC_OTHERSMINES>().othersmines().at(place); }
    // The message carries the whole log with the oldest entry first. The plain auto makes the
    // result a copy, which stays valid after the message is gone.
    auto log() { return line->last<CMD_MINING_STC_MININGLOGS>().minelogs(); }
    std::set<int> offer() {
        // Held in a local so that begin and end belong to the same list.
        const auto list = line->last<CMD_MINING_STC_EMPTYMINES>();
        return {list.emptymines().begin(), list.emptymines().end()};
    }
    // As a game would have it after all that was heard.
    std::set<std::string> marked() {
        // Replays the frames in the order they were heard, because a mark holds until a later
        // frame removes it. Reading just the newest status message would miss soldiers that were
        // marked earlier.
        std::set<std::string> guids;
        for (const Frame& frame : line->heard) {
            CMD_SOLR_STC_SOLDIERINFO list;
            CMD_SOLR_STC_UPDATE_OTHER_STATUS marks;
            // A soldier list with isupdate 2 starts afresh, so marks from before it no longer
            // count.
            if (frame.code == codeOf(list) && list.ParseFromString(frame.body) && list.isupdate() == 2) guids.clear();
            if (frame.code != codeOf(marks) || !marks.ParseFromString(frame.body)) continue;
            // The casts to void give both branches one type, as insert and erase return different
            // ones.
            for (const SoldierStatus& mark : marks.status())
                mark.status() ? void(guids.insert(mark.guid())) : void(guids.erase(mark.guid()));
        }
        return guids;
    }
    int dollars() { return player->purse[Coin]; }

    // Not owned: the server holds the player, so the pointer is worthless once that server has
    // ended. restartAfter therefore sets ada anew.
    Player* player = nullptr;
    // Owned here. Setting it to null ends the line, which is how a test sends a player away.
    std::unique_ptr<Guest> line;
};

// A robber gets a fifth of the shown output, rounded down: of 1004 he gets 200.
int shareOf(const OtherPlayerMineInfo& mine) { return static_cast<int>(mine.currentoutput().amount()) / 5; }

class ServerMinesTest : public VeteransTest<Miner> {
protected:
    // The server ends before the clock moves, so the time passes with nobody counting it and has
    // to be made up from what was saved. Only Ada comes back; other miners of the test stay tied
    // to the old server.
    void restartAfter(int seconds) {
        server = nullptr;
        wallClock().advance(seconds);
        startServer();
        ada = comeIn("Ada");
    }
};

// Follows one mine from dig to fetch. The expected rate is worked out from the crew's fight and
// includes the bonus, so the amounts hold for whatever strength the crew has.
TEST_F(ServerMinesTest, AMineDigsByTheClockAlsoWhileTheServerIsOffAndIsFetchedOnce) {
    const Formation crew = ada.player->formation;
    const std::set<std::string> diggers(crew.soldiers.begin(), crew.soldiers.end());
    const std::string id = ada.dig(kOldBank);
    const int fight = server::fightOf(*ada.player, crew);
    const MineYield yield{false, 10000};
    const unsigned perHour = yield.perHour(fight) + yield.bonusPerHour(fight);
    EXPECT_EQ(ada.own().originalfigthability(), unsigned(fight));
    EXPECT_EQ(ada.marked(), diggers);
    EXPECT_FALSE(ada.offer().count(kOldBank));

    // Output grows by whole minutes: nothing after 59 seconds, a sixtieth of the hourly yield
    // after 60. One second before the end 239 minutes count, and the product is taken before the
    // division: at 100 an hour that is 23900 / 60 = 398. The next gain is the time to the next
    // full minute. A clock before the start counts as no time passed, not as a negative amount.
    const struct {
        int after;
        unsigned amount, left;
        int next;
    } steps[] = {{59, 0, 4 * kHour - 59, 1},
                 {60, perHour / 60, 4 * kHour - 60, 60},
                 {4 * kHour - 1, perHour * 239 / 60, 1, 1},
                 {-kHour, 0, 4 * kHour, 60}};  // the clock was set back
    const double start = wallClock().now();
    for (const auto& step : steps) {
        wallClock().set(start + step.after);
        const CurrentOutputInfo output = ada.output(id);
        EXPECT_EQ(output.currentoutput().amount(), step.amount) << step.after;
        EXPECT_EQ(output.lefttime(), step.left);
        EXPECT_EQ(output.nextgaintime(), step.next);
        EXPECT_EQ(output.status(), MineStatus_Digging);
        // Fetching is refused at each of these moments, even with one second left, and a refusal
        // must not end the mine, since the next step still reads it.
        EXPECT_EQ(refusalOf([&] { return ada.fetch(id).code(); }), Mining_CantFetchNow);
    }

    // The last step left the clock an hour before the start, so this is 23 hours into a dig of 4.
    // The yield must stop at 4 hours.
    restartAfter(kDay);
    EXPECT_EQ(ada.own().status(), MineStatus_Digout);
    EXPECT_EQ(ada.own().lefttime() + ada.own().nextgaintime(), 0u);
    EXPECT_EQ(ada.marked(), diggers);
    // A finished mine still holds its soldiers until it is fetched. The same request succeeds at
    // the end of the test, after the fetch has freed them.
    EXPECT_EQ(refusalOf([&] { return ada.retire(crew.soldiers[0]); }), Mining_SoldierInDigging);
    const int before = ada.dollars();
    EXPECT_EQ(ada.fetch(id).rewards().at(0).amount(), 4 * perHour);
    EXPECT_EQ(ada.dollars(), before + int(4 * perHour));
    EXPECT_EQ(ada.line->last<CMD_MINING_STC_SELFMINES>().mines_size(), 0);
    EXPECT_TRUE(ada.marked().empty());
    // The second fetch finds no mine, so the reward can't be paid twice.
    EXPECT_EQ(refusalOf([&] { return ada.fetch(id).code(); }), Mining_NoSuchMine);
    EXPECT_EQ(ada.retire(crew.soldiers[0]), Success);
}

// Chance decides here, so the test sets bounds over 40 rounds instead of exact counts.
TEST_F(ServerMinesTest, TheExtraRewardAndARaidComeOnlySometimes) {
    constexpr int kRounds = 40;
    int extras = 0, ore = ada.player->bag[kOre];
    const int pages = ada.player->bag[kPage];
    for (int round = 0; round < kRounds; ++round) {
        // A kind that was dug once is off the offer, as the next test shows. Without clearing
        // this, the second round would be refused.
        ada.player->mining.taken.clear();
        ASSERT_EQ(ada.dig(1, kOreValley, {}), Success);
        wallClock().advance(8 * kHour);
        const auto reply = ada.fetch(ada.own().id());
        ore += static_cast<int>(reply.rewards().at(0).amount());
        // The first reward is the ore; whatever follows it is an extra. The bag check below shows
        // that each extra is worth one page.
        extras += reply.rewards_size() - 1;
    }
    EXPECT_EQ(ada.player->bag[kOre], ore);
    EXPECT_EQ(ada.player->bag[kPage], pages + extras);
    EXPECT_TRUE(extras > 0 && extras < kRounds) << extras;
    // This slot's mines keep their raid time, unlike those of the shorter dig. Raids must leave
    // some entries in the log, but fewer than 30 in 40 rounds.
    EXPECT_TRUE(ada.log().size() > 0 && ada.log().size() < kRounds * 3 / 4) << ada.log().size();
}

TEST_F(ServerMinesTest, AWrongDigChangesNothing) {
    Player& she = *ada.player;
    const std::string busy = she.soldiers[0].guid, young = she.soldiers[1].guid, spare = she.soldiers[2].guid;
    // This dig takes slot 1, the small bank and one soldier, and the cases below run into all
    // three.
    ASSERT_EQ(ada.dig(1, kSmallBank, {0, {busy}, {}}), Success);
    she.soldiers[1].level = setting("Mining_MinLevel") - 1;
    she.level = 29;
    // Each case breaks one rule and is right otherwise; slot 2 and the old bank are free for her.
    // The refusals name the first rule that fails, so a case with two faults would depend on the
    // order of the checks.
    const struct {
        int slot, kind;
        Formation crew;
        int refusal;
    } cases[] = {{1, kOldBank, {}, Mining_SlotInDigging},
                 {3, kOldBank, {}, Mining_NoMineSlot},  // by level
                 {5, kOldBank, {}, Mining_NoMineSlot},  // by VIP level
                 {-1, kOldBank, {}, Mining_NoMineSlot},
                 {2, kSmallBank, {}, Mining_NoSuchMine},  // taken
                 {2, kRoyalBank, {}, Mining_NoSuchMine},  // not on offer
                 {2, kOldBank, {0, {spare, busy}, {}}, Mining_SoldierInDigging},
                 {2, kOldBank, {0, {young}, {}}, Mining_MinLevelSoldier},
                 {2, kOldBank, {0, {spare, spare}, {}}, Formation_DataError},
                 {2, kOldBank, {0, {player("Bob").soldiers[0].guid}, {}}, Formation_DataError},
                 {2, kOldBank, {0, {}, {7}}, Formation_DataError}};
    for (const auto& wrong : cases)
        EXPECT_EQ(refusalOf([&] { return ada.dig(wrong.slot, wrong.kind, wrong.crew); }), wrong.refusal);
    // The same kind that the refused digs asked for can still be dug, so none of them used it up,
    // and the spare soldier is still free.
    EXPECT_EQ(ada.dig(4, kOldBank, {0, {spare}, {}}), Success) << "her VIP level opens this one";

    // Gets a list of others while her level still allows it; the attack below needs a mine from
    // it. After that, her level is put one below the opening level.
    ada.look();
    she.level = setting("MiningOpenLevel") - 1;
    for (const auto ask : {&Miner::refreshEmpty, &Miner::refreshOthers, &Miner::look})
        EXPECT_EQ(refusalOf([&] { return (ada.*ask)(); }), Character_LevelLimited);
    EXPECT_EQ(refusalOf([&] { return ada.attack(ada.other(0).id()); }), Character_LevelLimited);
}

TEST_F(ServerMinesTest, RefreshesAreFreeThenCostDollarsThenGoldUntilMidnight) {
    using Price = std::pair<int, int>;
    // Answers what one refresh cost as dollars and gold, taken as the purse before minus the purse
    // after. A free one gives {0, 0}.
    const auto priceOf = [&](int (Miner::*refresh)()) {
        const Price before{ada.dollars(), ada.player->purse[Gold]};
        EXPECT_EQ((ada.*refresh)(), Success);
        return Price{before.first - ada.dollars(), before.second - ada.player->purse[Gold]};
    };
    std::set<std::set<int>> offers;
    ada.dig(kSmallBank);
    // Ten refreshes in a row: three free, three for rising dollars, then gold, which rises from 5
    // to 20 and stays there.
    for (const Price& price :
         {Price{}, {}, {}, {1000, 0}, {2000, 0}, {5000, 0}, {0, 5}, {0, 10}, {0, 20}, Price{0, 20}}) {
        EXPECT_EQ(priceOf(&Miner::refreshEmpty), price);
        EXPECT_EQ(ada.offer().size(), 4u);
        offers.insert(ada.offer());
    }
    // Ten draws may repeat an offer, so it is enough that more than three differ.
    EXPECT_GT(offers.size(), 3u);
    ada.look();
    for (const Price& price : {Price{}, {}, {}, {}, {}, Price{500, 0}})
        EXPECT_EQ(priceOf(&Miner::refreshOthers), price);
    // The counts match the refreshes made, ten and six. The look that brought the first list of
    // others isn't among them.
    EXPECT_EQ(ada.line->last<CMD_MINING_STC_MININGINFO>().refreshemptyminecount(), 10u);
    EXPECT_EQ(ada.line->last<CMD_MINING_STC_MININGINFO>().refreshplayerminecount(), 6u);

    // With an empty purse the refusal shows which money the next refresh wants: gold for the
    // offer, dollars for the others' mines.
    ada.player->purse[Coin] = ada.player->purse[Gold] = 0;
    EXPECT_EQ(refusalOf([&] { return ada.refreshEmpty(); }), Character_LessGold);
    EXPECT_EQ(refusalOf([&] { return ada.refreshOthers(); }), Character_LessCoin);
    // A whole day is sure to cross a midnight, whatever the hour at which the test began. The
    // first refresh of either kind is free again.
    wallClock().advance(kDay);
    EXPECT_EQ(priceOf(&Miner::refreshEmpty), Price{});
    EXPECT_EQ(priceOf(&Miner::refreshOthers), Price{});
}

TEST_F(ServerMinesTest, MadeCommandersOfferLootAndTheirMinesRunOut) {
    // At the lowest level that opens the mines the made commanders must still have something worth
    // robbing.
    ada.player->level = setting("MiningOpenLevel");
    ada.player->formation.soldiers.resize(1);  // so that her rivals' item mines yield little
    std::set<RewardType> loot;
    // Each list must hold three different owners with loot and time left. Twelve lists are drawn
    // so that both kinds of loot turn up in the check after the loop.
    for (int round = 0; round < 12; ++round) {
        ASSERT_EQ(ada.refreshOthers(), Success);
        std::set<std::string> owners;
        for (int place = 0; place < 3; ++place) {
            const OtherPlayerMineInfo mine = ada.other(place);
            EXPECT_GT(shareOf(mine), 0);
            EXPECT_GT(mine.lefttime(), 15u * kMinute);
            EXPECT_GT(mine.soldiers_size(), 0);
            owners.insert(mine.ownername());
            loot.insert(mine.currentoutput().type());
        }
        EXPECT_EQ(owners.size(), 3u);
    }
    EXPECT_EQ(loot, (std::set{Item, Coin}));

    const OtherPlayerMineInfo first = ada.other(0);
    EXPECT_EQ(ada.rob(first.id(), true), shareOf(first));
    EXPECT_EQ(ada.line->last<CMD_BATTLE_STC_STARTPVPBATTLE>().pbtype(), BST_Mining);
    EXPECT_EQ(ada.line->last<CMD_BATTLE_STC_STARTPVPBATTLE>().battleinfo().enemysoldiers_size(), first.soldiers_size());
    // Reports the same battle a second time before attacking again. The mine still counts as
    // robbed.
    EXPECT_EQ(refusalOf([&] { return ada.report(true), ada.attack(first.id()); }), Mining_HasRobbed);
    EXPECT_EQ(refusalOf([&] { return ada.attack("another"); }), Mining_NoSuchMine);

    // After 8 hours the list is the same, since it was saved, but its mines have run out: the
    // robbed one stays marked as robbed, the next is charged and can't be attacked. The look after
    // that brings three mines that are being dug.
    restartAfter(8 * kHour);
    EXPECT_EQ(ada.other(0).ownername(), first.ownername());
    EXPECT_EQ(ada.other(0).status(), OthersMineStatus_Robbed);
    EXPECT_EQ(ada.other(1).status(), OthersMineStatus_Charged);
    EXPECT_EQ(refusalOf([&] { return ada.attack(ada.other(1).id()); }), Mining_DiggedOut);
    ada.look();
    for (int place = 0; place < 3; ++place) EXPECT_EQ(ada.other(place).status(), OthersMineStatus_Digging);
}

TEST_F(ServerMinesTest, RationsRunOutAndReturn) {
    const auto told = [&] { return ada.line->last<CMD_MINING_STC_RATIONS>(); };
    ada.look();
    const std::string id = ada.other(0).id();
    // Checks the rations before each attack, from 10 down to 1, so the attack itself is what costs
    // one. Battles are reported on odd counts and left open on even ones.
    for (unsigned left = 10; left > 0; --left) {
        ASSERT_EQ(told().rations(), left);
        ASSERT_EQ(ada.attack(id), Success);
        if (left % 2 == 1) ada.report(false);  // a battle that is never reported costs the same
    }
    EXPECT_EQ(told().nextrefreshtime(), 30 * kMinute);
    EXPECT_EQ(refusalOf([&] { return ada.attack(id); }), Mining_NotEnoughRations);
    // One ration returns every 30 minutes, also while the server is off: 70 minutes give 2, and 10
    // minutes of the third have passed, so 20 are left.
    restartAfter(70 * kMinute);
    EXPECT_EQ(told().rations(), 2u);
    EXPECT_EQ(told().nextrefreshtime(), 20 * kMinute);
}

TEST_F(ServerMinesTest, AFriendsMineComesFirstAndLosesTheShownShareAtOnce) {
    Miner bob = comeIn("Bob");
    // Two soldiers make the crew easy to recognise: the battle below must show two enemies
    // although the player's own formation is empty by then.
    bob.player->formation.soldiers.resize(2);
    const std::string id = bob.dig(kOldBank);
    bob.player->formation.soldiers.clear();  // the mine has a formation of its own
    // She digs too, to show that her own mine isn't put in her list.
    ada.dig(kOldBank);
    wallClock().advance(kHour);
    ada.look();
    // Kept as a copy, since later lists replace what other(0) answers.
    const OtherPlayerMineInfo shown = ada.other(0);
    ASSERT_EQ(shown.id(), id);
    EXPECT_NE(ada.other(1).ownername(), "Ada");

    EXPECT_EQ(ada.rob(id, false), 0);
    EXPECT_EQ(ada.line->last<CMD_BATTLE_STC_STARTPVPBATTLE>().battleinfo().enemysoldiers_size(), 2);
    // Bob asked for nothing, so the news of the fight has to be taken in first. The log tells each
    // side its own result: Win for the defender, Lose for the robber.
    bob.line->listen();
    EXPECT_EQ(bob.log().at(0).type(), Win);
    EXPECT_EQ(ada.log().at(0).type(), Lose);
    EXPECT_EQ(ada.log().at(0).enemyreward_size(), 0);

    // Neither the time nor a new list during the battle changes the promise.
    const int dollars = ada.dollars();
    ASSERT_EQ(ada.attack(id), Success);
    wallClock().advance(5 * kMinute);
    ada.look();
    // The output after 65 minutes, read before the loot leaves the mine. The robber still gets a
    // fifth of what was shown at 60 minutes, and the owner loses exactly that amount from this
    // larger output.
    const unsigned whole = bob.output(id).currentoutput().amount();
    EXPECT_EQ(ada.report(true), shareOf(shown));
    EXPECT_EQ(ada.dollars(), dollars + shareOf(shown));
    EXPECT_EQ(ada.log().at(1).enemyname(), "Bob");
    bob.line->listen();
    EXPECT_EQ(bob.own().currentoutput().amount(), whole - shareOf(shown));
    const MineLog entry = bob.log().at(1);
    EXPECT_EQ(entry.type(), Lose);
    EXPECT_EQ(entry.enemyname(), "Ada");
    EXPECT_EQ(entry.enemyreward().at(0).amount(), unsigned(shareOf(shown)));

    // A mine she has robbed doesn't come first again, though its owner is still there.
    ada.refreshOthers();
    EXPECT_NE(ada.other(0).id(), id);
}

TEST_F(ServerMinesTest, OfTwoRobbersTheFirstTakesItAndAnAbsentOwnerHearsAtHisLogin) {
    const std::string id = ada.dig(kOldBank);
    // The owner leaves, but her mine can still be found and attacked.
    ada.line = nullptr;
    wallClock().advance(kHour);
    Miner bob = comeIn("Bob"), cyd = comeIn("Cyd");
    // Both battles are open before either is reported. The codes are added up, which works because
    // Success is zero.
    for (Miner* const robber : {&bob, &cyd}) ASSERT_EQ(robber->look() + robber->attack(id), Success);
    const unsigned whole = bob.other(0).currentoutput().amount();
    // The order of the reports decides, not that of the attacks: Cyd attacked second but reports
    // first and gets the fifth. Bob's victory then brings nothing, and for him too the mine counts
    // as robbed.
    EXPECT_EQ(cyd.report(true), int(whole / 5));
    EXPECT_EQ(bob.report(true), 0);
    EXPECT_EQ(bob.attack(id), Mining_HasRobbed);
    EXPECT_EQ(bob.other(0).status(), OthersMineStatus_Robbed);

    // 30 seconds don't complete another minute of digging, so the output differs only by the one
    // share taken. Both fights are in the log, and its time is the seconds since the fight.
    restartAfter(30);
    EXPECT_EQ(ada.own().currentoutput().amount(), whole - whole / 5);
    ASSERT_EQ(ada.log().size(), 2);
    EXPECT_EQ(ada.log().at(0).time(), 30);
}

TEST_F(ServerMinesTest, AMineThatIsFetchedDuringTheBattleGivesNoLoot) {
    Miner bob = comeIn("Bob");
    const std::string id = bob.dig(kSmallBank);
    // Ten seconds before this mine is full, so the attack is still allowed. Once they pass, the
    // owner can fetch while the battle is open.
    wallClock().advance(2 * kHour - 10);
    ASSERT_EQ(ada.look() + ada.attack(id), Success);
    wallClock().advance(10);
    ASSERT_EQ(bob.fetch(id).code(), Success);
    EXPECT_EQ(ada.report(true), 0);
    // The list keeps its place for the fetched mine and shows it as charged, with the owner's
    // name.
    ada.look();
    EXPECT_EQ(ada.other(0).status(), OthersMineStatus_Charged);
    EXPECT_EQ(ada.other(0).ownername(), "Bob");
}

TEST_F(ServerMinesTest, ARaidTakesItsShareOfThatMomentWhetherSheIsThereOrNot) {
    const std::string id = ada.dig(kOldBank);
    // A copy of the untouched mine, put back in every round to undo the loss of the round before.
    // The log isn't part of it and goes on growing.
    const server::Mine fresh = ada.player->mining.mines[1];
    wallClock().advance(kHour);
    const unsigned atRaid = ada.output(id).currentoutput().amount();
    wallClock().advance(kHour);
    const unsigned whole = ada.output(id).currentoutput().amount();
    std::set<MineLogType> endings;
    for (int round = 0; round < 16; ++round) {
        (ada.player->mining.mines[1] = fresh).raidAt = fresh.begunAt + kHour;
        // The first round lets the raid be found at her login, the others while she is on the
        // line. Either way the raid was an hour ago, and its share is a fifth of the output of
        // that moment, not of the larger one now.
        round == 0 ? restartAfter(0) : ada.line->listen();
        ASSERT_EQ(ada.log().size(), round + 1);
        const MineLog entry = ada.log().at(round);
        EXPECT_EQ(entry.time(), kHour);
        EXPECT_EQ(ada.own().currentoutput().amount(), whole - (entry.type() == Lose ? atRaid / 5 : 0));
        endings.insert(entry.type());
    }
    // A raid can be won or lost, and 16 rounds must show both.
    EXPECT_EQ(endings.size(), 2u);
}

TEST_F(ServerMinesTest, EachLogPaysOnceAndAFullLogKeepsWhatWaits) {
    const int win = setting("Mining_LogWinDollars"), loss = setting("Mining_LogLoseDollars"), before = ada.dollars();
    // Fills the log with 30 entries, of which the second alone is a victory. Ids count from 1, so
    // that one has id 2.
    for (int n = 0; n < 30; ++n) server::logFight(*ada.player, {0, "Bob", n == 1, wallClock().seconds()});
    const auto one = ada.fetchLog(2);
    EXPECT_EQ(one.id(), 2u);
    EXPECT_EQ(one.rewards().at(0).amount(), unsigned(win));
    EXPECT_TRUE(ada.log().at(1).hasfetched() && !ada.log().at(0).hasfetched());
    EXPECT_EQ(refusalOf([&] { return ada.fetchLog(2).code(); }), Mining_LogHasFetched);
    EXPECT_EQ(refusalOf([&] { return ada.fetchLog(31).code(); }), Mining_CantFetchAnyLog);

    // One entry more than the log holds. The paid entry makes room for it, and none that still
    // waits is lost: 29 old defeats and this one make the 30 paid below.
    server::logFight(*ada.player, {0, "Cyd", false, wallClock().seconds()});
    EXPECT_TRUE(ada.fetchLog({}).all());
    EXPECT_EQ(ada.log().size(), 30);
    EXPECT_EQ(ada.dollars(), before + win + 30 * loss);
    EXPECT_EQ(refusalOf([&] { return ada.fetchLog({}).code(); }), Mining_NoLogCanFetch);
}

TEST_F(ServerMinesTest, ARaisedSkillGoesOnDigging) {
    Player& she = *ada.player;
    // The postfix decrement leaves the old id in top and the lower one in the formation. The list
    // of owned skills has to follow, or the formation would name a skill she doesn't have.
    const int top = she.formation.skills[0]--;  // the veteran's first skill can't rise any more
    std::replace(she.skills.begin(), she.skills.end(), top, top - 1);
    ada.dig(kOldBank);
    const int skill = static_cast<int>(ada.own().skills().at(0));
    CMD_CRT_CTS_UpSkillLevel raise;
    raise.set_template_id(skill);
    ASSERT_EQ(ada.line->ask<CMD_CRT_STC_UpSkillLevel>(raise).result(), Success);
    // Levels of a skill have ids in a row, so raising it changes its id. The mine read back after
    // the restart has to name the new one.
    restartAfter(0);
    EXPECT_EQ(ada.own().skills().at(0), unsigned(skill + 1));
}

TEST_F(ServerMinesTest, APlayerFromBeforeTheMinesBeginsWithAnOfferAndFullRations) {
    // The server ends before the file is written, so it can't save its own players over it. The
    // entry has no fields for mines, and the login must fill them in.
    server = nullptr;
    std::ofstream(folder() + "practice/players.json")
        << R"({"players": {"Ada": {"guid": "1001", "name": "Ada", "level": 20, "purse": {"11": 5}}}})";
    restartAfter(0);
    EXPECT_EQ(ada.offer().size(), 4u);
    EXPECT_EQ(ada.line->last<CMD_MINING_STC_RATIONS>().rations(), 10u);
    EXPECT_EQ(ada.dig(1, kSmallBank, {}), Success);
}

}  // namespace
