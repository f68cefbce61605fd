// The panels in the events' pages: what they show of the tasks, and what they fetch.
#include <algorithm>

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/events/panels/Milestones.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/framework/text/Text.h"
#include "activity.pb.h"
#include "engine/base/Clock.h"
#include "server/Time.h"
#include "server/economy/Calendar.h"
#include "server/economy/Payment.h"
#include "server/economy/Tasks.h"
#include "task.pb.h"
#include "tests/support/CityTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;
using server::Deed;

namespace {

// The ids of Activity_Config.
enum Event {
    // The values run on from 2 to 13 without a gap, so an entry put in the middle would shift the
    // ids of all that follow.
    kSevenDays = 2,
    kFirstRecharge,
    kBootCamp,
    kRollCall,
    kLuckyWeek,
    kDailySpender,
    kBigSpender,
    kDailyGift,
    kDailyTopUp,
    kPickAPack,
    kWarChest,
    kSteadySupply,
};
// Goods for recharge(), which passes them on to the server's payment.
constexpr int kHandfulOfGold = 3, kPocketOfGold = 4;
constexpr int kHour = 3600, kDay = 24 * kHour;
// The first leaves a view, the second closes a popup that has no "OK".
constexpr const char *kReturn = "Public_Btn_FanHui_N.png", *kClose = "Public_V2_Btn_GuanBi_N.png";

class EventPanelsTest : public CityTest {
protected:
    // Today becomes the first day of the player's calendar. A test that needs a later day sets
    // firstDay again before it enters the city.
    void SetUp() override {
        CityTest::SetUp();
        player().events = {};
        player().events.firstDay = server::today();
        player().tasks.clear();
    }

    // Can be called from the city or from another event: an open view is left first, so that the
    // page is built anew. No tab is asked for, so the page picks its own.
    void open(Event event) {
        if (views().size() > 1) touch(kReturn), run(0.5f);
        features().activity(event, {});
        run(0.5f);
    }
    void shot(const std::string& name) {
        playScript(formatText("shot %s_%g.png", {name, director().frameSize().width}));
    }

    // All that read so on the page, left of the list of events: from the top down, then from the left.
    static std::vector<Rect> onPage(const std::string& what) {
        // The page takes the left 700 by 560 units. Of each item, box is the whole of it and
        // onView the part in sight, so what has been scrolled away doesn't count as shown. The
        // result has the visible parts.
        std::vector<Rect> boxes;
        for (const StageItem& item : readStage()) {
            const bool isSeen = item.onView.width > 0 && item.onView.height > 0;
            if ((item.text == what || item.picture == what) && isSeen && item.box.x < 700 && item.box.y < 560)
                boxes.push_back(item.onView);
        }
        // y grows upwards, hence the minus. Boxes at (100, 400), (20, 400) and (50, 300) come out
        // as x = 20, 100, 50, so front() is the topmost one, and the leftmost in its row.
        std::sort(boxes.begin(), boxes.end(),
                  [](const Rect& a, const Rect& b) { return std::pair(-a.y, a.x) < std::pair(-b.y, b.x); });
        return boxes;
    }
    static bool reads(const std::string& what) { return !onPage(what).empty(); }
    // Taps the middle of the first match, so with several "Get it" on a page it is the top one.
    // The assertion leaves only this helper; the test that called it goes on.
    void tap(const std::string& what) {
        ASSERT_TRUE(reads(what)) << what;
        const Rect box = onPage(what).front();
        playScript(formatText("tap %g %g\n wait 0.4", {box.x + box.width / 2, box.y + box.height / 2}));
    }
    // Fetches the topmost waiting reward and closes its popup, without which the next tap would
    // meet the popup instead of the page.
    void claim() {
        tap("Get it");
        ASSERT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::reward);
        touch("OK");
        run(0.3f);
    }

    // The deed is counted on the server. The short run lets the news of it reach the game before
    // the test looks at the page.
    void deed(Deed what, int amount) {
        server::countDeed(session(), player(), what, amount);
        run(0.2f);
    }
    void recharge(int good) {
        ASSERT_EQ(server::creditPayment(session(), player(), good), Success);
        run(1);
        // A purchase brings one or two popups, depending on whether it raises the VIP level. The
        // loop ends early when none is left, and a third one fails the assertion below.
        for (int popups = 2; popups > 0 && scenes().getCurrentPopupLayer(); --popups) {  // the thanks, a new VIP level
            touch(shows("OK") ? "OK" : kClose);
            run(0.5f);
        }
        ASSERT_FALSE(scenes().getCurrentPopupLayer());
    }
    // The clock jumps at once. The run of more than a second afterwards gives whatever ticks once
    // a second the chance to notice.
    void pass(int64_t seconds) {
        wallClock().advance(static_cast<double>(seconds));
        run(1.2f);
    }
    // Counts from the coming midnight: -10 stops ten seconds before it, and 9 * kDay - 10 ten
    // seconds before the end of the ninth day after it. pass() then uses up 1.2 of those seconds.
    void passUntilMidnight(int seconds) {
        pass(server::secondsAt(server::today() + 1) + seconds - wallClock().seconds());
    }
    // Counts what the game sent, whether or not an answer came, so refused and lost fetches are
    // included. The first recharge has a message of its own.
    long fetchesAsked() const {
        return std::count_if(requests.begin(), requests.end(), [](const Frame& frame) {
            return frame.code == Task_CTS_Fetch || frame.code == ACTIVITY_CTS_FIRSTRECHARGEFETCH;
        });
    }
};

// One finished task for each kind of panel. The first recharge has another course and its own test
// below.
TEST_F(EventPanelsTest, EachKindGivesItsReward) {
    const struct {
        Event event;
        const char* name;
        int task;
    } kinds[] = {
        {kSevenDays, "seven_days", 129400001},       {kBootCamp, "boot_camp", 129501005},
        {kRollCall, "roll_call", 129601001},         {kLuckyWeek, "lucky_week", 129602001},
        {kDailySpender, "day_spent", 129603001},     {kBigSpender, "week_spent", 129604001},
        {kDailyGift, "day_gift", 129605001},         {kDailyTopUp, "day_recharged", 129606001},
        {kPickAPack, "day_pack", 129607001},         {kWarChest, "week_recharged", 129608001},
        {kSteadySupply, "recharge_days", 129609001},
    };
    enterCity();
    // One purchase, 600 gold spent and four cards drawn are enough to leave at least one reward
    // waiting in every event of the table.
    recharge(kPocketOfGold);
    deed(Deed::goldSpent, 600);
    deed(Deed::draw, 4);
    for (const auto& [event, name, task] : kinds) {
        SCOPED_TRACE(name);
        open(event);
        shot(name);
        // Counted before the claim, to see afterwards that just one button has gone. Boot camp is
        // exempt from that comparison.
        const size_t waiting = onPage("Get it").size();
        claim();
        EXPECT_TRUE(player().tasks[task].isFetched);
        EXPECT_TRUE(event == kBootCamp || onPage("Get it").size() == waiting - 1);
        if (event == kSevenDays || event == kDailyGift || event == kDailySpender) shot(name + std::string("_claimed"));
    }
    // One request for each kind: no claim was sent twice, and none went out merely by opening a
    // page.
    EXPECT_EQ(fetchesAsked(), std::size(kinds));
}

// The same button has three answers: a question before any purchase, the reward after it, and a
// notice once it has been fetched. Only the second may send a request, hence the single fetch at
// the end.
TEST_F(EventPanelsTest, TheFirstRechargeIsAskedForThenFetchedThenGone) {
    constexpr const char* kButton = "Activity_Claim_N.png";
    enterCity({2048, 1536});
    open(kFirstRecharge);
    shot("first_recharge");
    tap(kButton);
    EXPECT_TRUE(shows(text("Activity_Format_24")));
    // The question is declined here; the purchase is then made directly on the server.
    touch("Cancel");
    recharge(kHandfulOfGold);
    tap(kButton);
    playScript("until \"OK\" 10\n wait 1\n tap \"OK\"\n until \"" + text("Activity_Format_28") +
               "\"");  // its soldier first
    playScript("wait 0.5\n tap \"OK\"\n wait 0.5");
    shot("first_recharge_claimed");
    tap("Task_RewardFetched.png");
    EXPECT_TRUE(shows(text("Activity_Format_25")));
    EXPECT_EQ(fetchesAsked(), 1);
}

// Covers the row of tabs: which tab is chosen, how far the row is scrolled, and whether both
// survive new data from the server.
TEST_F(EventPanelsTest, TabsCountAndKeepTheirPlace) {
    enterCity({2400, 1080});
    deed(Deed::draw, 4);
    open(kLuckyWeek);
    EXPECT_TRUE(reads("4"));
    // Pulls the row 400 units to the left, since the tab for 80 draws lies beyond its right edge
    // at first.
    playScript("drag 600 200 200 200 0.3\n wait 1");
    tap("Draw 80");
    EXPECT_TRUE(reads("(4/80)"));
    // Kept for two comparisons: after a reconnect the row must stand exactly here, and a page
    // opened on its last tab must scroll to the same place by itself.
    const float scrolledTo = boxOf("Draw 80").x;
    reconnect();
    EXPECT_TRUE(reads("(4/80)"));
    EXPECT_FLOAT_EQ(boxOf("Draw 80").x, scrolledTo);
    // The server tells all tasks again after a reconnect; a second tab of that name would mean
    // that they had been added instead of updated.
    EXPECT_EQ(onPage("Draw 80").size(), 1u);

    // 4 + 76 = 80 reaches the last goal, so the line with the count gives way to the closing
    // words.
    deed(Deed::draw, 76);
    EXPECT_TRUE(reads("All goals reached!"));
    EXPECT_FALSE(reads("Cards drawn:"));
    shot("all_drawn");

    // With nothing left to fetch it opens on the last tab, which lies beyond the row's edge.
    for (int task = 129602001; task <= 129602008; ++task) player().tasks[task].isFetched = true;
    deed(Deed::level, 0);
    open(kLuckyWeek);
    EXPECT_TRUE(reads("Claimed"));
    EXPECT_NEAR(boxOf("Draw 80").x, scrolledTo, 1);

    // One purchase on each of two days finishes the goals for day 1 and day 2, but not the third:
    // hence "(2/3)" below.
    recharge(kHandfulOfGold);
    pass(kDay);
    recharge(kHandfulOfGold);
    open(kSteadySupply);
    claim();
    tap("Day 2");
    claim();
    open(kSteadySupply);
    EXPECT_LT(boxOf("Day 1").x, 120);  // a short row stands on the left
    EXPECT_TRUE(reads("(2/3)"));
    EXPECT_TRUE(reads("2"));
}

// The order from the top is waiting, unfinished, fetched. As y grows upwards, the greater height
// is the higher row.
TEST_F(EventPanelsTest, AListHasWhatWaitsOnTopAndWhatWasFetchedLast) {
    const auto heightOf = [](const char* description) { return boxOf(description).y; };
    enterCity();
    recharge(5);
    open(kPickAPack);
    EXPECT_GT(heightOf("Buy a bag of gold today."), heightOf("Buy a pocket of gold today."));

    // A refused fetch must open no reward and leave the button usable. The pause lets the refusal
    // pass before the same reward is claimed again.
    refuseNext(Task_CTS_Fetch, Task_FetchFail);
    tap("Get it");
    EXPECT_FALSE(scenes().getCurrentPopupLayer());
    run(1.5f);
    claim();
    // The bag, now fetched, has sunk from the top to below the chest, while the two unfinished
    // ones keep their order.
    EXPECT_GT(heightOf("Buy a pocket of gold today."), heightOf("Buy a chest of gold today."));
    EXPECT_GT(heightOf("Buy a chest of gold today."), heightOf("Buy a bag of gold today."));

    open(kRollCall);
    EXPECT_TRUE(reads("1/3"));
    // The page stays open over the change of day, so the count has to rise without its being built
    // anew.
    pass(kDay);
    EXPECT_TRUE(reads("2/3"));
}

// Three requests go out for one reward: the first is never answered, the second is cut off, the
// third succeeds. The purse must grow by a single payment.
TEST_F(EventPanelsTest, ARewardComesOnceWhateverBecomesOfTheLine) {
    constexpr int kFirstGoal = 129603001;
    enterCity();
    deed(Deed::goldSpent, 100);
    open(kDailySpender);
    const int64_t dollars = player().purse[Coin];

    withholdNext(Task_CTS_Fetch);
    tap("Get it");
    // While the answer is awaited a layer covers the page and takes the touches, so a second tap
    // can't send a second request.
    EXPECT_NE(failureOf("tap \"Get it\"").find("under a KovWaitNetLayer"), std::string::npos);
    reconnect();
    cutNext(Task_CTS_Fetch);
    tap("Get it");
    run(5);
    // Neither attempt has left a trace: no popup in the game, no fetched task on the server. Both
    // requests had been sent, though, so the count is 2.
    EXPECT_FALSE(scenes().getCurrentPopupLayer() || player().tasks[kFirstGoal].isFetched);
    EXPECT_EQ(fetchesAsked(), 2);

    playScript("background");
    wallClock().advance(kHour);
    playScript("foreground \n wait 2");
    // The countdown runs to midnight. It can only stand just below twelve hours if the hour spent
    // in the background was added to the game's clock.
    playScript("until \"11:59:\" 1");
    claim();
    EXPECT_FALSE(reads("Get it"));
    EXPECT_EQ(player().purse[Coin], dollars + 5000);
}

TEST_F(EventPanelsTest, AnotherAccountHasItsOwnCalendarAndReviewersHaveNone) {
    enterCity();
    deed(Deed::goldSpent, 100);
    open(kDailySpender);
    // A weak reference, so that it doesn't keep the view alive itself. It must be empty after the
    // return to the login, or the old account's page would live on.
    const Weak<Node> view = scenes().getCurrentView();
    scenes().backToLoginScene();
    run(2);
    EXPECT_FALSE(view);
    prepare(2);
    // Twenty days on, the events for new players are over and are missing from the list
    // altogether.
    player().events.firstDay = server::today() - 20;
    touch("Login_GO_N.png");
    awaitScene(KovLayerIndex::mainScene);
    touch("Main_Activity_N.png");
    EXPECT_FALSE(shows("Seven days") || shows("Boot camp"));
    open(kDailySpender);
    // The 100 gold that the first account spent must not count for this one.
    EXPECT_TRUE(reads("0/100") && !reads("Get it"));

    scenes().backToLoginScene();
    run(2);
    prepare(20);
    // Has to be set before the login, for it decides which entrances the city shows when it is
    // built.
    scenes().setbIsAppstoreAudit(true);
    touch("Login_GO_N.png");
    awaitScene(KovLayerIndex::mainScene);
    for (const char* entrance : {"Main_Activity_N.png", "Main_FirstGift_N.png", "Main_ContinuousBg.png"})
        EXPECT_FALSE(shows(entrance)) << entrance;
}

// An unclaimed reward lapses at midnight: the open page starts its countdown again near 24 hours
// and the progress falls back to 0.
TEST_F(EventPanelsTest, ADayEndsWhileItIsShown) {
    enterCity();
    deed(Deed::goldSpent, 100);
    open(kDailySpender);
    passUntilMidnight(-10);
    EXPECT_TRUE(reads("Get it"));
    playScript("until \"00:00:01\" 12\n until \"23:59:5\" 4");
    EXPECT_TRUE(reads("0/100"));

    // The new day's list fetches for that day.
    deed(Deed::goldSpent, 100);
    claim();
    EXPECT_TRUE(player().tasks[129603001].isFetched);
}

TEST_F(EventPanelsTest, AfterTheLastDayNothingIsFetched) {
    enterCity();
    recharge(kHandfulOfGold);
    open(kDailyGift);
    CMD_ACTIVITY_STC_UPDATEINFO later;  // the game knows of no day after tomorrow
    later.set_isupdate(true);
    // Three seconds before the end of tomorrow. Only the game's clock is moved by this; the list
    // has no events, and those already known remain.
    later.set_currenttime(server::secondsAt(server::today() + 2) - 3);
    push(later);
    playScript("until \"00:00:01\" 3\n wait 3");
    // The countdown stops at zero instead of running below it. The button is still there, but it
    // answers with a notice and sends nothing.
    EXPECT_TRUE(reads("00:00:00"));
    tap("Get it");
    EXPECT_TRUE(shows(text("Activity_Format_26")));
    EXPECT_EQ(fetchesAsked(), 0);
}

TEST_F(EventPanelsTest, AnEndedEventShowsItsTasksButFetchesNone) {
    enterCity();
    open(kBootCamp);
    passUntilMidnight(9 * kDay - 10);
    // A copy, as the milestones are read again after the end. Its current is only a pointer to the
    // game's task, which changes in place, so the progress is saved as a number of its own.
    const Milestones onTheLastDay = *readMilestones();
    const int finishedTasks = onTheLastDay.current->getnProgress();
    // Less than ten seconds were left, so this goes past midnight and the event ends while its
    // page is open.
    pass(10);
    EXPECT_TRUE(reads("Ended") && !reads("Public_Func_HongDian.png"));
    EXPECT_EQ(onPage("Get it").size(), 2u) << "the stars are still collected";
    EXPECT_EQ(readMilestones()->earned, onTheLastDay.earned);
    EXPECT_EQ(readMilestones()->current->getnProgress(), finishedTasks);
    shot("ended");
    // Grey but not dead: the tap still has to be answered with the reason.
    EXPECT_TRUE(isGrey("Get it"));
    tap("Get it");
    EXPECT_TRUE(shows(text("Activity_Format_26")));

    pass(4 * kDay);
    open(kSevenDays);
    tap("Get it");
    EXPECT_TRUE(shows(text("Activity_Format_26")));
    EXPECT_EQ(fetchesAsked(), 0);
}

TEST_F(EventPanelsTest, ClosedPagesTellWhenTheyOpen) {
    enterCity({2048, 1536});
    open(kBootCamp);
    CMD_ACTIVITY_STC_NEWSERVERINFO info;
    NewServerPageInfo& page = *info.add_pages();
    page.set_pageid(2);
    page.set_status(0);
    page.set_title("Recruits");
    info.set_totalreward(50);
    // Seconds from now to midnight, not a point in time; the loop adds each wait to the clock.
    const int midnight = server::secondsAt(server::today() + 1) - static_cast<int>(wallClock().seconds());
    // Less than an hour has a text without a number. 2 h 10 min give 2 hours, rounded down. From
    // the next day on days are told, rounded up: shortly after midnight is 1, and 30 hours, a day
    // and a quarter, are 2.
    const std::pair<int, std::string> cases[] = {{kHour / 2, text("Activity_Format_18")},
                                                 {2 * kHour + 600, text("Activity_Format_15", 2)},
                                                 {midnight + 60, text("Activity_Format_14", 1)},
                                                 {30 * kHour, text("Activity_Format_14", 2)}};
    for (const auto& [wait, notice] : cases) {
        // Reckoned afresh each time, since the clock moves on with every round.
        page.set_starttime(static_cast<int>(wallClock().seconds()) + wait);
        push(info);
        tap("Recruits");
        EXPECT_TRUE(shows(notice)) << notice;
        EXPECT_FALSE(reads("Draw 5 cards."));
        // Lets the notice vanish, so that the next round can't find the previous one.
        run(1.5f);
    }
    shot("closed_pages");
}

TEST_F(EventPanelsTest, TheNewServerEventLeadsToItsTasksAndCountsTowardsThePrize) {
    prepare(12);
    // The fifth day of the player's calendar.
    player().events.firstDay = server::today() - 4;
    enterCity();
    open(kBootCamp);
    tap("Workshop");
    shot("workshop");
    holdDuring("Go", [&] { tap("Go"); });  // in two rows
    // The city, the events and the screen that "Go" led to; going back once must return to the
    // same page.
    EXPECT_EQ(views().size(), 3u);
    touch(kReturn);
    run(0.5f);
    EXPECT_TRUE(reads("2/3"));  // the login and the level

    deed(Deed::skillRaised, 5);
    // The first milestone, at 3 tasks, is now reached and the bar turns to the next one, at 8.
    EXPECT_TRUE(reads("3/8"));
    reconnect();
    EXPECT_EQ(onPage("Raise science skills 5 times.").size(), 1u);
    EXPECT_EQ(onPage("Workshop").size(), 1u);

    touch("Rules");
    shot("rules");
    std::vector<std::string> lines;
    // The texts in the order of the stage, in which a value comes right after its caption.
    for (const StageItem& item : readStage()) {
        if (!item.text.empty()) lines.push_back(item.text);
    }
    const auto after = [&lines](const char* caption) {
        const auto line = std::find(lines.begin(), lines.end() - 1, caption);
        return *line == caption ? line[1] : "";
    };
    // The four milestones give 5, 10, 15 and 30 items. With the first reached, 5 are earned, 8 - 3
    // = 5 tasks are missing for the next, which makes it 5 + 10 = 15, and all together give 60.
    EXPECT_EQ(after("Earned so far"), "5");
    EXPECT_EQ(after("Tasks to the next milestone"), "5");
    EXPECT_EQ(after("Earned once you reach it"), "15");
    EXPECT_EQ(after("Earned with all milestones"), "60");
    touch(kClose);
    EXPECT_FALSE(scenes().getCurrentPopupLayer());

    tap("Prizes");
    claim();
    EXPECT_EQ(player().bag[112010], 5);
    shot("milestones");
}

TEST_F(EventPanelsTest, OnlyMilestonesThatGiveItemsCount) {
    prepare(1);
    player().events.firstDay = server::today();
    enterCity();
    // Pointers to the game's own tasks. They are changed in place below, without the server, to
    // reach states that its tables don't offer.
    const std::vector<KovTask*> tasks = KovActivityManager::sharedInstance()->getvNewServerTasks();
    ASSERT_EQ(tasks.size(), 4u);
    EXPECT_EQ(readMilestones()->earned, 0);
    EXPECT_EQ(readMilestones()->withCurrent, 5);

    KovReward gold;
    gold.setnType(Gold);
    gold.setnCount(1000);
    tasks[0]->setvRewards({gold});
    tasks[1]->setnStatus(KovTaskStatus::finished);
    tasks[2]->setvRewards({});
    // The first gives only gold and the third nothing, so both are passed over. The second is
    // finished and gives 10; the last becomes current and would add 30, hence 40.
    EXPECT_EQ(readMilestones()->current, tasks[3]);
    EXPECT_EQ(readMilestones()->earned, 10);
    EXPECT_EQ(readMilestones()->withCurrent, 40);

    // Now no milestone with items is left to work for. The target of 0 tries the page with a goal
    // that nothing could be divided by.
    tasks[3]->setnStatus(KovTaskStatus::fetched);
    tasks[3]->setvRewards({});
    tasks[3]->setnTarget(0);
    open(kBootCamp);
    EXPECT_TRUE(reads("All done!"));
    touch("Rules");
    playScript("tap 1100 320\n gone \"The grand prize\"");
}

}  // namespace
