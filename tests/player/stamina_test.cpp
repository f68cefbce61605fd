// Points that come back by themselves, and stamina for gold.
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/player/Supplies.h"
#include "tests/support/PlayScript.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

TEST(RegenerationTest, PointsComeBackByTheClock) {
    // Seconds since the start, the points expected then, and the seconds until the last missing
    // point arrives.
    struct Moment {
        double at;
        int points, untilFull;
    };
    // `next` is the time to the first point, and `interval` that between the later ones. In the
    // first case 3 points are missing: 100 + 2 * 300 = 700 seconds. At 399 there are still 8, and
    // the ninth comes at 400. In the second case the 12 points above the limit are kept and do not
    // grow.
    const struct {
        int points, limit, interval, next;
        std::vector<Moment> moments;
    } cases[] = {
        {7, 10, 300, 100, {{0, 7, 700}, {99, 7, 601}, {100, 8, 600}, {399, 8, 301}, {400, 9, 300}, {700, 10, 0}}},
        {12, 10, 300, 0, {{0, 12, 0}, {9999, 12, 0}}},
        {8, 10, 300, 0, {{0, 9, 300}, {300, 10, 0}}},  // the next one is due
        {3, 10, 0, 50, {{9999, 3, 0}}},                // nothing grows without an interval
        {0, 0, 300, 10, {{9999, 0, 0}}},
    };
    for (const auto& c : cases) {
        // Set back for each case, because the moments of the one before have moved the clock on.
        wallClock().set(1000000);
        Regeneration supply;
        supply.start(c.points, c.limit, c.interval, c.next);
        for (const Moment& moment : c.moments) {
            // Sets the clock without running anything: the points must follow from the time alone.
            wallClock().set(1000000 + moment.at);
            EXPECT_EQ(supply.points(), moment.points) << c.points << " of " << c.limit << " at " << moment.at;
            EXPECT_EQ(supply.untilFull(), moment.untilFull) << c.points << " of " << c.limit << " at " << moment.at;
        }
    }
    // The clock is shared, so it must not stay at a fixed time for the tests that follow.
    wallClock().follow();
}

// Starts each test in the main scene with a player who is logged in. The VIP experience has to be
// set before the login, which brings it to the device.
class StaminaTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        scenes().pushScene(make<KovBaseScene>(KovLayerIndex::mainScene));
        player().vipExp = 300;  // for three purchases a day
        logIn();
    }

    // Sends the server's stamina record to the device. A test that changes the record has to call
    // this, or the game goes on counting from the old one.
    void tell() {
        server->sessions.front().push(server::stamina(player()));
        run(0.1f);
    }

    static KovProtagonistManager& me() { return *KovProtagonistManager::sharedInstance(); }
    static const KovStamina& stamina() { return *me().getpStamina(); }
};

TEST_F(StaminaTest, GameAndServerCountAlike) {
    // The last point came 20 seconds ago, so both sides start in the middle of an interval. Each
    // full interval then brings exactly one point.
    player().stamina = {10, wallClock().seconds() - 20, 0};
    tell();
    for (int points = 11; points < 14; ++points) {
        wallClock().advance(KovJsonManager::getGlobalConfig("AutoAddStaminaTime").i());
        // The server counts when it is told to, while the game reads the clock by itself. No
        // message passes between them in this loop, so equal numbers mean equal rules.
        server::refill(player());
        EXPECT_EQ(player().stamina.points, points);
        EXPECT_EQ(stamina().getnCurrStamina(), points);
    }
}

TEST_F(StaminaTest, GoldBuysStaminaAtARisingPrice) {
    const int gold = me().getnDiamond(), points = stamina().getnCurrStamina();
    EXPECT_EQ(me().getGoldBuyStamaina(), 20);
    // Opens the question and buys nothing yet. The purchase follows from the tap on "OK".
    me().onBuyStamina();
    playScript(
        "until \"Pay 20 gold for 60 stamina?\"\nuntil \"so far today: 0\"\nwait 1\nshot offer.png\ntap \"OK\"\nwait 1");
    EXPECT_EQ(me().getnDiamond(), gold - 20);
    EXPECT_EQ(stamina().getnCurrStamina(), points + 60);

    // One purchase has been made, so the price is now 30, and the gold falls by 20 + 30 = 50 in
    // all. This way in has its own words.
    features().buyStamina();  // because something takes more than there is
    playScript("until \"Not enough stamina. Pay 30 gold for 60 stamina?\"\nwait 1\ntap \"OK\"\nwait 1");
    EXPECT_EQ(me().getnDiamond(), gold - 50);
    EXPECT_EQ(player().stamina.bought, 2);
}

TEST_F(StaminaTest, EachRefusalHasItsWords) {
    // `buy` goes through the checks that come before the question, and `send` goes straight to the
    // request, past the question.
    const auto buy = [] { me().onBuyStamina(); };
    const auto send = [] { me().onBuyStamina_Req(); };
    const int limit = KovJsonManager::getGlobalConfig("StaminaTheoryLimit").i();
    const int highestVip = KovRechargeManager::sharedInstance()->getnVipMaxLevel();
    // The words may be a part of the sentence. At VIP level 0 it names the number of refills, 3 or
    // 1 here, and at the highest level it has no number. With 19 gold the player is one short of
    // the first price.
    const struct {
        std::function<void()> ask;
        int points, bought, vip, gold;
        int refusal;  // the server's, unless the game knows by itself
        const char* words;
    } cases[] = {
        {buy, limit, 0, 0, 100, 0, "You can't hold any more stamina."},
        {buy, 10, 3, 0, 100, 0, "refills (3) are used up."},
        {buy, 10, 3, highestVip, 100, 0, "No refills left today."},
        {send, 10, 0, 0, 19, 0, "Not enough gold."},
        {send, 10, 1, 0, 100, STAMINA_BuyCountLimit, "refills (1) are used up."},
        {send, 10, 0, 0, 100, STAMINA_BeyondLimit, "Your stamina is full."},
        {send, 10, 0, 0, 100, STAMINA_NotEnoughGold, "Not enough gold."},
    };
    for (const auto& c : cases) {
        player().stamina = {c.points, wallClock().seconds(), c.bought};
        tell();
        // Gold and VIP level are set on the device alone, after its stamina has been brought up to
        // date.
        me().setnDiamond(c.gold);
        KovRechargeManager::sharedInstance()->setnVipCurrentLevel(c.vip);
        if (c.refusal) refuseNext(STAMINA_CTS_BUYSTAMINA, c.refusal);
        // Emptied last, so that the count below holds what this attempt has sent: one request if
        // the server is to refuse, none if the game knows by itself.
        requests.clear();
        c.ask();
        playScript("until \"" + std::string(c.words) + "\"");
        EXPECT_EQ(requests.size(), c.refusal ? 1u : 0u) << c.words;
        // Lets the window finish opening before it is removed. If it stayed, the next case would
        // begin under it.
        run(1);
        scenes().popPopupLayer();
    }
    // A plain failure has no words of its own: the spinner must go, but no window may open.
    refuseNext(STAMINA_CTS_BUYSTAMINA, Fail);
    send();
    until([this] { return !spinner; });
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    EXPECT_TRUE(refusals.empty());
}

}  // namespace
