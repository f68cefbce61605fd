// Shops and the trader: from the game's request to what it then believes.
#include "server/economy/Shops.h"

#include <algorithm>

#include "Classes/economy/shop/KovShopManager.h"
#include "Item.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "server/State.h"
#include "server/Veteran.h"
#include "server/battle/Battles.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Units.h"
#include "tests/server/ServerBattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kTrader = 120004, kFirstField = 1410001, kHour = 3600;
using Ids = std::vector<int>;

class ServerShopsTest : public ServerBattleTest {
protected:
    void SetUp() override {
        ServerBattleTest::SetUp();
        // Records the hints instead of showing them; check() hands them out.
        features().traderHint = [this](int id) { hints.push_back(id); };
        features().vipLevelUp = [](int) {};
        server::makeVeteran(player());
        // A fixed hour keeps the tests from depending on the time of day: the goods change at
        // certain hours, and the next change after 13:00 is at 18:00.
        waitUntil(13 * kHour);
        resend();
    }

    static KovShopManager& shops() { return *KovShopManager::sharedInstance(); }
    static const KovShop& shop(int id) { return *shops().getShopById(id); }
    void resend() { server::sendPlayerData(session(), player()), run(1); }
    // Moves the clock forward to the given second of the day and never back. From 13:00 (46800) to
    // midnight (0) it adds -46800 + 86400 = 39600 seconds. If that second is now, it adds nothing.
    static void waitUntil(int secondOfDay) {
        const std::tm now = wallClock().local();
        wallClock().advance((secondOfDay - now.tm_hour * kHour - now.tm_min * 60 - now.tm_sec + 86400) % 86400);
    }
    // The spinner ends with the answer; the short run after it leaves time for messages that the
    // server sends along.
    void settle() {
        until([&] { return !spinner; }), run(0.1f);
    }
    void buy(int id, int position) { shops().onBuyItem_Req(id, position), settle(); }
    void renew(int id) { shops().onRefreshShop_Req(id), settle(); }
    int purchaseRefusal(int id, int position) {
        return refusalOf([&] { shops().onBuyItem_Req(id, position); });
    }
    int renewalRefusal(int id) {
        return refusalOf([&] { shops().onRefreshShop_Req(id); });
    }
    // Has the game look for a trader to announce and returns the hints since the last call. Taking
    // them out lets a second call show whether he is announced again.
    Ids check() {
        notifications().post("MSG_SHOP_CheckTemporaryShop");
        return std::exchange(hints, {});
    }

    Ids hints;
};

TEST_F(ServerShopsTest, AnOfferIsSoldOnceAtItsPriceAlsoOverARestart) {
    for (const int id : {kGeneralShop, kArenaShop, kTowerShop}) {
        // A copy, as the purchase changes the offer that the game holds.
        const KovShopProp goods = *shops().getShopProp(id, 3);
        const int money = player().purse[goods.getnCurrencyType()], owned = player().bag[goods.getnTemplateId()];
        buy(id, 3);
        EXPECT_EQ(player().purse[goods.getnCurrencyType()], money - goods.getnCostValue());
        EXPECT_EQ(player().bag[goods.getnTemplateId()], owned + goods.getnItemCount());
        EXPECT_TRUE(shops().getShopProp(id, 3)->getbPurchased());
        EXPECT_EQ(purchaseRefusal(id, 3), Shop_LackSellItem);
    }
    const std::vector<KovShopProp> before = shop(kGeneralShop).getvShopPropList();
    CMD_Shop_STC_Info none;
    // Kind 2 replaces the whole list, so an empty one wipes out all shops that the game remembers.
    none.set_isupdate(2);
    session().push(none), run(0.1f);  // the game knows nothing but what the next server tells
    startServer();
    comeIn();
    ASSERT_EQ(shops().getvShopIdList().size(), 3u);
    EXPECT_EQ(purchaseRefusal(kGeneralShop, 3), Shop_LackSellItem);
    // Compares the whole shelf, so the restarted server must have kept the same goods and the mark
    // on the one that was sold.
    EXPECT_EQ(shop(kGeneralShop).getvShopPropList(), before);
}

TEST_F(ServerShopsTest, WhatIsNotThereOrNotPaidChangesNothing) {
    for (auto& [currency, amount] : player().purse) amount = 0;
    // A shelf has the positions 1 to 8, so 0 and 9 lie just outside. The trader hasn't come, and
    // there is no shop 7. The other cases ask for real offers with an empty purse, and each
    // currency has its own refusal.
    const struct {
        int shop, position, refusal;
    } cases[] = {{kGeneralShop, 0, Shop_LackSellItem},  {kGeneralShop, 9, Shop_LackSellItem},
                 {kTrader, 1, Shop_LackShop},           {7, 1, Shop_LackShop},
                 {kGeneralShop, 1, Character_LessCoin}, {kGeneralShop, 7, Character_LessGold},
                 {kArenaShop, 1, Shop_LessArenaCoin},   {kTowerShop, 1, Tower_LackOfTowerCoin}};
    for (const auto& c : cases)
        EXPECT_EQ(purchaseRefusal(c.shop, c.position), c.refusal) << c.shop << " " << c.position;
    EXPECT_EQ(renewalRefusal(kGeneralShop), Character_LessGold);
    EXPECT_EQ(renewalRefusal(kArenaShop), Shop_LessArenaCoin);
    EXPECT_EQ(renewalRefusal(kTrader), Shop_LackShop);

    CMD_Shop_CTS_Info question;
    question.set_shop_id(7);
    std::optional<CMD_Shop_STC_Info> list;
    request(owner, question).answer<CMD_Shop_STC_Info>([&](const auto& answer) { list = answer; }).send();
    settle();
    // An unknown shop is answered with an empty list and not with a refusal.
    EXPECT_TRUE(list && list->isupdate() == 0 && list->shop_list().empty());
}

TEST_F(ServerShopsTest, RenewalsCostWhatTheGameAnnouncesAndAreCountedByTheDay) {
    buy(kGeneralShop, 1);
    // The price doubles up to 80 and then stays there, so the fifth renewal costs as much as the
    // fourth. The price that the game shows is compared with the gold that the server takes.
    for (const int price : {10, 20, 40, 80, 80}) {
        EXPECT_EQ(shops().getRefreshTemplate(kGeneralShop, shop(kGeneralShop).getnRefreshCount())->getnCostValue(),
                  price);
        const int gold = player().purse[Gold];
        renew(kGeneralShop);
        EXPECT_EQ(gold - player().purse[Gold], price);
    }
    // A renewal puts out new goods, so the mark of the earlier purchase is gone.
    EXPECT_FALSE(shops().getShopProp(kGeneralShop, 1)->getbPurchased());
    EXPECT_EQ(shop(kGeneralShop).getsRefreshTime(), "18:00");
    EXPECT_EQ(shops().getRefreshTemplate(7, 0), nullptr);

    // Midnight resets the count, while the goods themselves change next at 9:00.
    waitUntil(0);
    run(2);
    EXPECT_EQ(shop(kGeneralShop).getnRefreshCount(), 0);
    EXPECT_EQ(shop(kGeneralShop).getsRefreshTime(), "9:00");
}

TEST_F(ServerShopsTest, GoodsRenewAtTheirHourAndNobodyBuysWhatHeHasNotSeen) {
    buy(kGeneralShop, 1);
    buy(kArenaShop, 1);
    // Three seconds before the change: after 1.1 seconds the old goods must still be there, and
    // after four more the new ones.
    waitUntil(18 * kHour - 3);
    run(1.1f);
    EXPECT_TRUE(shops().getShopProp(kGeneralShop, 1)->getbPurchased());
    run(4);
    EXPECT_FALSE(spinner || shops().getShopProp(kGeneralShop, 1)->getbPurchased());
    EXPECT_EQ(shop(kGeneralShop).getsRefreshTime(), "21:00");
    EXPECT_TRUE(shops().getShopProp(kArenaShop, 1)->getbPurchased());

    const auto purse = player().purse;
    // Lets the goods run out on the server while the game still shows the old ones. The purchase
    // must then be refused and the new goods sent, and the renewal must not cost anything, as the
    // purse at the end shows.
    player().shops.open[kArenaShop].until = player().shops.open[kTowerShop].until = wallClock().seconds();
    buy(kArenaShop, 2);
    EXPECT_EQ(refusals, Ids{Shop_LackSellItem});
    EXPECT_FALSE(shops().getShopProp(kArenaShop, 1)->getbPurchased());
    renew(kTowerShop);
    EXPECT_EQ(player().purse, purse);
}

TEST_F(ServerShopsTest, TheTraderComesAfterSomeWinsIsAnnouncedOnceAndStaysAnHour) {
    // Two wins are missing. The first win leaves one, and neither the lost fight nor the random
    // encounter after it may bring the trader.
    player().shops.wins = server::setting("TraderAfterWins") - 2;
    win(kFirstField);
    report(challenge(kFirstField), false, 0);
    server::openPveBattle(session(), player(), BST_Random, server::encounterOn(kFirstField));
    report(player().battle.guid, true, 0);  // no way back from it would announce him
    EXPECT_EQ(check(), Ids{});
    win(kFirstField);
    EXPECT_EQ(check(), Ids{kTrader});
    EXPECT_EQ(check(), Ids{});

    resend();
    buy(kTrader, 1);
    renew(kTrader);
    // Another win while he is there neither announces him again nor brings a second one.
    win(kFirstField);
    EXPECT_EQ(check(), Ids{});
    // Buying, renewing and winning don't change his hour; the six seconds allow for the time that
    // the steps above took.
    EXPECT_NEAR(shops().getTemporaryShopRestTime(kTrader), kHour, 6);
    wallClock().advance(kHour);
    run(1.1f);
    EXPECT_EQ(shops().getTemporaryShopRestTime(kTrader), -1);
    buy(kTrader, 2);
    EXPECT_EQ(refusals, Ids{Shop_LackShop});
    win(kFirstField);
    EXPECT_EQ(shops().getShopById(kTrader), nullptr);
}

TEST_F(ServerShopsTest, ShopsOpenWithTheLevelAndATraderOfTheSameRewardIsStillAnnounced) {
    // Begins at the given level without experience or shops and grants just what the next level
    // takes, together with VIP experience in the same reward. So rise(15) ends at level 16, where
    // the last of the shops opens and the trader comes too.
    const auto rise = [&](int from) {
        player().level = from, player().exp = player().vipExp = 0;
        player().shops = {};
        resend();
        server::give(session(), player(),
                     {{VIPExp, 60}, {CharacterExp, server::expOfLevel("Cmad_LevelUpConfig", from)}});
        run(1);
        return shops().getvShopIdList();
    };
    EXPECT_EQ(rise(2), Ids{});
    EXPECT_EQ(rise(3), Ids{kGeneralShop});
    EXPECT_EQ(rise(8), (Ids{kGeneralShop, kArenaShop}));
    EXPECT_EQ(check(), Ids{});
    EXPECT_EQ(rise(15), (Ids{kGeneralShop, kArenaShop, kTowerShop, kTrader}));
    EXPECT_EQ(check(), Ids{kTrader});
}

TEST_F(ServerShopsTest, EveryLevelHasFullShelvesAndNothingSellsForMoreThanItCosts) {
    for (int level = 16; level <= 60; ++level) {
        player().level = level;
        player().shops = {};
        server::sendShops(session(), player());
        // Brings the trader as well, so that his shelf is counted with the others.
        server::mayBringTrader(session(), player(), server::Occasion::vipRise);
        for (const auto& [id, shelf] : player().shops.open) EXPECT_EQ(shelf.offers.size(), 8u) << level;
    }
    for (const TableRow& offer : server::table("Shop_StockConfig")) {
        // What the whole offer brings when sold again: five pieces at 100 coins are worth 500, so
        // the offer must cost at least 501. Offers in other currencies aren't compared.
        const int worth =
            server::table("Prop_ItemPrototype").find("Id", offer.i("ItemId")).i("Coin") * offer.i("Count");
        EXPECT_TRUE(offer.i("CostType") != Coin || offer.i("CostValue") > worth) << offer.i("Id");
    }
}

// What other servers may send.
TEST_F(ServerShopsTest, ListsReplaceAddAndUpdate) {
    struct Entry {
        int id, seconds;
        bool isPermanent;
    };
    // Sends a list made by hand and returns the shops that the game then knows. Kind 2 replaces
    // all shops, 1 adds or replaces those it names, and 0 changes only shops that are already
    // known.
    const auto send = [&](int kind, std::vector<Entry> entries) {
        CMD_Shop_STC_Info list;
        list.set_isupdate(kind);
        for (const Entry& entry : entries) {
            Shop& record = *list.add_shop_list();
            record.set_shop_id(entry.id), record.set_permanent(entry.isPermanent), record.set_freshtime(entry.seconds);
            record.set_freshcount(0), record.set_showtime("");
            // The positions are out of order on purpose, because the game has to sort them.
            for (const int position : {3, 1, 2}) {
                ShopItem& item = *record.add_item_list();
                item.set_template_id(105001), item.set_count(1), item.set_costtype(1), item.set_costvalue(1);
                item.set_position(position), item.set_purchased(false);
            }
        }
        session().push(list);
        run(0.1f);
        return shops().getvShopIdList();
    };
    std::string news;
    notifications().observe(owner, "MSG_SHOP_OpenTemporaryShop", [&](Object*) { news += "open "; });
    notifications().observe(owner, "MSG_SHOP_CloseTemporaryShop", [&](Object*) { news += "close "; });

    EXPECT_EQ(send(2, {}), Ids{});
    EXPECT_EQ(send(0, {{kGeneralShop, 50, true}}), Ids{});
    EXPECT_EQ(send(2, {{kTrader, 2, false}}), Ids{kTrader});
    EXPECT_EQ(check(), Ids{}) << "a whole list announces nothing";
    // The trader's two seconds are replaced by 50. The general shop has 0 seconds but is
    // permanent, so it stays.
    EXPECT_EQ(send(1, {{kTrader, 50, false}, {kGeneralShop, 0, true}}), (Ids{kGeneralShop, kTrader}));
    EXPECT_EQ(check(), Ids{}) << "he isn't the last";
    EXPECT_EQ(std::exchange(news, {}), "open open ");
    for (size_t n = 0; n < 3; ++n) EXPECT_EQ(shop(kTrader).getvShopPropList().at(n).getnPosition(), n + 1);

    requests.clear();
    // Four seconds are longer than the first countdown of two. Had it gone on, the trader would
    // have vanished or the game would have asked for him.
    run(4);
    EXPECT_NE(shops().getShopById(kTrader), nullptr) << "the countdown of the first has gone with it";
    EXPECT_TRUE(std::none_of(requests.begin(), requests.end(), [](const Frame& f) { return f.code == Shop_CTS_INFO; }));
    // For a shop that isn't permanent, 0 seconds mean that it closes.
    EXPECT_EQ(send(1, {{kTrader, 0, false}}), Ids{kGeneralShop});
    EXPECT_EQ(check(), Ids{}) << "he has left";
    EXPECT_EQ(news, "close ");
}

}  // namespace
