// What the game makes of the server's word on events, without a screen.
#include <climits>

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/framework/data/KovLocalCache.h"
#include "activity.pb.h"
#include "engine/app/Platform.h"
#include "engine/base/Clock.h"
#include "server/economy/Events.h"
#include "tests/player/ManagerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Seconds on the game's clock, which tell() sets with every list. Windows in these tests lie on
// either side of it.
constexpr int kEvent = 500, kNow = 1000;
constexpr int kFinished = 129400001, kUnderWay = 129400002, kMainTask = 129101001;  // for a new player

class EventRulesTest : public ManagerTest {
protected:
    static KovActivityManager& events() { return *KovActivityManager::sharedInstance(); }

    // An event with no limits in time, a word in each text and its red dot allowed. Tests change
    // only what they are about.
    static ActivityInfo infoOf(ActivityType type, const std::vector<int>& tasks = {}, int id = kEvent) {
        ActivityInfo info;
        info.set_id(id);
        info.set_type(type);
        for (std::string* words : {info.mutable_name(), info.mutable_title(), info.mutable_icon(),
                                   info.mutable_content(), info.mutable_tag()})
            *words = "told";
        setWindows(info, 0, 0);
        info.set_shownotify(true);
        info.set_order(1);
        for (const int task : tasks) info.add_tasks(task);
        return info;
    }
    // The visible and the valid window get the same bounds; 0 for both means always.
    static void setWindows(ActivityInfo& info, int begin, int end) {
        info.set_visiblebegintime(begin);
        info.set_validbegintime(begin);
        info.set_visibleendtime(end);
        info.set_validendtime(end);
    }

    // Returns the entry in the manager's own list, or null if the event wasn't taken in. Later
    // messages about the same event update that entry, so tests may hold on to it.
    const KovActivity* tell(const ActivityInfo& info) {
        CMD_ACTIVITY_STC_UPDATEINFO list;
        list.set_currenttime(kNow);
        list.set_isupdate(true);
        *list.add_activities() = info;
        push(list);
        return events().getActivityById(info.id());
    }
    // Tells of a single day with a single task. It may come before the event itself is known.
    void tellDay(int event, int begin, int end, int task) {
        CMD_ACTIVITY_STC_QUESTGROUPINFO days;
        days.set_activityid(event);
        QuestGroupInfo& day = *days.add_groups();
        day.set_starttime(begin);
        day.set_endtime(end);
        day.add_questids(task);
        push(days);
    }
    void tellFirstRecharge(int status, int id = kEvent) {
        CMD_ACTIVITY_STC_FIRSTRECHARGEINFO info;
        info.set_id(id);
        info.set_status(status);
        info.set_endtime(0);
        Reward& gold = *info.add_rewards();
        gold.set_type(Gold);
        gold.set_amount(5);
        push(info);
    }

    static std::vector<int> idsOf(const std::vector<KovTask*>& tasks) {
        std::vector<int> ids;
        for (const KovTask* task : tasks) ids.push_back(task->getnId());
        return ids;
    }
};

// The end no longer belongs to the window: with 100 to 200, second 199 is inside and 200 is
// expired. Only 0 for both bounds means always; a begin of 100 with an end of 0 is over.
TEST_F(EventRulesTest, AWindowHoldsFromItsBeginToJustBeforeItsEndOrAlways) {
    const struct {
        int begin, end, now;
        bool holds, isExpired;
    } cases[] = {{0, 0, 5, true, false},       {100, 200, 99, false, false}, {100, 200, 100, true, false},
                 {100, 200, 199, true, false}, {100, 200, 200, false, true}, {100, 0, 150, false, true}};
    for (const auto& one : cases) {
        ActivityInfo info = infoOf(ActivityType_Fight);
        setWindows(info, one.begin, one.end);
        const KovActivity& event = *tell(info);
        // Has to follow tell(), which puts the clock at kNow.
        events().setnSystemTime(one.now);
        EXPECT_EQ(std::tuple(event.isVisible(), event.isValid(), event.isExpired()),
                  std::tuple(one.holds, one.holds, one.isExpired))
            << &one - cases;
    }
}

TEST_F(EventRulesTest, TheClockIsTheServersAndCountsAnAbsenceOnce) {
    tell(infoOf(ActivityType_Fight));
    // The wall clock jumps an hour, and the next tick must add all of it: 1000 + 3600 + 1.
    wallClock().advance(3600);
    run(1.1f);
    EXPECT_NEAR(events().getnSystemTime(), kNow + 3601, 1);

    wallClock().advance(3600);  // and the list is there before the next tick
    // This list already carries the time after the second hour. If the next tick added the hour as
    // well, the game would be an hour ahead.
    server::sendEvents(server->sessions.back(), player());
    run(3);
    EXPECT_NEAR(events().getnSystemTime(), wallClock().now(), 2);
    // The time that is past can't be subtracted from the smallest int without overflow, so the
    // result has to stop there.
    EXPECT_EQ(events().secondsUntil(INT_MIN), INT_MIN);
}

TEST_F(EventRulesTest, RedDotsGoByTheKind) {
    // The first set shows a dot for any finished task of the event, the second only for one that
    // belongs to the day under way.
    const std::set<int> own = {0, 2, 4, 1002, 1003, 2001, 3001, 3002}, byDay = {2002, 3003, 3004, 3005};
    for (int type = 0; type <= ActivityType_MAX; ++type) {
        if (!ActivityType_IsValid(type) || type == ActivityType_NewServer) continue;
        // An id for each type, so that no event inherits the tasks of the one before.
        ActivityInfo info = infoOf(ActivityType(type), {kUnderWay}, kEvent + type);
        // With nothing finished only the notice has a dot, as it is still unread.
        EXPECT_EQ(tell(info)->hasNotify(), type == ActivityType_Notice) << type;
        info.add_tasks(kFinished);
        // This day ended a second before kNow, so its finished task must not count for the kinds
        // that go by the day. The later call moves the day around kNow, and then it does.
        tellDay(info.id(), 1, kNow - 1, kFinished);
        const KovActivity& event = *tell(info);
        EXPECT_EQ(event.hasNotify(), own.count(type) > 0) << type;
        tellDay(info.id(), kNow - 1, 2 * kNow, kFinished);
        EXPECT_EQ(event.hasNotify(), own.count(type) || byDay.count(type)) << type;
        info.set_shownotify(false);
        EXPECT_FALSE(tell(info)->hasNotify()) << type;
        info.set_shownotify(true);
        // The window closes exactly at kNow, which is already too late.
        setWindows(info, 1, kNow);
        EXPECT_FALSE(tell(info)->hasNotify()) << type << " is over";
    }
}

TEST_F(EventRulesTest, APageOfTheNewServerHasNoRedDotBeforeItOpens) {
    const KovActivity& event = *events().getActivityByType(KovActivityType::newServer);
    EXPECT_TRUE(event.hasNotify());
    // One second before the first page opens: the tasks are the same, only the time differs.
    events().setnSystemTime(events().getvNewServerTabs().front().getnBeginTime() - 1);
    EXPECT_FALSE(event.hasNotify());
}

TEST_F(EventRulesTest, ANoticeStaysReadUntilItIsPutUpAgain) {
    listen({"MSG_Task_ActivityUpdated"});
    ActivityInfo info = infoOf(ActivityType_Notice);
    tell(info)->setRead();
    // The second call finds it read already and must not post again, which is why a single message
    // is expected.
    tell(info)->setRead();
    EXPECT_EQ(posted, "Task_ActivityUpdated ");
    EXPECT_TRUE(KovLocalCache::readBoolValue("KovActivity_NoticeCache.json", "500_0")) << "for the next start";
    EXPECT_FALSE(tell(info)->hasNotify());
    // What was read is remembered by id and end of visibility, here 500 and 0. With a new end it
    // counts as another notice and is unread again.
    info.set_visibleendtime(2 * kNow);
    EXPECT_TRUE(tell(info)->hasNotify());
}

TEST_F(EventRulesTest, WhatIsToldAgainKeepsItsPlaceAndWhatIsNewComesLast) {
    // Days may arrive before the list of events. The event then exists without a type until the
    // list supplies it.
    tellDay(kEvent, 0, 0, kUnderWay);
    const KovActivity& event = *events().getActivityById(kEvent);
    EXPECT_EQ(event.getnType(), KovActivityType::none);
    tell(infoOf(ActivityType_RechargeOnce, {kUnderWay, kMainTask, 77}));
    // The task that was already there stays in front although this list names it second, and the
    // new one goes behind it. Neither kMainTask nor 77 is among the event's tasks in the end.
    tell(infoOf(ActivityType_RechargeOnce, {kFinished, kUnderWay}));
    tellDay(kEvent, 0, 0, kFinished);
    tellDay(kEvent, 0, 0, kUnderWay);
    EXPECT_EQ(idsOf(event.getvTasks()), (std::vector{kUnderWay, kFinished}));
    EXPECT_EQ(idsOf(event.getValidSubActivity()->getvTasks()), (std::vector{kUnderWay, kFinished}));
    // The event holds the task manager's own object and not a copy, so progress reaches both.
    EXPECT_EQ(event.getvTasks().back(), KovTaskManager::sharedInstance()->getTaskById(kFinished));

    const auto everything = [] {
        // A picture of all lists by ids. After everything has been sent a second time it must be
        // the same, without doubles or changes of order.
        std::vector<std::vector<int>> lists = {idsOf(events().getvNewServerTasks())};
        for (const KovActivityTab& tab : events().getvNewServerTabs()) lists.push_back(idsOf(tab.getvTasks()));
        for (const KovActivity& one : events().getvActivities()) lists.push_back(idsOf(one.getvTasks()));
        return lists;
    };
    const auto before = everything();
    resend();
    EXPECT_EQ(everything(), before);
}

TEST_F(EventRulesTest, TheFirstRechargeFindsATaskWhateverTheListSaysOfItsEvent) {
    const KovActivity& event = *tell(infoOf(ActivityType_FirstRecharge));
    listen({"MSG_Task_TaskUpdated"});
    // Only 0 means under way and only 2 fetched. Any other status, even one below zero, counts as
    // finished.
    for (const auto& [told, status] : {std::pair{0, KovTaskStatus::underWay},
                                       {1, KovTaskStatus::finished},
                                       {-1, KovTaskStatus::finished},
                                       {3, KovTaskStatus::finished},
                                       {2, KovTaskStatus::fetched}}) {
        posted.clear();
        tellFirstRecharge(told);
        // Each message updates the one task of the event; it must not add another.
        ASSERT_EQ(event.getvTasks().size(), 1u);
        EXPECT_EQ(event.getvTasks()[0]->getnStatus(), status) << told;
        EXPECT_EQ(event.getvTasks()[0]->getvRewards().size(), 1u);
        EXPECT_EQ(posted, "Task_TaskUpdated ");
    }
    tell(infoOf(ActivityType_FirstRecharge, {kFinished}));  // each task must go once, with its own owner
    DataManager::endAll();
}

TEST_F(EventRulesTest, OneChannelHasTenEventsLess) {
    struct Phone : Platform {
        std::string packageName() override { return "com.brenx.kov.uc"; }
    } phone;
    // Three messages can bring an event into being, and each has to keep to the rule by itself.
    const std::function<void(int)> ways[] = {[this](int id) { tell(infoOf(ActivityType_Notice, {}, id)); },
                                             [this](int id) { tellDay(id, 0, 0, kUnderWay); },
                                             [this](int id) { tellFirstRecharge(0, id); }};
    for (const auto& tellBy : ways) {
        // Starts with no events, for one that was known from the previous way would hide whether
        // this way adds it.
        events().setvActivities({});
        tellBy(90005);
        EXPECT_TRUE(events().getActivityById(90005));
        setPlatform(&phone);
        // The two at the bounds and their neighbours: 90001 to 90010 are left out, 90000 and 90011
        // are kept.
        for (const int id : {90000, 90001, 90010, 90011}) {
            tellBy(id);
            EXPECT_EQ(events().getActivityById(id) != nullptr, id == 90000 || id == 90011) << id;
        }
        // The next round begins without a channel again, and the phone is a local object that must
        // not stay in use after the test.
        setPlatform(nullptr);
    }
}

}  // namespace
