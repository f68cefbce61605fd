// The mines of others, the rations that robbing takes, and the log of the fights.
#include "Classes/framework/data/KovJsonManager.h"
#include "engine/base/Notifications.h"
#include "engine/draw/FrameCache.h"
#include "server/Veteran.h"
#include "server/pvp/MineLog.h"
#include "server/pvp/MineOutput.h"
#include "server/pvp/Rivals.h"
#include "tests/pvp/MineScreenTest.h"
#include "tests/support/Grey.h"
#include "tests/support/Guest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr const char *kOthers = "Mining_Rob.png", *kRob = "Mining_Rob_N.png", *kLog = "Mining_Log.png",
                     *kFight = "i18n/Image/PublicUI/Public_V2_Fight_N.png", *kChest = "Mining_Reward_Unfetched.png";

class MineRobbingTest : public MineScreenTest {
protected:
    // The lower the commander's number, the stronger she is: in the monster tests number 700 has
    // level 7 and number 20 level 32. So kMadeCommanders is prey for an easy win and 1 for a loss.
    // The id comes from the kind, so two offers of one kind in a test would share an id.
    void offer(int number, int kind, int secondsAgo) {
        const server::Mine mine{"prey" + std::to_string(kind), kind, 10000, wallClock().seconds() - secondsAgo, {}};
        player().mining.prey.push_back({server::madeCommander(server->players, number).guid, mine});
    }
    // The list of others has to be open already, because the first tap looks for the mine's
    // picture there. One call takes the whole road through battle and result back to the city, and
    // checks that the mining view is opened again.
    void fightFor(int kind) {
        choose(pictureOf(kind)), choose(kRob), touch(kFight);
        awaitScene(Index::battleScene), awaitResult(), run(2);
        touch("OK"), awaitScene(Index::mainScene), run(0.5f);
        EXPECT_EQ(scenes().getCurrentViewIndex(), Index::mining);
    }
    // This writes to the server's state alone. A game that is already open learns of the entry
    // when sendMineLog is called or when it asks again.
    void log(const std::string& name, bool isWon, int secondsAgo, int kind = 0, int lost = 0) {
        server::logFight(player(), {0, name, isWon, wallClock().seconds() - secondsAgo, kind, lost});
    }
};

TEST_F(MineRobbingTest, AWinShowsItsLootOnceAndLeavesAStampAndALogEntry) {
    offer(server::kMadeCommanders, kRoyalBank, 4 * kHour);
    offer(server::kMadeCommanders - 1, kAlloyValley, 7 * kHour);
    offer(server::kMadeCommanders - 2, kSmallBank, 3 * kHour);
    open();
    // The second tap follows after 0.1 s, while the popup is still coming in, so it could land on
    // a button that appears under the finger.
    playScript("tap 1015 85 \n wait 0.1 \n tap 1015 85 \n wait 0.5");
    EXPECT_EQ(sent(MINING_CTS_REFRESHOTHERSMINE), 0) << "by a double tap on the way in";
    EXPECT_TRUE(shows("42736") && shows("10/10") && shows("Mining_StampFetched.png"));
    shot("1-others");
    playScript("tap 900 350 \n wait 0.3");
    EXPECT_FALSE(shows(kRob)) << "that one is collected";
    choose(pictureOf(kRoyalBank));
    // Robbing takes a fifth: 42736 / 5 = 8547.2, and the fraction is dropped.
    EXPECT_TRUE(shows("8547"));
    shot("2-rob");
    touch(kClose);

    const int dollars = player().purse[Coin];
    fightFor(kRoyalBank);
    EXPECT_TRUE(shows("Your loot") && showsPart("8547"));
    EXPECT_EQ(player().purse[Coin], dollars + 8547);
    shot("3-loot");
    choose("OK");
    // The same check is asked for a second time. The loot has been shown by then, so nothing may
    // pop up again.
    notifications().post("MSG_Mine_CheckRobReward");
    run(0.5f);
    EXPECT_TRUE(!shows("Your loot") && !shows(kRob) && shows("Mining_StampRobbed.png") && shows("9/10"));
    // Of the three offers one is collected and one is now robbed, so a single countdown is left.
    EXPECT_EQ(all("Time left:").size(), 1u);
    shot("4-robbed");
    touch(kClose);
    EXPECT_TRUE(top() == Index::none && hasRedDot(kLog));
}

// An offer that has run out is replaced as soon as the game asks for it.
TEST_F(MineRobbingTest, AReconnectDuringTheFightLeavesTheLoot) {
    offer(server::kMadeCommanders, kSmallBank, kHour);
    open();
    choose(kOthers), choose(pictureOf(kSmallBank)), choose(kRob), touch(kFight);
    awaitScene(Index::battleScene), awaitFight();
    // With a start at 0 the mine has long run out, and the reconnect makes the game ask for its
    // offers while the fight for this one still goes on. The loot must not depend on the offer
    // being there at the end.
    player().mining.prey[0].mine.begunAt = 0;
    reconnect();
    awaitResult(), run(2);
    touch("OK"), awaitScene(Index::mainScene), run(0.5f);
    EXPECT_TRUE(shows("Your loot"));
}

TEST_F(MineRobbingTest, ALossBringsThePlayerBackToTheListWithNothing) {
    prepare(20, {});
    // Five rations with a fresh clock: the fight costs one and no new one falls due meanwhile,
    // hence 4/10 below.
    player().rations = {5, wallClock().seconds()};
    offer(1, kRoyalBank, kHour);
    open({2048, 1536});
    choose(kOthers), choose(pictureOf(kRoyalBank));
    shot("strong");
    touch(kClose);
    fightFor(kRoyalBank);
    // A lost fight leaves no stamp on the mine, but the ration stays spent.
    EXPECT_TRUE(top() == Index::miningOther && !shows(kRob) && !shows("Mining_StampRobbed.png") && shows("4/10"));
    shot("back");
    touch(kClose), choose(kLog);
    EXPECT_TRUE(shows("You lost nothing"));
    shot("log");
}

TEST_F(MineRobbingTest, LeavingTheFightCostsTheRationAndTheClocksGoOn) {
    offer(1, kRoyalBank, kHour);
    open();
    choose(kOthers), choose(pictureOf(kRoyalBank)), choose(kRob), touch(kFight);
    awaitScene(Index::battleScene), awaitFight();
    touch("Battle_Pause_N.png"), touch("Battle_Exit_N.png");
    awaitScene(Index::mainScene), run(0.5f);
    EXPECT_TRUE(top() == Index::miningOther && !shows(kRob) && shows("9/10"));
    EXPECT_TRUE(player().mining.log.empty());
    stayAway(600);
    // A ration takes 30 minutes and this one was spent at the start of the fight, so 10 minutes
    // and some seconds later 19 minutes and a bit remain. The mine runs 8 hours and was 1 hour
    // old: 8:00 less 1:10 and those seconds gives 06:49.
    EXPECT_TRUE(showsPart("(+1 in 19:") && showsPart("06:49:"));
}

TEST_F(MineRobbingTest, AFriendRobsTheMineThatSheIsLookingAt) {
    const std::string id = dig(1, kRoyalBank, 4 * kHour).id;
    open();
    EXPECT_TRUE(shows("42736") && !hasRedDot(kLog));
    choose(pictureOf(kRoyalBank));

    player("Bob").name = "Bob";
    server::makeVeteran(player("Bob"));
    Guest bob(*server, "Bob");
    bob.ask<CMD_MINING_STC_REFRESHOTHERMINEINFO>(CMD_MINING_CTS_REFRESHOTHERMINEINFO());
    CMD_MINING_CTS_ROBMINE attack;
    attack.set_mineid(id);
    ASSERT_EQ(bob.ask<CMD_MINING_STC_ROBMINE>(attack).code(), Success);
    CMD_BATTLE_CTS_BATTLEEND end;
    // The guid comes from the start message that the server has just pushed to Bob. The end of the
    // battle has to name that same fight.
    end.set_battleguid(bob.last<CMD_BATTLE_STC_STARTPVPBATTLE>().battleinfo().battleguid());
    end.set_result(end.AttackerWin);
    end.set_star(1);
    bob.ask<CMD_BATTLE_STC_BATTLEENDRESPONSE>(end);
    run(0.3f);

    EXPECT_EQ(top(), Index::miningDefence) << "it is the same mine still";
    touch(kClose);
    // Four hours had brought 42736; after the robbery 34189 remain, and the popup below must have
    // followed without being opened anew.
    EXPECT_TRUE(shows(std::to_string(42736 - 8547)) && hasRedDot(kLog));
    choose(kLog);
    EXPECT_TRUE(shows("Bob") && shows("Mining_Lose.png") && shows(text("Mining_Format_39")));
}

TEST_F(MineRobbingTest, TheWayToTheLoginLeavesNothingBehind) {
    dig(1, kSmallBank, kHour);
    offer(1, kRoyalBank, kHour);
    log("Rival", true, 30);
    player().rations = {5, wallClock().seconds()};
    // Each road is a list of taps that ends in a different popup, the last one in a battle. None
    // of them finishes a dig or takes a reward, so the state set up above serves all four rounds.
    const std::vector<std::string> roads[] = {
        {pictureOf(kSmallBank)},
        {"Mining_Slot_Empty.png", "Mine_Empty_1.png", pictureOf(kOreValley), "Mining_SetFormation_N.png"},
        {kLog, kChest},
        {kOthers, pictureOf(kRoyalBank), kRob, kFight},
    };
    for (const std::vector<std::string>& road : roads) {
        open();
        // Observers and countdowns end with their owners.
        std::vector<Weak<Object>> owners{&mining(), mining().getSlotById(1)->pMine.get(), scenes().getCurrentView()};
        // View and popup are noted after each step, since a later step may replace them. The
        // pointers are weak, so noting them doesn't keep them alive.
        for (const std::string& step : road) {
            choose(step);
            owners.insert(owners.end(), {scenes().getCurrentView(), scenes().getCurrentPopupLayer()});
        }
        if (road.back() == kFight) awaitScene(Index::battleScene), awaitFight();
        scenes().backToLoginScene();
        awaitScene(Index::login), run(2);
        // A weak pointer turns null when its object dies, so this counts the survivors, and the
        // expected number is none.
        EXPECT_EQ(std::count_if(owners.begin(), owners.end(), [](const auto& one) { return one.get(); }), 0) << road[0];
        EXPECT_FALSE(KovMiningManager::exists()) << road[0];
        for (const char* frame : {kOthers, "Mining_Slot_Empty.png", "Mine_Empty_1.png"})
            EXPECT_FALSE(frames().contains(frame)) << frame << " after " << road[0];
    }
}

TEST_F(MineRobbingTest, RationsRunOutAndReturn) {
    // The last ration was counted 1500 s ago and one takes 1800 s, so the countdown starts near
    // 5:00 and reaches 4:50 within the 12 s that the script allows.
    player().rations = {0, wallClock().seconds() - 1500};
    offer(server::kMadeCommanders, kRoyalBank, kHour);
    open();
    choose(kOthers), choose(pictureOf(kRoyalBank));
    playScript("until \"(+1 in 4:50)\" 12");
    shot("none");
    EXPECT_TRUE(isGrey(kRob));
    touch(kRob);
    EXPECT_TRUE(shows(text("Mining_Format_35")));
    EXPECT_EQ(scenes().getCurrentViewIndex(), Index::mining);

    int news = 0;
    notifications().observe(owner, "MSG_Mine_RationUpdated", [&](Object*) { ++news; });
    stayAway(300);
    // About 290 s were missing, so 300 s bring exactly one ration and one message. The next
    // countdown is then some 10 s old, which reads 29:4x.
    EXPECT_EQ(news, 1);
    EXPECT_EQ(all("1/10").size(), 2u) << "in both popups";
    EXPECT_TRUE(showsPart("(+1 in 29:4"));
    // Nine more rations need four and a half hours. After five the store is full, so the countdown
    // goes and the button gets its colour back.
    stayAway(5 * kHour);
    EXPECT_TRUE(shows("10/10") && !showsPart("(+1") && !isGrey(kRob));
    shot("full");
}

TEST_F(MineRobbingTest, ThePopupsFollowTheServerAndOutliveItsFailures) {
    player().mining.preyRefreshes = 8;
    open();
    // The first question for offers is refused, so the popup opens without them. A refresh must
    // still work from there.
    refuseNext(MINING_CTS_REFRESHOTHERMINEINFO, Fail);
    choose(kOthers), run(1);
    choose("Refresh"), choose("OK");
    ASSERT_EQ(player().mining.prey.size(), 3u);
    shot("renewed");

    player().mining.prey.clear();
    offer(server::kMadeCommanders, kRoyalBank, kHour);
    reconnect();
    choose(pictureOf(kRoyalBank));
    // The mine is now 4 hours old instead of 1, which makes the loot a fifth of 42736.
    player().mining.prey[0].mine.begunAt -= 3 * kHour;
    reconnect();
    EXPECT_TRUE(shows("8547")) << "the loot has grown";
    choose(kRob);
    // The first attack gets no answer and is given up with the reconnect. Then the mine is marked
    // as robbed, so the second attack meets a refusal, and the way back must show the stamp.
    withholdNext(MINING_CTS_ROBMINE);
    choose(kFight);
    reconnect();
    player().mining.prey[0].mine.isRobbed = true;
    choose(kFight);
    EXPECT_TRUE(shows(KovJsonManager::getGlobalErrcode(Mining_HasRobbed)));
    choose(kReturn);
    EXPECT_TRUE(top() == Index::miningOther && !shows(kRob) && shows("Mining_StampRobbed.png"));

    push(CMD_MINING_STC_OTHERSMINES());
    EXPECT_TRUE(shows(text("Mining_Format_25")));
    shot("nobody");
}

TEST_F(MineRobbingTest, LogRewardsAreTakenOneByOneAndAllAtOnce) {
    open();
    EXPECT_FALSE(hasRedDot(kLog));
    choose(kLog);
    shot("1-empty");
    EXPECT_TRUE(isGrey("Take all"));
    allowText("<b>%s&");
    log("Oldest", true, 1500 * 60);
    // Ten seconds short of a day still reads 23 h, so the age is cut down and not rounded.
    // Likewise 90 minutes read 1 h and 1500 minutes 1 d, while 30 s count as 1 min.
    log("Third", false, 23 * kHour + 3590, kAlloyValley, 3);
    log("<b>%s&", false, 90 * 60, kRoyalBank, 8547);
    log("Newest", true, 30);
    server::sendMineLog(session(), player());
    run(0.3f);
    EXPECT_TRUE(shows("1 min ago") && shows("1 h ago") && shows("23 h ago") && shows("8547"));
    // The y axis points upwards, so the newer entry stands higher.
    EXPECT_GT(boxOf("Newest").y, boxOf("<b>%s&").y);
    shot("2-log");

    playScript("drag 500 200 500 450 0.3 \n wait 1.5");
    EXPECT_TRUE(shows("1 d ago"));
    const float scrolledTo = boxOf("Oldest").y;
    const int dollars = player().purse[Coin];
    choose(kChest);
    ASSERT_EQ(top(), Index::miningLogReward);
    // Several chests are on the stage, so the server is asked which fight was paid before the text
    // for a win or a loss is compared.
    const auto taken = std::find_if(player().mining.log.begin(), player().mining.log.end(),
                                    [](const server::MineFight& fight) { return fight.isFetched; });
    EXPECT_TRUE(shows(text(taken->isWon ? "Mining_Format_46" : "Mining_Format_47")));
    shot("3-one");
    choose("OK");
    EXPECT_FLOAT_EQ(boxOf("Oldest").y, scrolledTo);
    shot("4-taken");
    EXPECT_FALSE(isGrey("Take all"));

    choose("Take all");
    EXPECT_TRUE(shows("Your reward"));
    // The purse was read before the first chest, so the sum covers both steps: two wins and two
    // losses, 2 * 600 + 2 * 200 = 1600.
    EXPECT_EQ(player().purse[Coin], dollars + 2 * 600 + 2 * 200);
    choose("OK"), touch("Take all");
    EXPECT_TRUE(shows(text("Mining_Format_44")) && !shows(kChest));
    // One request for the single chest and one for the rest. The last tap on the button found
    // nothing to take and sent none.
    EXPECT_EQ(sent(MINING_CTS_FETCHREWARDINLOGS), 2);
    touch(kClose);
    EXPECT_FALSE(hasRedDot(kLog));
}

TEST_F(MineRobbingTest, TheRewardOfALogThatHasGoneIsShownPlainly) {
    log("Rival", false, 30);
    open();
    choose(kLog);
    answerNext(MINING_CTS_FETCHREWARDINLOGS, [](server::Session& line) {
        CMD_MINING_STC_FETCHREWARDINLOGS reply;
        reply.set_code(Success);
        reply.set_id(1);
        *reply.add_rewards() = server::toShow({Coin, 200});
        // The empty log has to arrive before the reward. The reply then names an entry that the
        // game no longer knows, and the plain reward popup takes over from the log's own.
        line.push(CMD_MINING_STC_MININGLOGS());
        line.push(reply);
    });
    choose(kChest);
    EXPECT_EQ(top(), Index::reward);
}

}  // namespace
