// The recharge screen, and the news of a VIP level.
#include "Classes/economy/vip/KovRechargeLayer.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/player/items/KovReward.h"
#include "engine/base/Notifications.h"
#include "server/State.h"
#include "server/economy/Payment.h"
#include "server/player/Goods.h"
#include "tests/support/CityTest.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

constexpr int kMonthCard = 1, kUltimateCard = 2, kHandful = 3, kPocket = 4;
constexpr const char *kClose = "Public_V2_Btn_GuanBi_N.png", *kBack = "Public_Btn_FanHui_N.png";

class VipTest : public CityTest {
protected:
    static KovRechargeManager& recharge() { return *KovRechargeManager::sharedInstance(); }
    static Index top() { return scenes().getCurrentPopupLayerIndex(); }

    // Below the trader's level, so that his hint stays away.
    void enterAsNewcomer(int vipExp, Size screen = {1136, 640}) {
        prepare(5);
        player().vipExp = vipExp;
        enterCity(screen);
    }
    void open(KovRechargeLayer* view) { scenes().pushView(view), run(0.1f); }

    void pay(int good) {
        // Credits the payment on the server's side and closes the thanks that follow. The news of
        // a new level may then lie on top, which the caller has to close.
        server::creditPayment(session(), player(), good);
        playScript("until \"You\"\nwait 0.5\ntap \"OK\"\nwait 0.5");
    }

    // The ids of the tiles in sight, as they are read.
    static std::string goods() {
        const std::string stem = "Recharge_Goods_";
        // The map does the sorting: the negated y puts the upper row first, and x orders the tiles
        // within it. Only one character is taken from each name, so this works for ids of one
        // digit.
        std::map<std::pair<float, float>, char> byPlace;
        for (const StageItem& item : readStage()) {
            if (item.picture.rfind(stem, 0) == 0) byPlace[{-item.box.y, item.box.x}] = item.picture[stem.size()];
        }
        std::string ids;
        for (const auto& [at, id] : byPlace) ids += id;
        return ids;
    }

    // The arrows are animations; they stand at the height of the tab's middle.
    void leaf(int step) {
        const Rect tab = boxOf("Image/Public/BG/Public_V2_XinXiKuang07.png");
        // Only the sign of step counts: below 0 it taps at 4 % of the tab's width, otherwise at 96
        // %.
        const Point at = toScreen({tab.x + tab.width * (step < 0 ? 0.04f : 0.96f), tab.y + tab.height / 2});
        tap(at.x, at.y);
        run(0.1f);
    }
};

TEST_F(VipTest, TheOpenListFollowsEachPayment) {
    enterAsNewcomer(0);
    open(KovRechargeLayer::create());
    playScript("shot goods.png");
    for (const char* words :
         {"VIP.0", "0 / 60", "VIP.1", "Each day 100 gold", "Ultimate card: 30 EUR", "+60 free", "+300 free"})
        EXPECT_TRUE(shows(words)) << words;
    touch("Recharge_Goods_4.png");
    EXPECT_TRUE(shows(kNotOpen));
    run(2);

    // The payment brings level 1 and uses up the tile's bonus of 60. With 60 of 300 points, 240
    // are still missing.
    pay(kHandful);
    ASSERT_EQ(top(), Index::vipLevelup);
    playScript("shot first-level.png");
    touch(kClose);
    EXPECT_FALSE(shows("+60 free"));
    EXPECT_TRUE(shows("60 / 300") && shows("240") && shows("VIP.2"));

    pay(kPocket);
    touch(kClose);
    EXPECT_TRUE(shows("+20 free") && !shows("+300 free"));
    pay(kMonthCard);
    EXPECT_EQ(top(), Index::none);
    EXPECT_TRUE(shows("Days left: 30"));
    EXPECT_EQ(goods().substr(0, 6), "123456");
    pay(kUltimateCard);
    touch(kClose);
    // The paid ultimate card leaves the list and the tiles behind it close up: 123456 becomes
    // 134567.
    EXPECT_EQ(goods(), "134567");
    playScript("shot paid.png");

    touch(kBack);
    EXPECT_EQ(views(), std::vector{Index::mainView});
    touch("Main_Vip_N.png");
    EXPECT_TRUE(shows(kNotOpen));
}

TEST_F(VipTest, ADragFromATileScrollsAndAReconnectKeepsThePlace) {
    enterAsNewcomer(120);
    open(KovRechargeLayer::create());
    // The drag begins on a tile; had it counted as a touch, the notice that a tapped tile brings
    // would show.
    playScript("drag 450 120 450 400 0.3");
    EXPECT_FALSE(shows(kNotOpen));
    playScript("wait 2\nshot last-row.png");
    const float height = boxOf("Recharge_Goods_7.png").y;
    reconnect();
    EXPECT_EQ(boxOf("Recharge_Goods_7.png").y, height);
    EXPECT_FALSE(shows("Recharge_Goods_8.png"));
    EXPECT_EQ(top(), Index::none);
}

TEST_F(VipTest, ReviewersSeeNoCardsButGoodsOfTheirOwn) {
    enterAsNewcomer(0, {2400, 1080});
    scenes().setbIsAppstoreAudit(true);
    std::vector<KovRechargeGood> all = recharge().getvGoods();
    all.back().setnOrder(3);  // as the handful, whose id is lower
    // Turned round so that the screen has to sort for itself. Goods 3 and 8 share order 3 and the
    // lower id goes first, while cards 1 and 2 are left out, which gives 384567.
    std::reverse(all.begin(), all.end());
    recharge().setvGoods(all);
    open(KovRechargeLayer::create());
    playScript("shot review.png");
    EXPECT_EQ(goods(), "384567");
}

TEST_F(VipTest, ThePagesBeginAtThePlayersLevelAndReturnToIt) {
    enterAsNewcomer(0, {2048, 1536});
    open(KovRechargeLayer::createVipLayer());
    playScript("shot first-page.png");
    EXPECT_TRUE(shows("Recharge") && !shows("Perks") && goods().empty());
    leaf(-1);
    EXPECT_TRUE(shows("1/8") && shows("Auto battle from the first day"));
    // Seven steps lead from page 1 to page 8; the eighth must stop there, just as the step back
    // did at page 1.
    for (int n = 0; n < 8; ++n) leaf(1);
    EXPECT_TRUE(shows("8/8") && shows("Our deepest respect"));
    leaf(-1);
    EXPECT_TRUE(shows("7/8"));

    pay(kPocket);
    touch(kClose);
    // The new level pulls the pages from 7 back to 2, the level reached.
    EXPECT_TRUE(shows("2/8") && shows("Recharge"));

    player().vipExp = 30000;
    reconnect();
    playScript("shot highest.png");
    EXPECT_TRUE(shows("8/8") && shows("Highest level") && !shows("Buy another"));
    touch("Recharge");
    EXPECT_TRUE(shows("Perks") && !shows("8/8") && !goods().empty());
}

TEST_F(VipTest, ARiseBringsItsPopupBesidesTheRewardsAndTheNewLimits) {
    enterAsNewcomer(60);
    int asked = 0;
    notifications().observe(owner, "MSG_SHOP_CheckTemporaryShop", [&](Object*) { ++asked; });
    int refills = 0, exchanges = 0;
    observe<CMD_STAMINA_STC_SENDSTAMINAINFO>(owner, [&](const auto& info) { refills = info.totalcount(); });
    observe<CMD_GOLDHAND_STC_GOLDHANDINFO>(owner, [&](const auto& info) { exchanges = info.info().tottime(); });

    server::give(session(), player(), {{VIPExp, 1000}});  // from 1 to 3
    // Both rises come before a popup is looked at; 60 + 1000 + 7000 points are told as one rise to
    // level 6.
    server::give(session(), player(), {{VIPExp, 7000}});  // and on to 6
    run(0.2f);
    EXPECT_EQ(std::pair(refills, exchanges), std::pair(7, 17));
    KovReward reward;
    reward.setnType(VIPExp);
    reward.setnCount(8000);
    // The rewards are shown first, and the news of the level waits until they are gone.
    features().rewards({reward}, "A gift");
    playScript("wait 0.5\ntap \"OK\"\ngone \"A gift\"\nshot sixth-level.png");
    for (const char* words : {"A fifth mine", "Stamina refills per day:", "17"})
        EXPECT_GT(boxOf(words).height, 20) << words << " has no style";
    // The shop is asked for only as popups close: not while the news stands, once when it gives
    // way to the hint, and again when the hint goes.
    EXPECT_EQ(asked, 0);
    EXPECT_EQ(boxOf("Draw from the red card box").x, boxOf("A fourth mine").x);

    touch(kClose);
    EXPECT_TRUE(shows("The red card box shows itself") && !shows("A fifth mine"));
    EXPECT_EQ(asked, 1);
    tap(60, 320);
    EXPECT_EQ(top(), Index::none);
    EXPECT_EQ(asked, 2);
}

TEST_F(VipTest, APaymentOfThePlayersAbsenceIsToldInTheCityAndBringsTheTrader) {
    // The payment is noted before the player logs in, so she is saved first for the note to have
    // an account to refer to. An empty answer means that the note was accepted.
    server->players.save();
    ASSERT_EQ(server::leavePaymentNote("Ada:7"), "");
    RoadTest::enterCity();
    playScript("until \"You got 6560 gold and 3280 VIP\" 10\nwait 0.5\nshot thanks.png\ntap \"OK\"\nwait 0.5");
    ASSERT_EQ(top(), Index::vipLevelup);
    touch(kClose);
    EXPECT_EQ(top(), Index::openHint);
}

TEST_F(VipTest, WithoutTablesTheScreensAreEmptyAndCanBeLeft) {
    enterCity();
    // The tables are emptied before the screens open, so these have to cope with no tiles, no
    // pages and a highest level of 0. The two warnings are announced before the calls that raise
    // them.
    recharge().setvGoods({});
    recharge().setvPrivileges({});
    recharge().setnVipMaxLevel(0);
    expectWarning("level 1 has no page");
    expectWarning("level 9 has no page");
    open(KovRechargeLayer::create());
    touch("Perks");
    leaf(1);
    features().vipLevelUp(9);
    playScript("shot empty.png");
    touch(kClose);
    touch(kBack);
    EXPECT_EQ(views(), std::vector{Index::mainView});
}

}  // namespace
