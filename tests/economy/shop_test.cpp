// The shops as the player meets them: buying, renewing, selling junk, and the trader's visit.
#include <algorithm>

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/economy/shop/KovAutoSaleLayer.h"
#include "Classes/economy/shop/KovShopManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Item.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "server/economy/Shops.h"
#include "server/machinery/Tables.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

constexpr int kTrader = 120004, kSpoon = 105011, kDuck = 105012, kManual = 105003, kDrink = 105006;
constexpr const char* kSoldOut = "Shop_SoldOut.png";

// Extends the battle fixture because one test has to win a fight before the trader turns up. The
// helpers tap by the names that the game itself shows, and the server's player is read and changed
// directly to set up a case or check its outcome.
class ShopTest : public BattleTest {
protected:
    // The bag is filled before the login, so the game receives it on entering. Junk in it brings
    // the sale popup up over the shop; with an empty bag the shop is free to use at once.
    void open(std::map<int, int> bag = {}, Size screen = {1136, 640}) {
        prepare(20);
        player().bag = std::move(bag);
        enterCity(screen);
        touch("Main_Shop_N.png");
    }
    void meetTrader() {
        server::mayBringTrader(session(), player(), server::Occasion::vipRise);
        // Lets the server's news of the trader arrive before the notification is posted.
        run(0.1f);
        notifications().post("MSG_SHOP_CheckTemporaryShop");
        playScript("wait 0.5 \n tap \"A trader\" \n until \"He leaves in\" \n wait 0.3");
    }
    // Looks up what is on offer now, so a test need not know which goods the server chose.
    // Positions count from 1, and the shop and the position must exist, as the results are used
    // unchecked.
    static std::string nameAt(int shop, int position) {
        const int item = KovShopManager::sharedInstance()->getShopProp(shop, position)->getnTemplateId();
        return KovPropManager::sharedInstance()->getPropById(item)->getsFullName();
    }
    void choose(const std::string& name) { touch(name), run(0.3f); }
    void agree() { touch("OK"), run(0.4f); }
    // The clock jumps while the game is in the background, so hours pass without being played. The
    // two seconds after the return leave time to catch up with the server.
    void stayAway(int seconds) {
        playScript("background");
        wallClock().advance(seconds);
        playScript("foreground \n wait 2");
    }
    static void shot(const std::string& name) { playScript("shot " + name + ".png"); }
    static Index top() { return scenes().getCurrentPopupLayerIndex(); }
    long sent(int32_t code) const {
        return std::count_if(requests.begin(), requests.end(), [=](const Frame& frame) { return frame.code == code; });
    }
};

TEST_F(ShopTest, JunkIsSoldAndGoodsAreBoughtAndRenewed) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        const std::string size = "_" + std::to_string(static_cast<int>(screen.width));
        open({{kSpoon, 5}, {kDuck, 1}, {kManual, 2}}, screen);
        // Five spoons and one duck are worth 1500 together. The manuals are not junk: they must
        // neither be listed here nor be gone from the bag after the sale.
        EXPECT_TRUE(shows("X5") && shows("1500"));
        shot("1-junk" + size);
        playScript("tap \"OK\" \n until \"Sold!\" \n gone \"Sold!\"");
        EXPECT_EQ(player().purse[Coin], 51500);
        EXPECT_EQ(player().bag, (std::map<int, int>{{kManual, 2}}));
        EXPECT_EQ(top(), Index::none);
        shot("2-shop" + size);

        choose(nameAt(kGeneralShop, 3));
        EXPECT_TRUE(shows("Buy 1 for"));
        shot("3-gear" + size);
        choose("Cancel");
        playScript("drag 900 300 200 300 0.3 \n wait 1.5");
        // The place is remembered after scrolling has come to rest. A purchase redraws the goods,
        // and the list must not jump back to its start when it does.
        const float scrolledTo = boxOf("Energy drink").x;
        choose("Energy drink");
        shot("4-supply" + size);
        agree();
        EXPECT_EQ(player().bag[kDrink], 1);
        EXPECT_TRUE(shows(kSoldOut) && shows("1160"));
        EXPECT_FLOAT_EQ(boxOf("Energy drink").x, scrolledTo);
        shot("5-bought" + size);
        playScript("tap \"Energy drink\" \n until \"bought this already\" \n gone \"bought this already\"");

        choose("Refresh");
        EXPECT_TRUE(shows("Get new goods now for 10 gold?\nRefreshed today: 0"));
        shot("6-renewal" + size);
        agree();
        // Renewing costs 10 of the 1160 gold left after the drink, and it puts goods on offer
        // again where one was sold out.
        EXPECT_TRUE(!shows(kSoldOut) && shows("1150"));
        touch("Tower");
        EXPECT_TRUE(shows(nameAt(kTowerShop, 1)));
        touch("Public_Btn_FanHui_N.png");
        EXPECT_EQ(views(), std::vector{Index::mainView});
    }
}

TEST_F(ShopTest, ArenaAndTowerShowTheirOwnCoins) {
    prepare(20);
    // Set before the login, so the game knows the amount when the shop opens. The cartridge costs
    // 240: 12345 - 240 = 12105.
    player().purse[ArenaCoin] = 12345;
    enterCity();
    features().shop(kArenaShop);
    run(0.3f);
    EXPECT_EQ(top(), Index::none) << "he has no junk";
    choose("Golden cartridge");
    agree();
    EXPECT_TRUE(shows("12105"));
    shot("arena");
    touch("Tower");
    // The other tab must show neither the arena's balance nor its sold-out mark.
    EXPECT_FALSE(shows("12105") || shows(kSoldOut));
    shot("tower");
    playScript("tap \"Star badge\" \n wait 0.5 \n tap \"OK\" \n until \"Not enough tower coins.\"");
    playScript("gone \"Not enough tower coins.\" \n tap \"Menu_Show_N.png\" \n wait 1");
    EXPECT_TRUE(shows("Menu_Bag_N.png"));
}

TEST_F(ShopTest, TheTraderComesAndLeavesAndNothingElseIsPaidFor) {
    open();
    meetTrader();
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::shop}));
    shot("trader");
    // Builds the line from the time the manager holds at the moment of the call: 125 seconds give
    // "He leaves in 2:05". Calling it again after the reconnect shows that the countdown went on
    // and was not merely kept.
    const auto timeLeft = [] {
        const int seconds = KovShopManager::sharedInstance()->getTemporaryShopRestTime(kTrader);
        return formatText("He leaves in %d:%02d", {seconds / 60, seconds % 60});
    };
    const std::string before = timeLeft();
    reconnect();
    run(2);
    EXPECT_TRUE(shows(timeLeft()) && !shows(before));

    const auto purse = player().purse;
    // The purchase popup is open when the hour passes and the trader goes. OK must then close it
    // without an order, and the view falls back to a shop that is still there.
    choose(nameAt(kTrader, 1));
    stayAway(3600);
    EXPECT_FALSE(shows("Trader"));
    agree();
    EXPECT_EQ(top(), Index::none);
    EXPECT_EQ(sent(Shop_CTS_BUYITEM), 0);
    EXPECT_TRUE(shows("Manual"));

    meetTrader();
    // The same absence with the renewal popup open: here the player is told that the shop is
    // closed, and the purse equals the copy taken before both visits.
    choose("Refresh");
    stayAway(3600);
    playScript("tap \"OK\" \n until \"This shop is closed.\"");
    EXPECT_EQ(player().purse, purse);
}

TEST_F(ShopTest, TheTraderOfAWonBattleWaitsAtTheMap) {
    constexpr int kFirstField = 1410001;
    // One win short of the number the setting asks for, so the fight below is the one that brings
    // the trader.
    player().shops.wins = server::setting("TraderAfterWins") - 1;
    enterCity();
    features().battleFieldMap({campaign().getBattleFieldById(kFirstField)->getpChapter()->getnId(), 0});
    challenge(kFirstField), awaitFight(), awaitResult(), run(2);
    // The trader must not push in front of the result. His hint is expected only once the main
    // scene is back.
    EXPECT_EQ(top(), Index::battleResult);
    touch("OK"), awaitScene(Index::mainScene), run(0.5f);
    ASSERT_EQ(top(), Index::openHint);
    shot("hint");
    playScript("tap \"A trader\" \n until \"He leaves in\" \n wait 0.3");
    // The battle may have left junk in the bag, and then the sale popup lies over the trader's
    // goods and would catch the next tap.
    if (top() == Index::autoSale) touch("Public_V2_Btn_GuanBi_N.png");
    choose(nameAt(kTrader, 1));
    agree();
    EXPECT_TRUE(shows(kSoldOut));
    touch("Public_Btn_FanHui_N.png");
    // Leaving the shop leads back to the map the player came from, not to the bare city.
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::battleField}));
    EXPECT_EQ(top(), Index::none);
}

TEST_F(ShopTest, GoodsThatChangeBehindThePopupAreNotBought) {
    open();
    choose("Manual");
    std::vector<int>& offers = player().shops.open[kGeneralShop].offers;
    // Changes the offer on the server while the popup still shows the old one. OK must not buy
    // something other than what the player read, so the popup closes and no order goes out.
    --offers[0];  // the same item for younger commanders: fewer, for less
    server::updateShops(session(), player());
    run(0.1f);
    agree();
    EXPECT_EQ(top(), Index::none);
    EXPECT_EQ(sent(Shop_CTS_BUYITEM), 0);

    choose("Manual");
    stayAway(86400);  // over midnight and several renewals
    choose("Cancel");
    choose("Manual");
    agree();
    // The popup opened after the renewals holds the current goods, and one purchase brings 10
    // manuals into an empty bag.
    EXPECT_EQ(player().bag[kManual], 10);
}

TEST_F(ShopTest, RefusalsSilenceAndACutLineLeaveItUsable) {
    open({{kSpoon, 5}});
    refuseNext(ITEM_CTS_DELETEITEM, Item_LessItemCount);
    agree();
    EXPECT_EQ(top(), Index::autoSale);
    // After the reconnect the game finds no spoons left, so OK only closes the popup. The count of
    // 1 below is the refused request; a second one would try to sell goods that are gone.
    player().bag.clear();  // sold, but the answer is lost
    reconnect();
    agree();
    EXPECT_EQ(top(), Index::none);
    EXPECT_EQ(sent(ITEM_CTS_DELETEITEM), 1);

    player().purse[Coin] = 0;
    choose("Manual");
    agree();
    EXPECT_TRUE(shows(text("Lack_Of_Coin")));
    choose("Cancel");

    player().purse[ArenaCoin] = 500;
    touch("Arena");
    withholdNext(Shop_CTS_REFRESHBUYITEM);
    choose("Refresh");
    agree();
    // The script is meant to fail here: while the answer is outstanding, the waiting layer lies
    // over the tabs and takes the tap. The reconnect must lift it.
    EXPECT_NE(failureOf("tap \"Tower\"").find("under a KovWaitNetLayer"), std::string::npos);
    reconnect();
    EXPECT_TRUE(shows("Golden cartridge")) << "the tab stays";
    // The order is lost with the line, so the cartridge is still for sale afterwards. Only the
    // second attempt is paid: 500 - 240 = 260.
    cutNext(Shop_CTS_BUYITEM);
    choose("Golden cartridge");
    agree();
    run(4);
    EXPECT_FALSE(shows(kSoldOut));
    choose("Golden cartridge");
    agree();
    EXPECT_TRUE(shows(kSoldOut));
    EXPECT_EQ(player().purse[ArenaCoin], 260);
}

TEST_F(ShopTest, AnotherAccountHasItsOwnShops) {
    open();
    meetTrader();
    // A weak reference does not keep the view alive, so it turns empty only if nothing else still
    // holds the old shop after the return to the login.
    const Weak<Node> view = scenes().getCurrentView();
    scenes().backToLoginScene();
    run(2);
    EXPECT_FALSE(view);
    EXPECT_TRUE(KovShopManager::sharedInstance()->getvShopIdList().empty());  // the next list would hide a leftover
    prepare(4);
    touch("Login_GO_N.png");
    awaitScene(Index::mainScene);
    touch("Main_Shop_N.png");
    EXPECT_TRUE(shows("Manual"));
    EXPECT_FALSE(shows("Trader") || shows("Arena"));
}

TEST_F(ShopTest, WhatNoTableKnowsIsLeftOutAndNoShopAtAllCanBeLeft) {
    open();
    CMD_Shop_STC_Info list;
    list.set_isupdate(2);
    for (const int id : {99, kGeneralShop}) {
        Shop& shop = *list.add_shop_list();
        shop.set_shop_id(id), shop.set_permanent(true), shop.set_freshtime(500);
        shop.set_freshcount(0), shop.set_showtime("noon");
        // Each shop gets an unknown item at position 1 and the drink at position 2. The known shop
        // has to keep its drink although the entry before it is dropped.
        for (const int template_id : {77, kDrink}) {
            ShopItem& item = *shop.add_item_list();
            item.set_template_id(template_id), item.set_count(1), item.set_costtype(LeagueCoin), item.set_costvalue(5);
            item.set_position(shop.item_list_size()), item.set_purchased(false);
        }
    }
    // The warnings are announced before the push that causes them.
    expectWarning("99");
    expectWarning("77");
    push(list);
    EXPECT_TRUE(shows("New goods at noon"));
    choose("Energy drink");
    playScript("tap 20 320 \n wait 0.4");
    EXPECT_EQ(top(), Index::none);

    // With no shop left there is nothing to select or renew, yet the back button must still lead
    // out.
    list.clear_shop_list();
    push(list);
    EXPECT_TRUE(shows("All shops are closed.") && !shows("Refresh"));
    shot("closed");
    touch("Public_Btn_FanHui_N.png");
    EXPECT_EQ(views(), std::vector{Index::mainView});
}

TEST_F(ShopTest, MuchJunkScrolls) {
    enterCity();
    KovAutoSaleLayer::Junk junk;
    // Seven kinds are handed straight to the popup, without a bag, to get more rows than fit. The
    // drag moves the finger upwards and so brings the lower rows into sight.
    for (int id = 112003; id <= 112009; ++id) junk.push_back(KovPropManager::sharedInstance()->getPropById(id));
    scenes().pushPopupLayer(KovAutoSaleLayer::create(junk));
    run(0.1f);
    EXPECT_TRUE(shows("Drone handbook") && !shows("Howitzer handbook"));
    shot("much");
    playScript("drag 568 280 568 420 0.2 \n wait 1");
    EXPECT_TRUE(shows("Howitzer handbook"));
}

}  // namespace
