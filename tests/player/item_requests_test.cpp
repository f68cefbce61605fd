// The bag follows the server, and what the player does with his items.
#include <climits>

#include "Classes/framework/Features.h"
#include "Item.pb.h"
#include "tests/player/ManagerTest.h"

using namespace RuvEntity;

namespace {

// Follows items from the server's messages into the client's bag, and from the player's requests
// back to the server. own() replaces the server's bag and dollars and resends them, while tell()
// pushes a single made-up message about items. Requests run through ask(), after which a test
// looks at the refusals, the counts and the messages posted. SetUp() listens for the bag's three
// messages, so posted covers them in every test here.
constexpr int kManual = 105003, kDrink = 105006, kDollars = 105007, kHoard = 105008, kGoldBar = 105009;
constexpr int kScrap = 105021, kFragment = 105041, kComposed = 105023, kPlainGear = 114011, kBetterGear = 114012;

class ItemRequestTest : public ManagerTest {
protected:
    // The base class has to set up first, as listening builds on what it prepares.
    void SetUp() override {
        ManagerTest::SetUp();
        listen({"MSG_PROP_DataUpdated", "MSG_PROP_Sold", "MSG_PROP_Exchange"});
    }

    // The bag is replaced, not added to: an item left out of the map drops to zero at the client.
    void own(std::map<int, int> items, int dollars = 0) {
        player().bag = std::move(items);
        player().purse[Coin] = dollars;
        resend();
    }

    template <class Message>
    void tell(ErrorCode result, const std::map<int, int>& items) {
        Message message;
        message.set_result(result);
        for (const auto& [id, count] : items) {
            ItemInfo& item = *message.add_item_list();
            item.set_template_id(id);
            item.set_count(count);
        }
        // Cleared just before the push, so that posted holds what this message alone set off.
        posted.clear();
        push(message);
    }
};

TEST_F(ItemRequestTest, TheServerTellsTotalsAndLosses) {
    const KovProp* const watched = bag().getPropById(kManual);
    own({{kManual, 5}, {kDrink, 1}});
    EXPECT_EQ(bag().getPropByType(PropType::any).size(), 2u);

    expectWarning("Prop 7 not exist!!!");
    // An update carries totals, so 5 becomes 9 and not 14; the deletion below carries losses, 9 -
    // 2 = 7. The unknown item comes first in the map and must not keep the manual behind it from
    // being handled.
    tell<CMD_ITEM_STC_UPDATEITEM>(Success, {{7, 1}, {kManual, 9}});
    EXPECT_EQ(watched->getnCount(), 9);
    EXPECT_EQ(posted, "PROP_DataUpdated ");
    tell<CMD_ITEM_STC_DELETEITEM>(Success, {{kManual, 2}});
    EXPECT_EQ(watched->getnCount(), 7);
    EXPECT_EQ(posted, "PROP_DataUpdated ");

    // A failed message may still list items. They are ignored, and the result is reported as a
    // refusal.
    tell<CMD_ITEM_STC_UPDATEITEM>(Fail, {{kManual, 1}});
    tell<CMD_ITEM_STC_DELETEITEM>(Item_LessItemCount, {{kManual, 1}});
    EXPECT_EQ(refusals, (Refusals{Fail, Item_LessItemCount}));
    EXPECT_EQ(posted, "");
    EXPECT_EQ(watched->getnCount(), 7);
    EXPECT_EQ(owned(kDrink), 1);

    own({});
    EXPECT_EQ(watched->getnCount(), 0);
}

// Losing INT_MIN would add 2^31 to the one drink, so the count stops at INT_MAX. The manual goes
// from 5 to -2147483642, which still fits, and the second loss stops it at INT_MIN.
TEST_F(ItemRequestTest, CountsStopAtTheEndsOfTheirRange) {
    own({{kManual, 5}, {kDrink, 1}});
    tell<CMD_ITEM_STC_DELETEITEM>(Success, {{kDrink, INT_MIN}, {kManual, INT_MAX}});
    tell<CMD_ITEM_STC_DELETEITEM>(Success, {{kManual, INT_MAX}});
    EXPECT_EQ(owned(kDrink), INT_MAX);
    EXPECT_EQ(owned(kManual), INT_MIN);
}

TEST_F(ItemRequestTest, ItemsSellByThePieceAndByTheStack) {
    own({{kManual, 5}, {kDrink, 2}});
    const KovProp *manual = bag().getPropById(kManual), *drink = bag().getPropById(kDrink);
    EXPECT_EQ(ask([] { bag().removeProp(kManual, 6); }), Refusals{Item_LessItemCount});
    EXPECT_EQ(ask([] { bag().removeProp(kManual, -1); }), Refusals{Fail});
    EXPECT_EQ(posted, "");

    EXPECT_EQ(ask([] { bag().removeProp(kManual, 2); }), accepted);
    EXPECT_EQ(posted, "PROP_DataUpdated PROP_Sold ");
    EXPECT_EQ(owned(kManual), 3);
    EXPECT_EQ(me().getnCoin(), 2 * manual->getnPrice());

    // Given a list, removeProp sells the whole stack of each item. The dollars below include the
    // two manuals sold before, hence five in all.
    EXPECT_EQ(ask([&] { bag().removeProp({manual, drink}); }), accepted);
    EXPECT_TRUE(bag().getPropByType(PropType::any).empty());
    EXPECT_EQ(me().getnCoin(), 5 * manual->getnPrice() + 2 * drink->getnPrice());
}

TEST_F(ItemRequestTest, ItemsAreComposedAndExchanged) {
    const struct {
        int product;
        std::map<int, int> materials;  // for two
        int dollars;
    } cases[] = {{kComposed, {{kFragment, 10}}, 1000}, {kBetterGear, {{kPlainGear, 4}, {kScrap, 6}}, 1000}};
    // The same request serves a composition from one fragment and an exchange of several
    // materials.
    for (const auto& c : cases) {
        const auto make = [&](int count) { return ask([&] { bag().exchangeProp(c.product, count); }); };
        own(c.materials, c.dollars - 1);
        // The number that can be made depends on the materials alone: it stays at 2 though one
        // dollar is missing.
        EXPECT_EQ(bag().getPropById(c.product)->getnExchangeCount(), 2);
        EXPECT_EQ(make(2), Refusals{Character_LessCoin});
        own(c.materials, 2 * c.dollars);
        // The dollars would do for three, at 500 apiece, so the refusal comes from the materials.
        EXPECT_EQ(make(3), Refusals{Item_LessItemCount});
        EXPECT_EQ(posted, "");

        EXPECT_EQ(make(2), accepted);
        EXPECT_EQ(posted, "PROP_DataUpdated PROP_DataUpdated PROP_Exchange ");
        // Used-up materials leave the list, and the product is the one kind left.
        EXPECT_EQ(bag().getPropByType(PropType::any).size(), 1u);
        EXPECT_EQ(owned(c.product), 2);
        EXPECT_EQ(me().getnCoin(), c.dollars);
    }
    EXPECT_EQ(ask([] { bag().exchangeProp(kDrink, 1); }), Refusals{Item_LackExchangeConfig});
}

TEST_F(ItemRequestTest, WhatIsOpenedShowsWhatItHeld) {
    std::string shown;
    // Stands in for the reward window and writes down what it would show. Entries without an item,
    // such as dollars or gold, appear as the number of their type.
    features().rewards = [&](const std::vector<KovReward>& rewards, const std::string& title) {
        shown = title;
        for (const KovReward& reward : rewards) {
            const std::string what =
                reward.getpProp() ? reward.getpProp()->getsName() : std::to_string(reward.getnType());
            shown += ", " + what + " x" + std::to_string(reward.getnCount());
        }
    };
    own({{kDrink, 1}, {kDollars, 2}, {kGoldBar, 1}, {kHoard, 1}, {kManual, 1}});
    const int gold = me().getnDiamond(), stamina = me().getpStamina()->getnCurrStamina();
    const struct {
        int item, count;
        std::string shown;
    } cases[] = {
        {kDrink, 1, "You got, 4 x60"},
        {kDollars, 2, "You got, 1 x20000"},
        {kGoldBar, 1, "You got, 2 x50"},
        {kHoard, 1, "You got, 1 x30000, 2 x50, Thick manual x3, " + bag().getPropById(kFragment)->getsName() + " x10"},
    };
    // Two packs of dollars are shown as one sum of 20000. With the 30000 from the hoard that makes
    // the 50000 below; the gold bar and the hoard give 50 gold each.
    for (const auto& c : cases) {
        EXPECT_EQ(ask([&] { bag().useNormalProp(c.item, c.count); }), accepted);
        EXPECT_EQ(shown, c.shown);
        EXPECT_EQ(owned(c.item), 0);
    }
    EXPECT_EQ(me().getnCoin(), 50000);
    EXPECT_EQ(me().getnDiamond(), gold + 100);
    EXPECT_EQ(me().getpStamina()->getnCurrStamina(), stamina + 60);
    EXPECT_EQ(owned(kFragment), 10);

    // Emptied so that a window opened by a refused request would be noticed.
    shown.clear();
    EXPECT_EQ(ask([] { bag().useNormalProp(kHoard, 1); }), Refusals{Item_LessItemCount});
    // Manuals are in the bag, so here the refusal is about the kind of item: there is nothing in
    // it to open.
    EXPECT_EQ(ask([] { bag().useNormalProp(kManual, 1); }), Refusals{Item_LackItemConfig});
    EXPECT_EQ(shown, "");
}

TEST_F(ItemRequestTest, ThePracticeServerGrantsWishes) {
    constexpr int kGunnerCard = 113005, kGunner = 102005;
    own({{kManual, 1}});
    bag().addProp(kManual, 4);
    bag().addProp(kGunnerCard, 1);
    bag().addProp(7, 1);
    // The three wishes are sent without waiting for answers, and this run lets them all arrive.
    run(0.3f);
    EXPECT_EQ(owned(kManual), 5);
    // The card does not stay in the bag: it becomes the gunner, who is marked as new.
    EXPECT_EQ(owned(kGunnerCard), 0);
    ASSERT_TRUE(me().GetArmsById(kGunner));
    EXPECT_TRUE(me().GetArmsById(kGunner)->getbShowNew());
    EXPECT_EQ(refusals, Refusals{Item_LackItemConfig});
}

}  // namespace
