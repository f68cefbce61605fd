// The task popup as a player uses it.
#include "server/economy/Tasks.h"

#include "Classes/campaign/KovBattleField.h"
#include "Classes/economy/tasks/GoTo.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/KovMainButton.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "server/Time.h"
#include "server/campaign/Chapters.h"
#include "server/player/Goods.h"
#include "server/player/Recharge.h"
#include "server/player/Units.h"
#include "task.pb.h"
#include "tests/battle/BattleTest.h"
#include "tests/support/Grey.h"
#include "tests/support/GuideMenus.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Index = KovLayerIndex;
using Where = KovTaskPlayType;

constexpr int kFirstFight = 129101001, kCorporal = 129103001, kLuckyHand = 129202001, kRollCall = 129217001,
              kMonthCard = 129210001, kUltimateCard = 129211001;
constexpr const char *kFetch = "Task_RewardButton_N.png", *kGo = "Task_GotoButton_N.png",
                     *kRenew = "Task_RechargeButton_N.png", *kBuy = "Task_BuyButton_N.png",
                     *kStamp = "Task_Status_Cleared.png", *kClose = "Public_V2_Btn_GuanBi_N.png",
                     *kReturn = "Public_Btn_FanHui_N.png", *kDaily = "Main_Daily_N.png";

class TasksTest : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        // Always moves forward, by 10 to 33 hours, to the hour of nine on the next day: at 14
        // o'clock it adds 19. The date has changed by then, so the server has to begin the
        // player's day anew.
        wallClock().advance((24 + 9 - wallClock().local().tm_hour) * 3600);  // well before lunch
        server::beginDay(player());
    }
    static KovTaskManager& tasks() { return *KovTaskManager::sharedInstance(); }
    static Index popup() { return scenes().getCurrentPopupLayerIndex(); }
    void openMain() { touch("Menu_Show_N.png"), touch("Menu_Task_N.png"), run(0.3f); }
    static void shot(const std::string& name) { playScript("wait 0.3 \n shot " + name + ".png"); }

    // What stands in the row of the task with this name.
    static std::optional<Rect> inRow(const std::string& name, const std::string& what) {
        // The title's parent is taken as the row. An item counts when climbing from its node meets
        // that same parent, so an equal button in another row is passed over. An absent title or
        // item gives nullopt.
        const auto title = find(name);
        for (const StageItem& item : readStage()) {
            if (!title || (item.text != what && item.picture != what)) continue;
            for (const Node* node = item.node.get(); node; node = node->parent()) {
                if (node == title->node->parent()) return item.box;
            }
        }
        return std::nullopt;
    }
    static bool isMarked(const std::string& picture) {  // by the tutorial
        const std::vector<StageItem> stage = readStage();
        // The tutorial's ring is told by the start of its picture's name, and it marks an item
        // when its box contains the item's middle. One hit among equal buttons is enough.
        return std::any_of(stage.begin(), stage.end(), [&](const StageItem& ring) {
            return ring.picture.rfind("Guide_Effect", 0) == 0 &&
                   std::any_of(stage.begin(), stage.end(), [&](const StageItem& item) {
                       const Point middle{item.box.x + item.box.width / 2, item.box.y + item.box.height / 2};
                       return item.picture == picture && ring.box.contains(middle);
                   });
        });
    }
    void touchInRow(const std::string& name, const std::string& what) {
        const auto box = inRow(name, what);
        // A failed ASSERT leaves only this helper; the test that called it runs on.
        ASSERT_TRUE(box) << name << " shows no " << what;
        const Point at = toScreen({box->x + box->width / 2, box->y + box->height / 2});
        tap(at.x, at.y);
        run(0.5f);
    }

    // The game believes that these are the only tasks left, and that they are under way.
    void leaveOnly(const std::set<int>& ids) {
        // The list is built from the client's own tasks, so the city must have been entered first.
        // It is only pushed to the client: the server's record in player().tasks is not touched
        // here.
        CMD_Task_STC_TaskLIST list;
        for (const auto* all : {&tasks().getvMainTask(), &tasks().getvDailyTask()}) {
            for (const KovTask* task : *all) {
                // The monthly card stays as it was, whatever ids holds.
                if (task->getnId() == kMonthCard) continue;
                TaskInfo& info = *list.add_tasks();
                info.set_id(static_cast<uint32_t>(task->getnId()));
                info.set_status(ids.count(task->getnId()) ? Proccessing : Fetched);
                info.set_maxprogress(1);
            }
        }
        push(list);
    }
};

class TasksOnAScreen : public TasksTest, public testing::WithParamInterface<int> {};

TEST_P(TasksOnAScreen, AMissionLeadsToItsBattleAndItsRewardRaisesTheLevel) {
    const Size screens[] = {{1136, 640}, {2048, 1536}};
    prepare(2, {kRifleman, kRocketeer});
    player().exp = 25;  // the battle leaves her a few points short
    player().wonFirstBattle = true;
    enterCity(screens[GetParam()]);
    openMain();
    shot("missions");
    touch("First fight");
    EXPECT_TRUE(shows(text("Task_Unfinished")));
    run(1.5f);

    touchInRow("First fight", kGo);
    EXPECT_TRUE(shows("Win \"Wet socks\".") && shows("(0/1)"));
    shot("map");
    touch("Image/Dungeons/BattleField/BFBuilding_Landing.png");
    touch("i18n/Image/PublicUI/Public_V2_Fight_N.png");
    awaitScene(Index::battleScene), awaitFight(), awaitResult(), run(2);
    touch("OK"), awaitScene(Index::mainScene), run(0.5f);
    EXPECT_TRUE(shows("(1/1)"));
    touch(kReturn), run(0.3f);

    ASSERT_EQ(popup(), Index::task);
    EXPECT_TRUE(inRow("First fight", kStamp) && !inRow("First fight", kGo));
    shot("finished");
    // Read after the battle, so that only the task's own 500 are counted below.
    const int dollars = player().purse[Coin];
    touchInRow("First fight", kFetch), run(2);
    EXPECT_EQ(player().level, 3);
    // The reward and the level news may come in any order, so they are gathered in a set. At most
    // five popups are closed, which makes one that will not go fail the test instead of hanging
    // it.
    std::set<Index> seen;
    for (int most = 5; most > 0 && popup() != Index::task; --most) {
        seen.insert(popup());
        if (popup() != Index::reward) {
            closeLevelNews();
            continue;
        }
        EXPECT_TRUE(shows("Done: First fight") && shows("X 500"));
        shot("reward");
        touch("OK"), run(0.5f);
    }
    EXPECT_TRUE(seen.count(Index::reward) && seen.count(Index::cmdLevelUp));
    EXPECT_EQ(player().purse[Coin], dollars + 500);
    EXPECT_TRUE(shows("Flatten the castle") && !shows("First fight"));
    touch(kClose);
    EXPECT_FALSE(scenes().getCurrentPopupLayer());
}
INSTANTIATE_TEST_SUITE_P(Both, TasksOnAScreen, testing::Values(0, 1));

TEST_F(TasksTest, EachGoToLeadsToItsScreenAndBack) {
    enterCity();
    // A task, the screen its button leads to, and words to wait for there, or nullptr where the
    // screen alone is proof. The order matters: the first ten are daily tasks, and the missions
    // follow from 129101006 on.
    const std::tuple<int, Index, const char*> kWays[] = {
        {kLuckyHand, Index::takeCard, nullptr},
        {129205001, Index::dollarFactory, nullptr},
        {129203001, Index::arena, nullptr},
        {129213001, Index::dungeon, "No-fly zone"},
        {129204001, Index::dungeon, "Steel mine"},
        {129201001, Index::battleField, "Iron City"},
        {129212001, Index::battleField, "Storm Hills"},
        {129209001, Index::pvpTower, nullptr},
        {129218001, Index::dungeon, "Library"},
        {129219001, Index::dungeon, "Steel mine"},
        {129101006, Index::battleField, "Beach of Boots"},
        {129106001, Index::cmdScienceSkill, nullptr},
        {129107001, Index::commander, nullptr},
        {129104001, Index::battleField, "Beach by Night"},
        {129108001, Index::commander, nullptr},
    };
    touch(kDaily);
    for (const auto& [id, view, words] : kWays) {
        SCOPED_TRACE(id);
        // From here on the tasks stand in the other list, so the popup is closed and opened again
        // by its other entrance.
        if (id == 129101006) touch(kClose), openMain();
        leaveOnly({id});
        touch(kGo), run(0.3f);
        ASSERT_EQ(views(), (std::vector{Index::mainView, view}));
        if (words) playScript(std::string("until \"") + words + "\"");
        touch(kReturn), run(0.3f);
        ASSERT_EQ(popup(), Index::task);
    }
}

TEST_F(TasksTest, AGoToMayLeadToTheScreenThatLiesBelowThePopup) {
    enterCity();
    for (const auto& [id, entrance] :
         {std::pair{129107001, KovMainButtonId::commander}, {129106001, KovMainButtonId::scienceSkills}}) {
        leaveOnly({id});
        openHubFeature(entrance), run(0.3f);
        // Kept for comparison: going to the screen that is already open, reconnecting there and
        // leaving the popup must bring back exactly this.
        const std::string before = describeStage(readStage());
        openMain();
        touch(kGo), run(0.3f);
        reconnect();
        touch(kReturn), run(0.3f);
        touch(kClose), run(0.3f);
        EXPECT_EQ(describeStage(readStage()), before) << id;
        touch(kReturn), run(0.3f);
        ASSERT_EQ(views(), std::vector{Index::mainView});
    }
}

TEST_F(TasksTest, AGoToThatCanNotBeFollowedSaysWhy) {
    enterAt(2);
    // One task has no battlefield at all, the other has one that the player has not reached yet.
    KovTask lost, early;
    early.setpBF(tasks().getTaskById(129101010)->getpBF());
    const auto refuses = [&](Where where, const KovTask* task, const std::string& words) {
        goTo(where, task);
        run(0.2f);
        EXPECT_TRUE(shows(words)) << static_cast<int>(where);
        EXPECT_EQ(views().size(), 1u);
        run(1.5f);
    };
    // Each number is the level that the message has to name, and all of them lie above the 2 that
    // the player starts with.
    for (const auto& [where, level] : {std::pair{Where::draw, 3},
                                       {Where::arena, 8},
                                       {Where::trainingDungeon, 14},
                                       {Where::supplyDungeon, 10},
                                       {Where::tower, 16},
                                       {Where::normalField, 7}})
        refuses(where, &early, text("MainScene_LevelLimit", level));
    refuses(Where::eliteChapter, nullptr, text("Activity_Format_30"));
    refuses(Where::eliteField, &lost, text("Activity_Format_30"));
    refuses(Where::normalField, &lost, text("Task_Format_1"));
    // At level 7 the level limit no longer holds normalField back, so the same task is now refused
    // for its battlefield and the message changes.
    levelUp(7);
    refuses(Where::normalField, &early, text("Task_Format_1"));

    openMain(), leaveOnly({129101010}), run(0.1f);
    EXPECT_TRUE(isGrey(kGo));
    // The open popup has to follow the pushed chapters by itself: it is not reopened between the
    // two checks.
    server::advanceTo(player(), early.getpBF()->getnId());
    push(server::chapters(player())), run(0.1f);
    EXPECT_FALSE(isGrey(kGo));
}

TEST_F(TasksTest, TheDailyListIsSortedScrollsFromAButtonAndFollowsTheClock) {
    // Card and roll call count as fetched today, so nothing is left to collect and the entrance
    // starts without its red dot. The draw then completes a task and brings the dot.
    player().monthCardFetched = server::today();
    player().tasks[kRollCall].round = server::today();
    player().tasks[kRollCall].isFetched = true;
    enterCity();
    EXPECT_FALSE(hasRedDot(kDaily));
    server::countDeed(session(), player(), server::Deed::draw);
    run(1.2f);
    EXPECT_TRUE(hasRedDot(kDaily));
    touch(kDaily);
    shot("daily");
    EXPECT_FALSE(shows("Roll call"));
    // A greater y stands higher on the screen, so the list reads Lucky hand, which can be fetched,
    // then Reading hour, then Window shopping.
    EXPECT_GT(boxOf("Lucky hand").y, boxOf("Reading hour").y);
    EXPECT_GT(boxOf("Reading hour").y, boxOf("Window shopping").y);
    EXPECT_LT(inRow("Lucky hand", "x20")->x, inRow("Lucky hand", "x800")->x);
    EXPECT_TRUE(inRow("Reading hour", "0/3") && !inRow("Reading hour", kGo));
    EXPECT_TRUE(inRow("Lunch", text("Task_Warning_1")));
    EXPECT_EQ(guideMenuOf(kFetch), 1340086);
    EXPECT_EQ(guideMenuOf(kClose), 1340051);

    playScript("drag 830 470 830 630 0.3 \n wait 1");  // begins on the fetch button
    EXPECT_FALSE(shows("Lucky hand"));
    for (const char* name : {"daily_2", "daily_3", "daily_4"})
        playScript("drag 830 120 830 500 1 \n wait 1"), shot(name);
    EXPECT_EQ(popup(), Index::task);
    EXPECT_TRUE(shows("Maintenance") && !shows(kFetch) && !shows(kStamp));

    // The popup stays open while the day goes by. Three hours lead from nine to noon, where lunch
    // can be fetched and moves above Lucky hand; twelve more cross midnight, and the monthly card
    // can be fetched again.
    wallClock().advance(3 * 3600), run(0.3f);
    EXPECT_GT(inRow("Lunch", kFetch)->y, inRow("Lucky hand", kFetch)->y);
    wallClock().advance(12 * 3600), run(0.3f);
    EXPECT_TRUE(inRow("Monthly card", kFetch) && !shows(kStamp));
}

TEST_F(TasksTest, TheCardsShowWhatIsLeftOfThem) {
    // A fetched day no longer counts: an end 45 days ahead reads 44 once today's gold is taken.
    player().monthCardEnd = server::today() + 45;
    enterCity();
    leaveOnly({kUltimateCard});
    touch(kDaily);
    EXPECT_TRUE(inRow("Monthly card", kFetch) && !shows(kStamp));
    const int gold = player().purse[Gold];
    touch(kFetch), run(0.3f);
    EXPECT_EQ(player().purse[Gold], gold + tasks().getpMonthCardTask()->getvRewards().at(0).getnCount());
    EXPECT_TRUE(shows("Days left: 44") && !shows(kRenew) && !shows(kFetch));

    const auto leave = [&](int days, bool isFetched) {
        // The day already fetched is added to the end, because the screen does not count it:
        // leave(3, true) ends the card at today + 4 and reads 3.
        player().monthCardEnd = server::today() + days + isFetched;
        player().monthCardFetched = isFetched ? server::today() : 0;
        server::sendRecharge(session(), player());
        run(0.2f);
    };
    leave(3, true);
    EXPECT_TRUE(inRow("Monthly card", "Days left: 3") && inRow("Monthly card", kRenew));
    shot("cards");
    leave(0, true);
    EXPECT_TRUE(inRow("Monthly card", "Days left: 0") && inRow("Monthly card", kRenew));
    // The end was today + 1, so a day later nothing is left and the buy button replaces the
    // renewal.
    wallClock().advance(24 * 3600), run(0.5f);
    leaveOnly({kUltimateCard});
    for (const char* card : {"Monthly card", "Ultimate card"})
        EXPECT_TRUE(inRow(card, text("Task_Warning_3")) && inRow(card, kBuy) && !inRow(card, kRenew)) << card;
    touch(kBuy);
    EXPECT_TRUE(shows(kNotOpen));
}

TEST_F(TasksTest, AFetchThatFailsChangesNothingAndAReconnectDoublesNothing) {
    enterCity();
    openMain();
    shot("veteran");
    refuseNext(Task_CTS_Fetch, Task_FetchFail);
    touchInRow("First fight", kFetch);
    EXPECT_TRUE(shows("This task isn't done yet."));
    if (shows("OK")) touch("OK");
    run(2);

    // No answer comes, so the game must stay locked: the tap on another task fails because a
    // KovWaitNetLayer lies over it.
    withholdNext(Task_CTS_Fetch);
    touchInRow("First fight", kFetch);
    EXPECT_NE(failureOf("tap \"Corporal\"").find("under a KovWaitNetLayer"), std::string::npos);
    player().tasks[kCorporal].isFetched = true;  // as if the answer to a fetch had been lost
    reconnect();
    EXPECT_EQ(popup(), Index::task);
    EXPECT_TRUE(shows("Sergeant") && !shows("Corporal"));

    cutNext(Task_CTS_Fetch);
    touchInRow("First fight", kFetch);
    // Waits until the new connection has been told its tasks. The emptiness check has to come
    // first, because session() needs a session to give.
    until([&] { return !server->sessions.empty() && !session().toldTasks.empty(); }, 20);
    run(2);
    // The task list has arrived again by now; were its rewards added to the old ones, there would
    // be more than 2.
    EXPECT_EQ(tasks().getTaskById(kFirstFight)->getvRewards().size(), 2u);
    touchInRow("First fight", kFetch);
    EXPECT_TRUE(shows("Done: First fight"));
    touch("OK"), run(0.3f);

    leaveOnly({});
    EXPECT_TRUE(shows(text("Task_AllDone")));
    shot("all_done");
}

TEST_F(TasksTest, ARewardThatRaisesBothLevelsBringsAllItsPopupsAndTheTrader) {
    prepare(10);
    // One point below the next level, so the single CharacterExp given later is enough.
    player().exp = server::expOfLevel("Cmad_LevelUpConfig", 10) - 1;
    enterCity();
    openMain();
    answerNext(Task_CTS_Fetch, [this](server::Session& line) {  // no task of our table brings VIP experience
        // The goods are given before the reply is pushed, yet the popup of the reward must still
        // come first, as the expected order below says.
        server::give(line, player(), {{CharacterExp, 1}, {VIPExp, 60}});
        CMD_Task_STC_Fetch reply;
        reply.set_result(Success);
        reply.set_taskid(kCorporal);
        line.push(reply);
    });
    touchInRow("Corporal", kFetch), run(2);
    std::vector<Index> seen;
    // Six popups at most, so that one that keeps coming back ends the loop and fails the
    // comparison.
    while (popup() != Index::task && seen.size() < 6) {
        seen.push_back(popup());
        shot("popup_" + std::to_string(seen.size()));
        if (popup() == Index::openHint)
            tap(60, 60);
        else
            touch(popup() == Index::reward ? "OK" : kClose);
        run(1);
    }
    EXPECT_EQ(seen, (std::vector{Index::reward, Index::cmdLevelUp, Index::vipLevelup, Index::openHint}));
    touch(kClose);
    EXPECT_FALSE(scenes().getCurrentPopupLayer());
}

TEST_F(TasksTest, AnotherAccountHasItsOwnTasks) {
    enterCity();
    openMain();
    EXPECT_TRUE(shows("Stargazer"));
    scenes().backToLoginScene();
    run(2);
    prepare(2);
    touch("Login_GO_N.png");
    awaitScene(Index::mainScene);
    openMain();
    EXPECT_TRUE(inRow("First fight", kGo));
    // The task manager is one shared instance, so the first account's tasks would still show here
    // if the second login did not replace them.
    EXPECT_FALSE(shows("Stargazer") || shows(kFetch));
}

TEST_F(TasksTest, RewardsOfAnUpdateAreAddedAndUnknownThingsDoNoHarm) {
    enterCity();
    openMain();
    CMD_Task_STC_TaskLIST list;
    // Id 7 is no task the game knows, and the Item reward names no item; both must be survived.
    for (const uint32_t id : {7, kFirstFight}) {
        TaskInfo& info = *list.add_tasks();
        info.set_id(id);
        info.set_status(Finished);
        for (const RewardType type : {Item, LeagueCoin}) {
            Reward& reward = *info.add_rewards();
            reward.set_type(type);
            reward.set_amount(123456);
        }
    }
    push(list);
    EXPECT_EQ(tasks().getTaskById(kFirstFight)->getvRewards().size(), 4u);
    shot("many_rewards");
    // The update before raised the rewards from 2 to 4. A list that is no update starts afresh, so
    // the count falls back to 2 instead of rising to 6.
    list.set_isupdate(false);
    push(list);
    EXPECT_EQ(tasks().getTaskById(kFirstFight)->getvRewards().size(), 2u);
}

TEST_F(TasksTest, TheTutorialPointsAtTheFirstMissionsButton) {
    constexpr int kForcedStep = 133013003;
    enterCity();
    // The guide's init() has to find this menu table, so the file and its search path must be in
    // place first. It ties one step to each of two menus.
    writeFile(folder() + "i18n/Data/JsonData/Guide_MenuConfig.json",
              R"({"data": [{"MenuId": "1340013", "GuideIdList": "133013003"},
                           {"MenuId": "1340051", "GuideIdList": "133013005"}]})");
    files().addSearchPath(folder());
    KovGuideManager& guide = *KovGuideManager::sharedInstance();
    guide.init();
    guide.AddActiveStepId(kForcedStep);
    openMain(), run(1);
    EXPECT_TRUE(shows("Collect it!"));
    playScript("shot tutorial.png");
    touchInRow("First fight", kFetch);
    EXPECT_FALSE(guide.CheckStepIdActive(kForcedStep));
    EXPECT_TRUE(shows("Done: First fight"));

    guide.AddActiveStepId(133013005);  // the way out, which leads past the rewards that are left
    playScript("tap \"OK\" \n wait 1");
    // The step belongs to menu 1340051, which is the close button's in the daily test, and yet the
    // ring must lie on a fetch button while a reward is left.
    EXPECT_TRUE(isMarked(kFetch));
    EXPECT_FALSE(isMarked(kClose));
}

}  // namespace
