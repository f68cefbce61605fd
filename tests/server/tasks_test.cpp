// What tasks count, when they come and go, and in which form the game hears of them.
#include "server/economy/Tasks.h"

#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Item.pb.h"
#include "character.pb.h"
#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/Time.h"
#include "server/Veteran.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "soldier.pb.h"
#include "task.pb.h"
#include "tests/server/ServerBattleTest.h"

using namespace engine;
using namespace RuvEntity;
using server::Deed;
using Status = KovTaskStatus;

namespace {

constexpr int kFirstFight = 129101001, kSecondFight = 129101002, kThirdFight = 129101003, kCorporal = 129103001;
constexpr int kExercise = 129201001, kArena = 129203001, kLunch = 129207001, kDinner = 129208001, kTower = 129209001,
              kMonthCard = 129210001, kUltimateCard = 129211001, kNewcomer = 129111001, kFavourite = 129111002;
constexpr int kFreshSkill = 960201001, kFirstField = 1410001, kElite = 1420001;

// Runs the game's own task manager against a server in the same process, so a test can change a
// player on the server's side and then read what the game made of the messages.
class ServerTasksTest : public ServerBattleTest {
protected:
    void SetUp() override {
        ServerBattleTest::SetUp();
        // Keeps the rewards the game would show, so that a test can count them.
        features().rewards = [this](const std::vector<KovReward>& list, const std::string&) { shown = list; };
        features().sweepResult = [](const auto&, WantedItem) {};
    }
    // Changes the player on the server first and then sends him anew, since the game would
    // otherwise go on with what it got at login. The half second lets the messages arrive.
    void beVeteran() {
        server::makeVeteran(player());
        server::sendPlayerData(session(), player());
        run(0.5f);
    }
    // Dereferences without a check, so the id must be one the manager lists; for others
    // getTaskById can answer null, as the last test shows.
    static const KovTask& task(int id) { return *KovTaskManager::sharedInstance()->getTaskById(id); }
    static void ask(int id) { KovTaskManager::sharedInstance()->fetchReward(id); }
    // Returns when the spinner is gone, so the reply has been handled before a test looks at the
    // purse or the task.
    void fetch(int id) {
        ask(id), until([&] { return !spinner; });
    }
    int refusal(int id) {
        return refusalOf([&] { ask(id); });
    }
    // Counts a deed directly, past the handler that would normally do so, and gives the news a
    // moment to reach the game.
    void does(Deed deed, int amount) { server::countDeed(session(), player(), deed, amount), run(0.1f); }
    template <class Message>
    void send(const Message& message) {
        // Without a spinner there is nothing to wait on, hence the fixed time that follows.
        request(owner, message).withoutSpinner().send();
        run(0.2f);
    }
    // Moves on by at least one hour, even if the hour already fits. From 19 to 18 it takes 23
    // steps and ends on the next day, which the tests use to cross midnight.
    void waitUntilHour(int hour) {
        do wallClock().advance(3600);
        while (wallClock().local().tm_hour != hour);
        run(1);
    }

    // Assigned and not appended to, so it holds the latest list alone.
    std::vector<KovReward> shown;
};

TEST_F(ServerTasksTest, EveryRowCanBeFinishedAndBringsSomething) {
    for (const TableRow& row : server::table("Quest_PrototypeConfig")) {
        if (row.i("ID") == kMonthCard) continue;
        SCOPED_TRACE(row.s("ID"));
        // A task is finished either by a deed that is counted or by the clock, which needs a first
        // and a last hour. The month card's row is skipped above because it need not have either.
        EXPECT_TRUE(server::deedOf(row) || row.numbers("Hours").size() == 2);
        EXPECT_GT(row.i("Target"), 0);
        // A task may follow only one with a smaller id, so no chain can run in a circle.
        EXPECT_LT(row.i("After"), row.i("ID"));
        EXPECT_NE(row.s("Rewards").find("Count"), std::string::npos);
    }
}

TEST_F(ServerTasksTest, AFetchedTaskPaysOnceAndBringsTheNextOfItsChain) {
    // The game knows the second task from its tables, but the server hasn't listed it yet.
    EXPECT_EQ(task(kSecondFight).getnStatus(), Status::unknown);
    // Not finished, not reached, no card, no such task: the server gives the same answer to all
    // four.
    for (const int early : {kFirstFight, kSecondFight, kMonthCard, 7}) EXPECT_EQ(refusal(early), Task_FetchFail);
    win(kFirstField), win(kFirstField + 1);
    EXPECT_EQ(refusal(kSecondFight), Task_FetchFail) << "done, but not reached yet";

    // Notes the messages in the order they come, because that order is what the test is about.
    std::vector<std::string> heard;
    observe<CMD_RESOURCE_STC_INFO>(owner, [&](const auto&) { heard.push_back("money"); });
    observe<CMD_Task_STC_Fetch>(owner, [&](const auto&) { heard.push_back("reply"); });
    observe<CMD_Task_STC_TaskLIST>(owner, [&](const auto& list) {
        for (const TaskInfo& info : list.tasks()) {
            EXPECT_TRUE(info.has_progress() && info.maxprogress() > 0);
            // Rewards come with a task's first listing and are left out when it merely changes.
            EXPECT_EQ(info.rewards().empty(), list.isupdate());
            heard.push_back((list.isupdate() ? "changed " : "new ") + std::to_string(info.id()));
        }
    });
    const int dollars = player().purse[Coin];
    fetch(kFirstFight);
    // The reply comes last: by then the game has the money, the fetched task's new status and the
    // next task.
    EXPECT_EQ(heard, (std::vector<std::string>{"money", "changed 129101001", "new 129101002", "reply"}));
    EXPECT_EQ(player().purse[Coin], dollars + 500);
    EXPECT_EQ(shown.size(), 2u);
    // The second task counted the two wins while it was still hidden, so it is finished the moment
    // it appears. The third stays hidden until the second is fetched.
    EXPECT_EQ(task(kSecondFight).getnStatus(), Status::finished);
    EXPECT_EQ(task(kThirdFight).getnStatus(), Status::unknown);
    // The observers refer to the local list above, so they go while it still exists.
    stopListening(owner);
    EXPECT_EQ(refusal(kFirstFight), Task_HasFetched);
}

TEST_F(ServerTasksTest, TheHandlersCountWhatSucceeds) {
    beVeteran();
    // Gives the player the skill on the server first, so that there is something to raise. The
    // other helpers prepare their equipment or soldier in the same way.
    const auto raiseSkill = [&] {
        CMD_CRT_CTS_UpSkillLevel message;
        player().skills.push_back(kFreshSkill);
        message.set_template_id(kFreshSkill);
        send(message);
    };
    const auto strengthen = [&] {
        CMD_CRT_CTS_UpEquipmentLevel message;
        message.set_index(1);
        player().equipment[1] = 106101;
        send(message);
    };
    const auto feed = [&] {
        CMD_ITEM_CTS_USEITEM message;
        auto& use = *message.add_item_list();
        use.set_objtype(1);
        use.set_param(player().soldiers[0].guid);
        ItemInfo& manuals = *use.add_item_list();
        manuals.set_template_id(105002);
        // Two manuals in one request count as two, as the expected progress of 2 shows: items are
        // counted, not requests.
        manuals.set_count(2);
        send(message);
    };
    const auto promote = [&] {
        CMD_SOLR_CTS_UPSTAR message;
        player().soldiers[0].star = 1;
        message.set_guid(player().soldiers[0].guid);
        send(message);
    };
    const auto sweep = [&] { campaign().sweep(field(kFirstField), SweepType::once, SweepCost::items), run(0.2f); };
    // Progress is the total after the deed, not what it adds, so the order of rows matters: the
    // exercise task stays at 0 after a defeat, is at 1 after a win and at 2 after a sweep. One row
    // takes whichever of two dungeons is open that day.
    const struct {
        int task, progress;
        std::function<void()> deed;
    } kCases[] = {
        {kExercise, 0, [&] { report(challenge(kFirstField), false, 0); }},
        {kExercise, 1, [&] { win(kFirstField); }},
        {kExercise, 2, sweep},
        {129212001, 1, [&] { win(kElite); }},
        {129204001, 1, [&] { win(1432001); }},
        {129219001, 1, [&] { win(1431001); }},
        {129218001, 1, [&] { win(1433001); }},
        {129213001, 1, [&] { win(campaign().getDungeonById(1441)->getbOpen() ? 1441001 : 1442001); }},
        {129106001, 1, raiseSkill},
        {129107001, 1, strengthen},
        {129215001, 2, feed},
        {129114001, 1, promote},
        {kArena, 2, [&] { does(Deed::arenaFight, 2); }},
        {kTower, 3, [&] { does(Deed::towerFloor, 4); }},
    };
    for (const auto& [id, progress, deed] : kCases) {
        // Earlier rows may have moved this task too, but it must still be short of the total, or
        // the deed would prove nothing. For a total of 3 that allows up to 2, for 0 or 1 just 0.
        EXPECT_LE(task(id).getnProgress(), std::max(progress - 1, 0)) << id;
        deed();
        EXPECT_EQ(task(id).getnProgress(), progress) << id;
    }
    EXPECT_EQ(task(kExercise).getnProgress(), 2) << "other battles don't count";
    // Four floors were reported and the progress reads 3, so it stops at the target.
    EXPECT_EQ(task(kTower).getnStatus(), Status::finished);
}

TEST_F(ServerTasksTest, OnlyGoldThatIsPaidCountsAsSpent) {
    const int spender = server::table("Quest_PrototypeConfig").find("Deed", "goldSpent").i("ID");
    // The dollars can't be paid, so the whole price is refused and its 5 gold must not count.
    EXPECT_NE(server::pay(session(), player(), {{Gold, 5}, {Coin, 1'000'000'000}}), Success);
    EXPECT_EQ(server::pay(session(), player(), {{Gold, 7}, {Coin, 100}}), Success);
    server::give(session(), player(), {{Gold, 11}});
    run(0.3f);
    // Just the 7 of the payment that went through; neither the refused 5 nor the 11 received
    // change it.
    EXPECT_EQ(task(spender).getnProgress(), 7);
}

TEST_F(ServerTasksTest, ANewLevelFinishesItsTaskAndListsThoseOfItsFeatures) {
    server::give(session(), player(), {{CharacterExp, 300}});
    run(0.2f);
    EXPECT_EQ(task(kCorporal).getnStatus(), Status::finished);
    EXPECT_EQ(task(kArena).getnStatus(), Status::unknown);
    // The last level without the arena; the experience in its row is enough to lift the player
    // into the next.
    const int beforeArena = server::setting("ArenaOpenLevel") - 1;
    server::give(session(), player(),
                 {{CharacterExp, server::table("Cmad_LevelUpConfig").find("Level", beforeArena).i("Exp")}});
    run(0.2f);
    EXPECT_EQ(task(kArena).getnStatus(), Status::underWay);
    // The rewards arrive with the listing, so their number shows that the task came whole and not
    // as a mere change.
    EXPECT_EQ(task(kArena).getvRewards().size(), 2u);
}

TEST_F(ServerTasksTest, DailyTasksBeginAnewWhileMainOnesAddUpAlsoOverARestart) {
    beVeteran();
    player().recharges.insert(2);
    // Seven fights finish the daily task and the first of the main chain, and are also kept for
    // the second, which isn't listed yet.
    does(Deed::arenaFight, 7);
    for (const int id : {kArena, kNewcomer, kUltimateCard}) fetch(id);
    EXPECT_TRUE(refusals.empty());

    // From here on everything must come from what the server stored.
    startServer();
    logInAccount("tester"), enter(true), run(0.5f);
    EXPECT_EQ(refusal(kArena), Task_HasFetched);
    waitUntilHour(0);
    EXPECT_EQ(task(kArena).getnStatus(), Status::underWay);
    EXPECT_EQ(task(kArena).getnProgress(), 0);
    EXPECT_EQ(task(kArena).getvRewards().size(), 2u);
    // The card is still held, so its daily task is finished again at once on the new day.
    EXPECT_EQ(task(kUltimateCard).getnStatus(), Status::finished);
    EXPECT_EQ(task(kNewcomer).getnStatus(), Status::fetched);
    // All seven fights from before the restart and before midnight still count.
    EXPECT_EQ(task(kFavourite).getnProgress(), 7);
}

TEST_F(ServerTasksTest, MealsComeAndGoByTheClock) {
    waitUntilHour(11);
    EXPECT_EQ(refusal(kLunch), Task_FetchFail);
    waitUntilHour(12);
    EXPECT_EQ(task(kLunch).getnStatus(), Status::finished);
    EXPECT_EQ(task(kDinner).getnStatus(), Status::underWay);
    waitUntilHour(14);
    // The game shows a missed meal as fetched, while the server still tells it apart: it answers
    // that fetching failed, not that it was done before.
    EXPECT_EQ(task(kLunch).getnStatus(), Status::fetched);
    EXPECT_EQ(refusal(kLunch), Task_FetchFail);

    waitUntilHour(19);
    const int stamina = player().stamina.points;
    fetch(kDinner);
    EXPECT_EQ(player().stamina.points, stamina + 60);
    EXPECT_EQ(refusal(kDinner), Task_HasFetched);
    // This is the next day's 18 o'clock, so yesterday's dinner no longer stands in the way.
    waitUntilHour(18);
    EXPECT_EQ(task(kDinner).getnStatus(), Status::finished);
}

// Built on the plain server test because the flag and the card have to be set before the login
// that lists the tasks.
TEST_F(ServerTest, TheStoresReviewersGetNoTasksOfTheCards) {
    scenes().setbIsAppstoreAudit(true);
    player().monthCardEnd = server::today() + 1;
    logIn();
    KovTaskManager& tasks = *KovTaskManager::sharedInstance();
    // Both pointers must be null for this to hold.
    EXPECT_FALSE(tasks.getTaskById(kMonthCard) || tasks.getTaskById(kUltimateCard));
    // The month card's task is still to be had through its own getter, though not by its id.
    EXPECT_EQ(tasks.getpMonthCardTask()->getnStatus(), Status::finished);
    EXPECT_TRUE(tasks.getTaskById(kLunch));
}

}  // namespace
