// The calendar of events, their tasks, gift codes, the first recharge and double drops, as the game comes to know them.
#include "server/economy/Events.h"

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "chapter.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "server/State.h"
#include "server/Veteran.h"
#include "server/economy/Payment.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Tables.h"
#include "tests/server/ServerBattleTest.h"
#include "tests/support/Folders.h"

using namespace engine;
using namespace RuvEntity;
using server::Deed;
using Type = KovActivityType;

namespace {

constexpr int kDay = 86400;
constexpr int kHandful = 3, kBag = 5;  // of gold, to buy

// Logs no expectations of its own: the tests change the server's side directly through count, buy
// and player(), then look at what the client's KovActivityManager has learnt of it. Whatever is
// changed on the server needs a run before the client can be asked.
class ServerEventsTest : public ServerBattleTest {
protected:
    void SetUp() override {
        ServerBattleTest::SetUp();
        // The callbacks are replaced after the base's SetUp. This one keeps the list the player
        // would see, so a test can compare it with what was really given; the next two are made to
        // do nothing.
        features().rewards = [this](const std::vector<KovReward>& list, const std::string&) { shown = list; };
        features().newsBox = [](const std::string&) {};
        features().vipLevelUp = [](int) {};
    }

    static KovActivityManager& events() { return *KovActivityManager::sharedInstance(); }
    static const KovActivity& event(Type type) { return *events().getActivityByType(type); }
    // Kinds that count by the day keep their tasks in the part valid at the moment, so the same
    // call can give another list after midnight. The kind must be listed and, if it counts by day,
    // have a valid part, because both pointers are followed unchecked.
    static const std::vector<KovTask*>& tasksOf(Type type) {
        return (event(type).countsByDay() ? *event(type).getValidSubActivity() : event(type)).getvTasks();
    }
    // A letter a task: under way, finished, rewarded.
    static std::string states(const std::vector<KovTask*>& tasks) {
        std::string letters;
        // The status is the index into the string: 1 gives u, 2 gives f, 3 gives r. Status 0 gives
        // a blank and 4 a question mark, so neither passes for an expected letter.
        for (const KovTask* task : tasks) letters += " ufr?"[static_cast<int>(task->getnStatus())];
        return letters;
    }
    static std::string states(Type type) { return states(tasksOf(type)); }

    // The clock makes one leap, whatever the number of days. Thus passDays(3) brings one more day
    // with a login, not three, and the run afterwards lets both sides notice the new day.
    void passDays(int days) {
        wallClock().advance(days * kDay);
        run(1.1f);
    }
    void count(Deed deed, int amount) {
        server::countDeed(session(), player(), deed, amount);
        run(1);
    }
    // ASSERT_EQ leaves only this function when it fails; the calling test goes on.
    void buy(int good) {
        ASSERT_EQ(server::creditPayment(session(), player(), good), Success);
        run(1);
    }
    void awaitAnswer() {
        until([&] { return !spinner; });
    }
    void fetch(const KovTask* task) {
        KovTaskManager::sharedInstance()->fetchReward(task->getnId());
        awaitAnswer();
    }
    // The task's state on the client does not stop the request, so a test can ask for an
    // unfinished reward and read the server's code.
    int fetchRefusal(const KovTask* task) {
        return refusalOf([&] { fetch(task); });
    }
    // What a test finds after this must have outlived the server's restart and a second login on
    // the same day.
    void restart() {
        startServer();
        comeIn();
    }

    // Holds the list of the latest rewards call until the next one replaces it.
    std::vector<KovReward> shown;
};

TEST_F(ServerEventsTest, ANewPlayerFindsEveryKindListedWithItsPageAndTasks) {
    std::set<Type> kinds;
    for (const KovActivity& one : events().getvActivities()) {
        SCOPED_TRACE(one.getsName());
        kinds.insert(one.getnType());
        EXPECT_TRUE(one.isVisible());
        EXPECT_FALSE(one.getsContent().empty());
        // This rests on the order of the enumerators: on the first day all kinds before
        // doubleNormalChapter run, and that one and those after it are only announced. The next
        // check ties the prediction text to the same border.
        EXPECT_EQ(one.isValid(), one.getnType() < Type::doubleNormalChapter);
        EXPECT_EQ(one.isValid(), one.getsPrediction().empty());
        for (const KovTask* task : tasksOf(one.getnType())) EXPECT_FALSE(task->getvRewards().empty());
    }
    // A set is counted, so two activities of one kind would count once.
    EXPECT_EQ(kinds.size(), 21u);
    EXPECT_EQ(event(Type::continuousLogin).getnId(), server::setting("Main_AdActivityId"));
    const KovTask& second = *tasksOf(Type::continuousLogin).at(1);
    EXPECT_EQ(second.getnId(), server::setting("Main_AdTaskId"));
    EXPECT_EQ(second.getvRewards().at(0).getpProp()->getnActionId(), server::setting("ActivityContinuous_Soldier"));

    int total = 0;
    for (const KovTask* milestone : events().getvNewServerTasks()) {
        // Stops the test before the [0] below can reach into an empty list.
        ASSERT_EQ(milestone->getvRewards().size(), 1u);
        EXPECT_TRUE(milestone->getvRewards()[0].getpProp() && milestone->getnTarget() > 0);
        total += milestone->getvRewards()[0].getnCount();
    }
    EXPECT_EQ(events().getnNewServerTotalReward(), total);
    size_t onPages = 0;
    for (const KovActivityTab& tab : events().getvNewServerTabs()) onPages += tab.getvTasks().size();
    // The pages together hold as many tasks more than the last target as there are milestones.
    // With four milestones, 40 tasks on the pages would ask for a target of 36.
    EXPECT_EQ(events().getvNewServerTasks().back()->getnTarget(),
              static_cast<int>(onPages - events().getvNewServerTasks().size()));
}

TEST_F(ServerEventsTest, PagesThatOneFrameCannotHoldComeInSeveral) {
    // One page is 7 + 30000 + 8 = 30015 bytes long, and the three together make 90045.
    const std::string page = "<Label>" + std::string(30000, 'x') + "</Label>", folder = files().writablePath();
    for (const char* name : {"Notice", "Consume", "Redeem"})
        writeFile(folder + "i18n/Data/XmlData/Activity/" + name + ".xml", page);
    // The written pages have to be found before the ones in the resource folder, which stays in
    // the list for all other files. The restart then makes the server read them.
    files().setSearchPaths({folder, kResourceFolder});
    restart();
    // EXPECT_TRUE on the comparison keeps a failure from printing both long texts.
    for (const Type type : {Type::notice, Type::accumulativeConsume, Type::redeem})
        EXPECT_TRUE(event(type).getsContent() == page);
}

TEST_F(ServerEventsTest, TheDoubleDropsTakeTurnsFromTheSecondDayOn) {
    // Announced, running, ended.
    for (const char* expected : {"aaaaaa", "raaaaa", "eraaaa", "aeraaa", "aaeraa", "aaaera", "aaaaer", "raaaae"}) {
        std::string found;
        for (const Type type : {Type::doubleNormalChapter, Type::doubleSeniorChapter, Type::doubleLeaderDungeon,
                                Type::doubleForwardBattle, Type::doubleArena, Type::doubleTower}) {
            found += event(type).isValid() ? 'r' : event(type).isExpired() ? 'e' : 'a';
            // Ten dollars go in, and twenty come out only for the kind that the client also shows
            // as running, so both sides must agree on the day.
            EXPECT_EQ(server::withDoubleDrop(player(), ActivityType(type), {10, {}}).dollars,
                      found.back() == 'r' ? 20 : 10);
        }
        EXPECT_EQ(found, expected);
        passDays(1);
    }
}

TEST_F(ServerEventsTest, ADoubleDropDoublesWhatIsShownAndWhatIsGivenInItsOwnPlaceOnly) {
    constexpr int kNormal = 1410001, kElite = 1420001, kSupplies = 1431001, kTraining = 1441001;
    server::makeVeteran(player());
    player().passed[kElite].stars = 3;
    // The veteran's progress was written straight into the server's player, so the client has to
    // be sent it before it can start these battles.
    server::sendPlayerData(session(), player());
    run(1);
    CMD_CHPATER_STC_SWEEP swept;
    features().sweepResult = [&](const auto& reply, WantedItem) { swept = reply; };

    // Dollars and items of a win, with the same luck each time.
    const auto winAt = [&](int id) {
        // Stamina and tries are restored before each win, so that the many wins of this test do
        // not meet a limit.
        player().stamina.points = 100;
        player().dungeonTries.clear();
        player().passed[kElite].tries = 0;
        // The copy is taken after the refill and before the win. The rewards shown are added to
        // it, and purse and bag must then match exactly.
        server::Player expected = player();
        // The same seed before each win makes the drops equal, so any difference comes from the
        // doubling.
        seedRandom(7);
        win(id);
        std::map<int, int> drops;
        for (const Reward& reward : pve.rewards()) {
            drops[reward.itemid()] += reward.amount();
            (reward.type() == Coin ? expected.purse[Coin] : expected.bag[reward.itemid()]) += reward.amount();
        }
        EXPECT_EQ(std::tie(player().purse, player().bag), std::tie(expected.purse, expected.bag));
        return drops;
    };
    const std::vector<int> places = {kNormal, kElite, kSupplies, kTraining};  // in the order of their days
    std::map<int, std::map<int, int>> plain;
    for (const int id : places) plain[id] = winAt(id);
    for (const int doubled : places) {
        // Moving the first day back makes today one day later in the calendar without touching the
        // clock. The first pass is thus day 2, when the normal chapter doubles, and the fourth is
        // day 5.
        --player().events.firstDay;
        for (const int id : places) {
            std::map<int, int> expected = plain[id];
            for (auto& [item, amount] : expected) amount *= id == doubled ? 2 : 1;
            EXPECT_EQ(winAt(id), expected) << id << " on the day of " << doubled;
        }
        campaign().sweep(field(kNormal), SweepType::once, SweepCost::items);
        awaitAnswer();
        ASSERT_EQ(swept.reward_size(), 1);
        // Coins are kept under item id 0 in the drops. The seed is not set again before the sweep,
        // so this amount must not depend on luck.
        EXPECT_EQ(static_cast<int>(swept.reward(0).coin()), plain[kNormal][0] * (doubled == kNormal ? 2 : 1));
    }
}

TEST_F(ServerEventsTest, LoginsCountOnceADayAndTheWeeksBeginAnew) {
    fetch(tasksOf(Type::accumulativeLogin)[0]);
    restart();
    // The second login of the same day adds nothing: one task is finished, not two.
    EXPECT_EQ(states(Type::continuousLogin), "fuuuuuu");
    EXPECT_EQ(fetchRefusal(tasksOf(Type::continuousLogin)[1]), Task_FetchFail);
    passDays(1);
    // This is day 5 with logins on days 1, 2 and 5, hence three finished tasks although days were
    // missed.
    passDays(3);
    EXPECT_EQ(states(Type::continuousLogin), "fffuuuu");
    EXPECT_EQ(states(Type::accumulativeLogin), "rfuu");
    // On day 8 the accumulative logins start over with this login as their first, and even the
    // fetched reward is open again. The continuous ones keep counting and reach four.
    passDays(3);
    EXPECT_EQ(states(Type::continuousLogin), "ffffuuu");
    EXPECT_EQ(states(Type::accumulativeLogin), "fuuu");

    // Day 15: the activity has ended but stays on show for one more day, without a notice and
    // without paying out finished tasks.
    passDays(7);
    const KovActivity& once = event(Type::continuousLogin);
    EXPECT_TRUE(once.isExpired() && once.isVisible() && !once.hasNotify());
    EXPECT_EQ(fetchRefusal(once.getvTasks()[0]), Task_FetchFail);
    passDays(1);
    EXPECT_FALSE(once.isVisible() || event(Type::newServer).isVisible());
    EXPECT_TRUE(event(Type::totalLottery).isValid());
}

TEST_F(ServerEventsTest, SpendingAndRechargesCountByTheDayAndByTheWeek) {
    count(Deed::goldSpent, 300);
    buy(kHandful);
    buy(kBag);
    // Seven groups of letters, in the order of the types below.
    const auto all = [] {
        std::string letters;
        for (const Type type :
             {Type::dayAccumulativeConsume, Type::accumulativeConsume, Type::dayTotalCountRecharge,
              Type::dayTotalRecharge, Type::rechargeOnce, Type::totalRecharge, Type::totalRechargeDay})
            letters += states(type) + " ";
        return letters;
    };
    fetch(tasksOf(Type::dayAccumulativeConsume)[0]);
    // Both purchases fall on one day, so totalRechargeDay has one day finished.
    EXPECT_EQ(all(), "rfu uuuu f ffu ufu fuuu fuuuu ");

    const KovActivity* const today = event(Type::rechargeOnce).getValidSubActivity();
    // Only the client's time is moved, to the very end of today's part. That moment already
    // belongs to the next part, which the client must know without a message from the server.
    events().setnSystemTime(today->getnValidEndTime());
    const KovActivity* const tomorrow = event(Type::rechargeOnce).getValidSubActivity();
    EXPECT_TRUE(tomorrow && tomorrow != today) << "is known beforehand";
    passDays(1);
    EXPECT_EQ(event(Type::rechargeOnce).getValidSubActivity(), tomorrow);
    // The daily kinds are back at nothing, while the last two keep what they had.
    EXPECT_EQ(all(), "uuu uuuu u uuu uuu fuuu fuuuu ");
    count(Deed::goldSpent, 200);
    buy(kBag);
    // The gold of both days, 300 + 200 = 500, finishes the first task of accumulativeConsume,
    // which 300 did not. By the day, 200 finishes one task where 300 finished two.
    EXPECT_EQ(all(), "fuu fuuu f ffu ufu ffuu ffuuu ");
}

TEST_F(ServerEventsTest, ThePagesOpenDayByDayAndTheirTasksFillTheMilestones) {
    const auto& tabs = events().getvNewServerTabs();
    const KovTask& milestone = *events().getvNewServerTasks().front();
    // The level is set without notice; the count that follows makes the server look at the tasks
    // again.
    player().level = 15;
    count(Deed::draw, 5);
    EXPECT_EQ(states(tabs[0].getvTasks()) + states(tabs[1].getvTasks()), "ffuuuuuuuu");
    EXPECT_FALSE(tabs[1].isOpen());
    EXPECT_EQ(fetchRefusal(tabs[3].getvTasks()[0]), Task_FetchFail) << "the level is reached, but the page is closed";
    EXPECT_EQ(milestone.getnProgress(), 2);

    passDays(1);
    count(Deed::draw, 5);
    EXPECT_TRUE(tabs[1].hasNotify() && !tabs[2].isOpen());
    fetch(&milestone);
    EXPECT_EQ(states(events().getvNewServerTasks()), "ruuu");
    // Two tasks from the first day and one from the second page make three. Fetching the first
    // milestone takes nothing from the progress of the next.
    EXPECT_EQ(events().getvNewServerTasks()[1]->getnProgress(), 3);
}

TEST_F(ServerEventsTest, AGiftCodeWorksOnceForEachCommander) {
    const auto redeem = [&](const char* code) {
        events().sendRedeemCode(code);
        awaitAnswer();
    };
    EXPECT_NE(event(Type::notice).getsContent().find("WELCOME"), std::string::npos);
    // A code that is one letter short, a blank one and a byte that is not valid UTF-8 all get the
    // same answer.
    for (const char* wrong : {"WELCOM", "  ", "\xff"})
        EXPECT_EQ(refusalOf([&] { redeem(wrong); }), GIFT_CODE_NOT_EXIST);
    const int gold = game().getnDiamond();
    // Blanks around the code and the case of its letters do not matter.
    redeem(" Welcome\n");
    ASSERT_EQ(shown.size(), 3u);
    EXPECT_EQ(game().getnDiamond(), gold + shown[0].getnCount());

    restart();
    EXPECT_EQ(refusalOf([&] { redeem("WELCOME"); }), GIFT_CODE_CONSUMED);
    logIn("other");
    redeem("WELCOME");
    // The other commander started with as much gold as the first, and the used code still works
    // for him.
    EXPECT_EQ(game().getnDiamond(), gold + 100);
}

TEST_F(ServerEventsTest, TheFirstRechargeUnlocksOneGiftAndTheOfferGoesWithThatDay) {
    const auto fetchGift = [&] {
        events().fetchFirstRecharge();
        awaitAnswer();
    };
    EXPECT_EQ(refusalOf(fetchGift), ACTIVITY_FIRSTRECHARGE_NOT_COMPLETE);
    buy(kHandful);
    restart();
    // A gift once unlocked waits for the player: neither the restart nor forty days take it away.
    passDays(40);
    EXPECT_EQ(states(Type::firstRecharge), "f");
    const size_t soldiers = player().soldiers.size();
    fetchGift();
    EXPECT_EQ(shown.size(), 4u);
    EXPECT_EQ(player().soldiers.size(), soldiers + 1);
    // A second recharge does not unlock the gift again.
    buy(kHandful);
    EXPECT_EQ(states(Type::firstRecharge), "r");
    EXPECT_EQ(refusalOf(fetchGift), ACTIVITY_FIRSTRECHARGE_CLOSED);
    EXPECT_TRUE(event(Type::firstRecharge).isVisible());
    passDays(1);
    EXPECT_FALSE(event(Type::firstRecharge).isVisible());
}

}  // namespace
