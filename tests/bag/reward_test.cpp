// The popup that shows what the player has received.
#include <set>

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/boxes/Panel.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "common.pb.h"
#include "engine/base/Notifications.h"
#include "tests/player/ManagerTest.h"
#include "tests/support/PlayScript.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kManual = 105003, kHoard = 105008, kRiflemanCard = 113001, kDroneCard = 113003;

// Hands lists of rewards to the popup and reads its rows back as a string of counts. The tests
// give each reward its own count, so the string tells the order of the rows.
class RewardTest : public ManagerTest {
protected:
    static KovReward reward(KovRewardType type, int count, int item = 0) {
        KovReward made;
        made.setnType(type);
        made.setnCount(count);
        made.setpProp(bag().getPropTemplateById(item));
        return made;
    }

    // Null when there is no popup or when the topmost one is of another kind.
    static Panel* popup() { return dynamic_cast<Panel*>(scenes().getCurrentPopupLayer()); }

    // The counts of its rows, from the top. They all stand in one column.
    static std::string rows() {
        // The greatest height comes first, which is the top of the screen. Rows are told apart by
        // height alone.
        std::map<float, std::string, std::greater<>> counts;
        std::set<float> columns;
        const std::function<void(Node&)> collect = [&](Node& node) {
            const auto* label = dynamic_cast<Label*>(&node);
            // Only labels that begin with "X " are counts. The two characters are cut off, so "X
            // 60" gives "60".
            if (label && label->text().rfind("X ", 0) == 0) {
                counts[node.parent()->position().y] = label->text().substr(2);
                columns.insert(node.position().x);
            }
            for (const auto& child : node.children()) collect(*child);
        };
        // Needs the popup to be open, as it is used without a check.
        collect(popup()->content());
        EXPECT_LE(columns.size(), 1u);
        std::string all;
        for (const auto& [height, count] : counts) all += count + " ";
        return all;
    }

    // Stands in for the end of a soldier's card, which is what the waiting rewards listen for.
    static void closeCard() { notifications().post("MSG_TCard_OnSoldierCardFinish"); }
};

TEST_F(RewardTest, RareThingsComeFirstAndItemsLast) {
    // Given out of order on purpose. Experience, gold, dollars and stamina must come before the
    // manual, and the nine of item 7 get no row.
    features().rewards({reward(Item, 2, kManual), reward(Stamina, 60), reward(Item, 9, 7), reward(Coin, 30000),
                        reward(Gold, 100), reward(CharacterExp, 50)},
                       "Five <things>");
    playScript("until \"Five <things>\"\nuntil \"Dollars\"\nwait 1\nshot five.png");
    EXPECT_EQ(rows(), "50 100 30000 60 2 ");
    EXPECT_EQ(popup()->content().get<KovMovableSprite>("closeButton")->getnMenuId(), 1340094);
    playScript("tap \"OK\"\ngone \"Five <things>\"");

    features().rewards({reward(Gold, 100)}, "One thing");
    playScript("wait 1\nshot one.png\ntap 30 320\ngone \"One thing\"");
}

TEST_F(RewardTest, ALongListScrollsAndLeavesTheButtonInReach) {
    // The player needs twelve different items in the bag, because the list below is filled from
    // there.
    for (int item = 105001; item <= 105012; ++item) player().bag[item] = 1;
    resend();
    std::vector<KovReward> rewards;
    std::string order;
    for (const KovProp* item : bag().getPropByType(PropType::any)) {
        // The items are given first but get the counts 9 to 20, since they have to end up last.
        if (rewards.size() < 12) rewards.push_back(reward(Item, static_cast<int>(rewards.size()) + 9, item->getnId()));
    }
    for (const int type :
         {SkillPoint, ArenaCoin, CharacterExp, TowerCoin, LeagueCoin, VIPExp, LeagueWarCoin, Rations}) {
        // With twelve items in the list this starts at 12 - 11 = 1 and ends at 8. The kinds stand
        // here in the order in which they must be shown, so a right order reads 1 to 20.
        rewards.push_back(reward(type, static_cast<int>(rewards.size()) - 11));
    }
    for (int count = 1; count <= 20; ++count) order += std::to_string(count) + " ";
    features().rewards(rewards, "Twenty things");
    EXPECT_EQ(rows(), order);  // equals keep their order
    // Some drags are needed to reach "X 20", but the button does not scroll with the list and can
    // still be tapped.
    playScript(R"(
        wait 1
        shot twenty.png
        drag 568 200 568 460 1
        wait 2
        shot twenty_scrolled.png
        drag 568 200 568 620 0.5
        drag 568 200 568 620 0.5
        drag 568 200 568 620 0.5
        wait 2
        until "X 20"
        shot twenty_end.png
        tap "OK"
        gone "Twenty things")");
}

TEST_F(RewardTest, SoldiersAreShownOneByOneBeforeTheList) {
    std::vector<int> cards;
    // Notes the soldier and opens no card, so the test decides when each card ends.
    features().soldierCard = [&](int soldier) { cards.push_back(soldier); };
    features().rewards({reward(Item, 1, kDroneCard), reward(Item, 3, kManual), reward(Item, 1, kRiflemanCard)},
                       "First");
    // Only the first card is shown. The second waits until that one has ended, and the list waits
    // for both.
    EXPECT_EQ(cards, std::vector{102003});
    closeCard();
    EXPECT_EQ(cards, (std::vector{102003, 102001}));
    EXPECT_EQ(popup(), nullptr);

    // Another batch in between loses nothing of the first, and has its list although that is empty.
    features().rewards({reward(Item, 1, kDroneCard)}, "Second");
    // The batch that came last ends first. Its only reward was the card, so its list has no rows,
    // and the next message then brings the list of the first batch.
    closeCard();
    EXPECT_EQ(rows(), "");
    playScript("wait 1\nshot empty.png\ntap \"OK\"\ngone \"Second\"");
    closeCard();
    EXPECT_EQ(rows(), "3 ");
    // No batch is waiting any more, so this message must not open a list again.
    closeCard();  // somebody else's
    playScript("tap \"OK\"\ngone \"First\"");
    EXPECT_EQ(popup(), nullptr);
}

TEST_F(RewardTest, TheListFollowsTheRealCard) {
    // The card is not replaced here, so closing the real one has to send the message that brings
    // the list.
    features().rewards(bag().getRewardById(104), "With a card");
    playScript("until \"A new soldier!\"\ntap \"OK\"\nuntil \"With a card\"\nwait 1\nshot card.png");
    EXPECT_EQ(rows(), "100 2 ");
}

TEST_F(RewardTest, AnOpenedItemShowsItsContent) {
    player().bag = {{kHoard, 1}};
    // Nothing here opens the popup by hand: using the item has to lead to it once the server has
    // answered.
    bag().useNormalProp(kHoard, 1);
    playScript("until \"You got\"\nuntil \"Thick manual\"\nwait 1\nshot hoard.png");
}

TEST_F(RewardTest, EachKindNamesItsIcon) {
    // An item brings its own picture, while gold has a fixed one. A kind without a picture and an
    // empty reward give an empty name.
    EXPECT_EQ(reward(Item, 1, kManual).getIcon(), bag().getPropById(kManual)->getsImage());
    EXPECT_EQ(reward(Gold, 1).getIcon(), "Public_V2_Func_HuangJin.png");
    EXPECT_EQ(reward(LeagueCoin, 1).getIcon(), "");
    EXPECT_EQ(KovReward().getIcon(), "");
}

}  // namespace
