// A soldier's free slot: its piece is made through a chain of recipes and put on.
#include <algorithm>

#include "Classes/bag/exchange/KovExchangeLayer.h"
#include "Classes/bag/exchange/Recipe.h"
#include "Classes/commander/soldiers/KovEquipedShowLayer.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Item.pb.h"
#include "tests/support/CityTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kPlainRadio = 114061, kFieldRadio = 114062;
constexpr int kSteel = 105021, kAlloy = 105022, kOre = 105041;
constexpr int kRadioSlot = 6;
constexpr int kWithFieldRadio = 2, kWithSteelRadio = 4, kWithGoldenRadio = 11;  // qualities of a rifleman

// Opens the popup of one radio slot and walks through its recipes. Each panel opened for a
// material adds one to the depth, and a finished piece leads back to the recipe that wanted it.
// The tests set up the server's player first and then log in or reconnect, so that the game sees
// the change.
class ExchangeTest : public CityTest {
protected:
    // A rifleman of this quality, with the popup of his radio open.
    void open(int quality, std::map<int, int> bag, Size screen = {1136, 640}, int level = 35) {
        // The quality decides which radio the slot asks for, and with it how long the chain of
        // recipes is. The player is prepared anew on each call, so a second screen size starts
        // with a full purse again.
        prepare(35, {kRifleman});
        rifleman().quality = quality;
        rifleman().level = level;
        player().bag = std::move(bag);
        enterCity(screen);
        // The soldier's view lies below the popup, as it is the place to which closing must
        // return.
        scenes().pushView(createView(KovLayerIndex::soldierInfo));
        scenes().pushPopupLayer(KovExchangeLayer::create(*soldier().getEquipByIndex(kRadioSlot), soldier()));
    }
    // The server's record of the soldier, whereas soldier() below is the game's own object for
    // him.
    server::Soldier& rifleman() { return player().soldiers.front(); }
    static KovArms& soldier() { return *KovProtagonistManager::sharedInstance()->GetArmsById(kRifleman); }
    // The cast is unchecked, so this may be called only while the exchange popup is the topmost
    // one.
    static size_t depth() { return static_cast<KovExchangeLayer&>(*scenes().getCurrentPopupLayer()).depth(); }
    static bool isOpen() { return scenes().isLayerExist(KovLayerIndex::exchange); }

    // Of the recipe in sight, as "1/2 3/3".
    static std::string counts() {
        // Owned and wanted are two labels, read one after the other. A text that begins with a
        // slash is joined to the one before it, so "1" and "/2" become "1/2".
        std::string all, last;
        for (const StageItem& item : readStage()) {
            if (item.text.empty() || item.box.y > 570) continue;  // above the panels stand the currencies
            if (item.text[0] == '/') all += (all.empty() ? "" : " ") + last + item.text;
            last = item.text;
        }
        return all;
    }
    static void tapMaterial(int index, int of) {
        // The icons are centred on x 732 and stand 105 apart. The first of two is at 732 - 52 =
        // 680 and the second at 784, while a single one is at 732 itself. The halves are cut off
        // by the integer division.
        playScript(formatText("tap %d 245 \n wait 0.1", {732 + 105 * (2 * index - of + 1) / 2}));
    }
    // The path runs downwards in steps of 130: level 0 is at y 495, level 1 at 365 and level 2 at
    // 235.
    static void tapPath(int level) { playScript(formatText("tap 1055 %d \n wait 0.1", {495 - 130 * level})); }
    static void shot(const std::string& name) { playScript("shot " + name + ".png"); }
    void getIt() { touch("Get it"), run(0.3f); }
    void make() { touch("Make"), run(1); }
    long sent(int32_t code) const {
        return std::count_if(requests.begin(), requests.end(), [=](const Frame& frame) { return frame.code == code; });
    }
};

TEST_F(ExchangeTest, GearIsMadeThroughAChainAndPutOn) {
    for (const Size screen : {Size{1136, 640}, Size{2400, 1080}}) {
        const std::string size = "_" + std::to_string(static_cast<int>(screen.width));
        // The steel radio takes two field radios and three alloy. One field radio is missing, but
        // two plain ones and three steel can make it.
        open(kWithSteelRadio, {{kFieldRadio, 1}, {kPlainRadio, 2}, {kSteel, 9999}, {kAlloy, 3}}, screen);
        shot("1-missing" + size);
        getIt();
        EXPECT_EQ(counts(), "1/2 3/3");
        playScript(R"(tap "Make"
                      until "Some materials are missing."
                      gone "Some materials are missing.")");

        // Opens the recipe of the field radio, the first of two materials.
        tapMaterial(0, 2);
        EXPECT_EQ(counts(), "2/2 9999/3");
        shot("2-recipe" + size);
        touch("Make");
        EXPECT_TRUE(scenes().IsBlockState());
        shot("3-flight" + size);
        // The success is told only after the materials have arrived, not when the answer comes.
        EXPECT_FALSE(shows("Done!"));
        run(0.3f);
        EXPECT_TRUE(shows("Done!"));
        shot("4-shine" + size);
        run(0.6f);
        // The panel of the finished piece closes by itself, and the recipe above it now counts the
        // new radio.
        EXPECT_EQ(depth(), 1u);
        EXPECT_EQ(counts(), "2/2 3/3");

        make();
        // The first recipe has none above it, so it stays open with its materials used up.
        EXPECT_EQ(depth(), 1u);
        EXPECT_EQ(counts(), "0/2 0/3");
        shot("5-ready" + size);
        touch("Put on");
        EXPECT_FALSE(isOpen());
        EXPECT_EQ(rifleman().worn, std::set<int>{kRadioSlot});
        // The field radio costs 500 and the steel radio 2000.
        EXPECT_EQ(player().purse[Coin], 50000 - 500 - 2000);

        // Shown twice, because its button and a tap beside it must both close it.
        const auto showWorn = [] {
            scenes().pushPopupLayer(KovEquipedShowLayer::create(*soldier().getEquipByIndex(kRadioSlot), soldier()),
                                    KovAnimationType::grow);
        };
        showWorn();
        playScript("wait 0.5 \n shot 6-worn" + size + ".png \n tap \"OK\" \n gone \"Steel radio\"");
        showWorn();
        playScript("wait 0.5 \n tap 30 320 \n gone \"Steel radio\"");
    }
}

TEST_F(ExchangeTest, ThePathLeadsBackAndTellsTheMapHowManyAreWanted) {
    open(kWithGoldenRadio, {{kOre, 3}});
    WantedItem wanted;
    // Takes the place of the jump to the map and keeps what would have been asked for there.
    features().battleFieldMap = [&](const MapTarget& target) { wanted = target.item; };
    getIt();
    shot("four-materials");
    // From the golden radio down to steel, field and plain radio, which with the first panel makes
    // a depth of four.
    tapMaterial(0, 4), tapMaterial(0, 2), tapMaterial(0, 2);
    EXPECT_EQ(depth(), 4u);
    shot("fields");
    touch("The picnic");
    // The map is told what the recipe just above wants, which is two. The whole chain, four times
    // two times two, does not count.
    EXPECT_EQ(std::pair(wanted.id, wanted.count), std::pair(kPlainRadio, 2));
    touch("Back");
    EXPECT_EQ(depth(), 3u);

    // A tap on the top of the path drops all the deeper panels at once.
    tapPath(0);
    EXPECT_EQ(counts(), "0/4 0/9 0/2 0/1");
    tapMaterial(1, 4);
    EXPECT_EQ(counts(), "3/5");
    tapMaterial(0, 1);
    shot("elite-fields");
    tapPath(0);
    tapMaterial(3, 4), tapMaterial(0, 1);
    shot("no-fields");
    EXPECT_TRUE(shows("Tower shop and the sign-in calendar."));

    // The first tap leaves one panel, so the second meets no icon and counts as a tap beside the
    // popup, which closes it.
    tapPath(0), tapPath(2);  // where no icon is any more
    EXPECT_FALSE(isOpen());
}

TEST_F(ExchangeTest, APieceWithoutARecipeShowsItsFieldsAndFoldsThemAway) {
    open(1, {});
    WantedItem wanted;
    features().battleFieldMap = [&](const MapTarget& target) { wanted = target.item; };
    // Where the button stands without a panel. It must be back there once the panel has folded
    // away.
    const Rect alone = boxOf("Get it");
    // The second press must not open the same panel again, so the depth stays at one.
    getIt(), getIt();
    EXPECT_EQ(depth(), 1u);
    touch("The picnic");
    EXPECT_EQ(std::pair(wanted.id, wanted.count), std::pair(kPlainRadio, 1));
    touch("Back"), run(0.3f);
    EXPECT_FALSE(shows("The picnic"));
    EXPECT_NEAR(boxOf("Get it").x, alone.x, 0.5f);
    touch("Public_Btn_FanHui_N.png");
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(scenes().getCurrentViewIndex(), KovLayerIndex::soldierInfo);
}

TEST_F(ExchangeTest, WhatCannotBeDoneIsNotSent) {
    open(kWithFieldRadio, {{kFieldRadio, 1}}, {1136, 640}, 7);
    shot("too-early");
    // The radio is in the bag, so the level, 7 instead of 8, is all that is in the way.
    EXPECT_TRUE(shows("The soldier needs level 8."));
    const Rect button = boxOf("Put on");
    playScript(formatText("tap %f %f \n wait 0.2", {button.x + 20, button.y + 10}));
    EXPECT_EQ(sent(ITEM_CTS_USEITEM), 0);

    player().bag = {{kPlainRadio, 2}, {kSteel, 3}};
    // One dollar less than the price, with all materials at hand, so that money alone can stop it.
    player().purse[Coin] = 499;
    reconnect();
    getIt(), make();
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::selectBox);
    EXPECT_EQ(sent(ITEM_CTS_EXCHANGEITEM), 0);
}

TEST_F(ExchangeTest, ARefusedPanelDoesNotTakeTheSuccessOfAnother) {
    // Enough for one steel radio and also for one more field radio, so both panels can be tried in
    // turn.
    open(kWithGoldenRadio, {{kFieldRadio, 2}, {kAlloy, 3}, {kPlainRadio, 2}, {kSteel, 3}});
    getIt(), tapMaterial(0, 4);
    refuseNext(ITEM_CTS_EXCHANGEITEM, Item_LackExchangeConfig);
    make();
    EXPECT_EQ(counts(), "2/2 3/3");
    // One level deeper, where the request succeeds. If the refused panel took that answer for its
    // own, it would close too and the depth would be one instead of two.
    tapMaterial(0, 2);
    make();
    EXPECT_EQ(depth(), 2u);
    EXPECT_EQ(counts(), "3/2 3/3");
}

TEST_F(ExchangeTest, StaysTrueWhenRequestsAreRefusedOrCutOff) {
    open(kWithFieldRadio, {{kPlainRadio, 2}, {kSteel, 3}});
    getIt();
    // The request never arrives, so the counts must stay and the same button must work again.
    cutNext(ITEM_CTS_EXCHANGEITEM);
    touch("Make"), run(5);
    EXPECT_EQ(counts(), "2/2 3/3");
    make();

    refuseNext(ITEM_CTS_USEITEM, Solr_LackEquipmentConfig);
    touch("Put on"), run(1);
    EXPECT_TRUE(isOpen());

    // It is done, but the answer is lost.
    withholdNext(ITEM_CTS_USEITEM);
    touch("Put on");
    // Sets by hand what the server would have done. The popup can learn of it only from the data
    // of the new connection.
    rifleman().worn = {kRadioSlot};
    player().bag.clear();
    reconnect();
    EXPECT_FALSE(shows("Put on"));
    touch("OK");
    EXPECT_FALSE(isOpen());
}

TEST_F(ExchangeTest, AMovementThatIsCutShortLeavesNoBlock) {
    open(kWithFieldRadio, {{kPlainRadio, 2}, {kSteel, 3}});
    touch("Get it");
    EXPECT_TRUE(scenes().IsBlockState());
    // Leaves while the panel is still moving. The block must go with the popup, since the movement
    // can no longer end it.
    scenes().popToRootView();
    EXPECT_FALSE(scenes().IsBlockState());

    scenes().pushPopupLayer(KovExchangeLayer::create(*soldier().getEquipByIndex(kRadioSlot), soldier()));
    getIt(), touch("Make");
    EXPECT_TRUE(scenes().IsBlockState());
    scenes().backToLoginScene();
    playScript("until \"Home beach\" \n wait 1");
    EXPECT_FALSE(scenes().IsBlockState());
}

TEST_F(ExchangeTest, NothingGetsThroughTheBlockOfAFlight) {
    open(kWithSteelRadio, {{kPlainRadio, 4}, {kSteel, 6}});
    getIt(), tapMaterial(0, 2);
    // One finger rests on the steel while the other starts the flight. If its release got through,
    // it would open another panel and the depth would be two.
    holdDuring("Item_Steel.png", [this] { touch("Make"); });
    run(1);
    EXPECT_EQ(depth(), 1u);

    // Another popup's movement ends meanwhile.
    tapMaterial(0, 2), touch("Make");
    // The end of this popup's movement must not lift the block of the flight, or the tap below
    // would get through to what lies under it.
    features().itemDetail(kSteel);
    scenes().popPopupLayer();
    playScript("tap 80 604 \n wait 1");
    ASSERT_TRUE(isOpen());
    EXPECT_EQ(counts(), "2/2 0/3");
}

TEST_F(ExchangeTest, TheTutorialPointsAtTheButton) {
    open(kWithFieldRadio, {{kFieldRadio, 1}});
    // Starts the step by hand. The tap at the place it points to must still reach the button and
    // put the radio on.
    KovGuideManager::sharedInstance()->AddActiveStepId(133008003);
    playScript(R"(until "Put it on!"
                  wait 0.5
                  shot tutorial.png
                  tap 568 68
                  gone "Field radio")");
    EXPECT_EQ(rifleman().worn, std::set<int>{kRadioSlot});
}

TEST_F(ExchangeTest, EntriesShareAMaterialThatIsShort) {
    enterCity();
    KovProp material = *KovPropManager::sharedInstance()->getPropById(kSteel), product = material;
    // The same material stands in two entries that want two and three, five together.
    product.vMaterialProps = {&material, &material};
    product.vMaterialCounts = {2, 3};
    // Built once, before the counts change: the recipe has to read the material anew whenever it
    // is asked.
    const Recipe recipe(product);
    // While it is short, the earlier entry is served first: of four, two go to the first and the
    // two left to the second. From five on it is enough for both, and each shows all that is
    // owned.
    for (const auto [owned, first, second] : {std::array{0, 0, 0}, {1, 1, 0}, {4, 2, 2}, {5, 5, 5}, {8, 8, 8}}) {
        material.setnCount(owned);
        EXPECT_EQ(std::pair(recipe.ownedFor(0), recipe.ownedFor(1)), std::pair(first, second)) << owned;
        EXPECT_EQ(recipe.hasEnough(), owned >= 5) << owned;
    }
}

}  // namespace
