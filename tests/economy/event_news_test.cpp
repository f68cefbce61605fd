// What the city and the campaign show of the server's events, by themselves.
#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "engine/base/Clock.h"
#include "server/Time.h"
#include "server/economy/Events.h"
#include "tests/campaign/DetailTest.h"

using namespace engine;

namespace {

constexpr int kDay = 86400, kSecondDay = 129400002;
constexpr const char *kEvents = "Main_Activity_N.png", *kGift = "Main_FirstGift_N.png",
                     *kCorner = "Main_ContinuousBg.png";

class EventNewsTest : public CityTest {
protected:
    static KovActivityManager& events() { return *KovActivityManager::sharedInstance(); }
    static bool showsBalloon() {
        const auto stage = readStage();
        return std::any_of(stage.begin(), stage.end(),
                           [](auto& item) { return item.picture.find("Main_Balloon") == 0; });
    }
    void passDays(int days) {
        wallClock().advance(days * kDay);
        run(1.1f);
        // A popup over the city would hide what the tests read, so it is reported here, where it
        // arose.
        if (scenes().getCurrentPopupLayer()) ADD_FAILURE() << "something has come up";
    }
};

TEST_F(EventNewsTest, CornerAndBalloonWaitForTheSecondDaysReward) {
    enterAt(20);
    features().rewards = [](const auto&, const auto&) {};
    EXPECT_TRUE(shows(kCorner) && showsBalloon() && !shows("Claim!"));
    playScript("shot events-city.png");
    passDays(1);
    // Logs in again on the second day, before its reward is expected.
    reconnect();
    EXPECT_TRUE(shows("Claim!") && showsBalloon());
    KovTaskManager::sharedInstance()->fetchReward(kSecondDay);
    run(0.3f);
    EXPECT_FALSE(shows(kCorner) || showsBalloon());
}

TEST_F(EventNewsTest, TheyGoWithTheirEvent) {
    enterAt(20);
    passDays(14);
    EXPECT_FALSE(shows(kCorner) || showsBalloon());
}

TEST_F(EventNewsTest, RedDotsAndTheGiftButtonFollow) {
    enterAt(1);
    features().rewards = [](const auto&, const auto&) {};
    for (const int task : {129400001, 129501001, 129601001}) {  // all that a first login finishes
        KovTaskManager::sharedInstance()->fetchReward(task);
        run(0.2f);
    }
    // With the three rewards fetched, only the unread notice still holds the dot, and reading it
    // clears the dot.
    EXPECT_TRUE(hasRedDot(kEvents));
    events().getActivityByType(KovActivityType::notice)->setRead();
    EXPECT_FALSE(hasRedDot(kEvents) || hasRedDot(kGift));

    server::noteFirstRecharge(session(), player());
    run(0.2f);
    EXPECT_TRUE(hasRedDot(kEvents) && hasRedDot(kGift));
    events().fetchFirstRecharge();
    run(0.2f);
    EXPECT_FALSE(hasRedDot(kEvents) || hasRedDot(kGift));
    passDays(1);
    // The new day brings the dot back, but the gift button is gone once its gift has been fetched.
    EXPECT_TRUE(hasRedDot(kEvents));
    EXPECT_FALSE(shows(kGift));
}

using DoubleDropTest = DetailTest;

TEST_F(DoubleDropTest, SweepAndResultShowTheDoubledLoot) {
    constexpr const char* kTwiceTheFields = "+540";
    // The event began yesterday, so today is its second day.
    player().events.firstDay = server::today() - 1;
    player().bag[kReport] = 1;
    enterCity();
    const int64_t dollars = player().purse[RuvEntity::Coin];
    openDetail(kNormal);
    playScript("tap \"Sweep\" \n until \"OK\" 10 \n shot sweep.png");
    EXPECT_TRUE(shows(kTwiceTheFields));
    open("OK");

    touch(kFight);
    awaitScene(KovLayerIndex::battleScene);
    awaitFight();
    awaitResult();
    playScript("wait 3 \n shot result.png");
    EXPECT_TRUE(shows(kTwiceTheFields));
    // The +540 is already the doubled amount of one win; the sweep and the fight each bring it,
    // 1080 in all.
    EXPECT_EQ(player().purse[RuvEntity::Coin], dollars + 2 * 540);
}

}  // namespace
