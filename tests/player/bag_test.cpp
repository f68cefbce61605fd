// Items: what the tables make of them, and what can be made from those that the player owns.
#include <climits>

#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "tests/player/PlayerTest.h"

namespace {

// Checks how items, recipes and rewards read from tables are linked, ordered and counted, with no
// server taking part. A test may write small tables of its own, which has to happen before load(),
// and then sets owned counts directly through setCount. What it compares are the lists and numbers
// that the manager derives from those counts, with ids() reducing a list of items to ids so that a
// failure prints readable values.
class BagTest : public PlayerTest {
protected:
    static KovPropManager& bag() { return *KovPropManager::sharedInstance(); }

    static std::vector<int> ids(const std::vector<const KovProp*>& props) {
        std::vector<int> ids;
        for (const KovProp* prop : props) ids.push_back(prop->getnId());
        return ids;
    }
};

using Ids = std::vector<int>;

TEST_F(BagTest, EquipmentAndManualsAreLinked) {
    load();
    const KovProp* vest = bag().getPropByEquipId(104021);
    ASSERT_TRUE(vest);
    EXPECT_EQ(vest->getpEquipTemplate(), KovProtagonistManager::sharedInstance()->getEquipTemplateById(104021));
    EXPECT_EQ(bag().getPropByEquipId(1), nullptr);

    const KovProp* manual = bag().getPropById(105003);
    EXPECT_EQ(manual->getsImage(), "Item_Manual2.png");
    EXPECT_EQ(manual->getnUseType(), 2);
    EXPECT_EQ(manual->getnActionValue(), 500);
    EXPECT_EQ(manual->getnCount(), 0);

    const std::vector<KovReward>& rewards = bag().getRewardById(102);
    ASSERT_EQ(rewards.size(), 3u);
    // The reward points to the very item that the id lookup returns, so a count set later shows in
    // both places.
    EXPECT_EQ(rewards[1].getpProp(), manual);
    EXPECT_EQ(rewards[1].getnCount(), 3);
    EXPECT_TRUE(bag().getRewardById(1).empty());

    expectWarning("Prop 7 not exist!!!");
    bag().setCount(7, 1);
}

// Higher quality comes first, then lower type, then lower id: 3 and 4 (type 2) stand before 2
// (type 4) at quality 5. Item 6 has no quality and ends the list. Of the two rows for id 1 the
// first holds; with the quality 9 of the second it would stand near the front. Item 7 is not owned
// and so is absent.
TEST_F(BagTest, ListsHoldWhatIsOwnedInTheirOrder) {
    writeTable("Prop_ItemPrototype", R"({"Id":"1","Type":"2","Quality":"1"},{"Id":"2","Type":"4","Quality":"5"},
        {"Id":"3","Type":"2","Quality":"5"},{"Id":"4","Type":"2","Quality":"5"},{"Id":"5","Type":"3","Quality":"9"},
        {"Id":"6","Type":"3"},{"Id":"7","Type":"2","Quality":"9"},{"Id":"1","Type":"2","Quality":"9"})");
    writeTable("Bag_ItemSourceExchange", R"({"Id":"1","Type":"0","Items":"6|2"},{"Id":"2","Type":"0","Items":"5|2"})");
    load();
    EXPECT_TRUE(bag().getPropByType(PropType::any).empty());
    for (int id = 1; id <= 6; ++id) bag().setCount(id, 1);
    EXPECT_EQ(ids(bag().getPropByType(PropType::any)), (Ids{5, 3, 4, 2, 1, 6}));
    EXPECT_EQ(ids(bag().getPropByType(PropType::consumable)), (Ids{3, 4, 1}));
    EXPECT_EQ(ids(bag().getFragmentByType(PropType::any)), (Ids{5, 6}));
    // A fragment is chosen by the type of what it makes, not by its own: 5 makes item 2 of type 4,
    // while 6 makes item 1 of type 2.
    EXPECT_EQ(ids(bag().getFragmentByType(PropType::training)), (Ids{5}));
}

TEST_F(BagTest, CountsWhatCanBeMade) {
    writeTable("Prop_ItemPrototype", R"({"Id":"1"},{"Id":"2"},{"Id":"3"},{"Id":"4"},{"Id":"5"},
        {"Id":"6"},{"Id":"7"},{"Id":"8"},{"Id":"9"})");
    writeTable("Bag_ItemSourceExchange", R"({"Id":"1","Type":"0","Items":"2|3","Coin":"70"},
        {"Id":"3","Type":"1","Items":"4|2,4|3","Coin":"90"}, {"Id":"5","Type":"1","Items":"1|2,3|1,99|1,4|0"},
        {"Id":"6","Type":"1","Items":"4|1","Desc":"no"}, {"Id":"7","Type":"0","Items":"4|1,2|1"},
        {"Id":"8","Type":"1","Items":"9|1,4|1"}, {"Id":"9","Type":"1","Items":"8|1,4|1"},
        {"Id":"4","Type":"2","Desc":"Mines"}, {"Id":"99","Type":"0","Items":"1|1"})");
    load();
    bag().setCount(2, 20);
    bag().setCount(4, 11);
    const struct {
        int id, makeable;
        const char* why;
    } cases[] = {
        {1, 6, "20 fragments, 3 each"},
        {2, 0, "no recipe"},
        {3, 2, "a material named twice, 2 and 3"},
        {5, 2, "from 6 and 2 that would be made first"},
        {6, 0, "one material is no exchange"},
        {7, 0, "two fragments are no composition"},
        {8, 0, "a recipe that leads back to itself"},
    };
    // Item 3 needs 2 + 3 = 5 of item 4, so 11 give two. Item 5 takes the lowest of 6 / 2 = 3 and 2
    // / 1 = 2; the unknown material 99 and the amount of zero are passed over.
    for (const auto& c : cases) EXPECT_EQ(bag().getPropById(c.id)->getnExchangeCount(), c.makeable) << c.why;
    // The price of composing is kept at the fragment, that of an exchange at the product.
    EXPECT_EQ(bag().getPropById(2)->getnComposePrice(), 70);
    EXPECT_EQ(bag().getPropById(3)->getnExchangePrice(), 90);
    EXPECT_EQ(bag().getPropById(4)->getsGainFrom(), "Mines");
    EXPECT_EQ(ids(bag().getPropById(4)->vExchangeTargets), (Ids{3, 8, 9}));

    // The sum exceeds an int. Wrapped to a negative number it would become the lowest, instead of
    // the 2 that item 3 allows.
    bag().setCount(1, INT_MAX);  // and six more could be made
    EXPECT_EQ(bag().getPropById(5)->getnExchangeCount(), 2);
}

TEST_F(BagTest, DamagedRewardsAreLeftOut) {
    // Reward 1 is broken JSON and ends up empty. In reward 2 the stray 5 still takes a place, as
    // an entry without a type, so the valid entry stays at index 1.
    writeTable("Glob_RewardConfig", R"({"ID":"1","Items":"[{"},{"ID":"2","Items":"[5,{\"Type\":1,\"Count\":10}]"})");
    expectWarning("Parse BattleField Reward error");
    load();
    EXPECT_TRUE(bag().getRewardById(1).empty());
    const std::vector<KovReward>& rewards = bag().getRewardById(2);
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(rewards[0].getnType(), kNoReward);
    EXPECT_EQ(rewards[1].getnCount(), 10);
}

}  // namespace
