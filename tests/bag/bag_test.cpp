// The bag's view, its pane and the sale.
#include "tests/bag/PackScreenTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr const char* kMark = "Public_V2_Icon_SelectEffect.png";

class PackTest : public PackScreenTest {
protected:
    // The mark hangs on the chosen icon itself, so its parent gives the item. 0 means that nothing
    // is chosen.
    static int marked() {
        const auto mark = find(kMark);
        return mark ? static_cast<KovIcon*>(mark->node->parent())->getpProp()->getnId() : 0;
    }
};

TEST_F(PackTest, EachTabListsItsOwnAndTheChoiceFollows) {
    player().bag = {{kAmmo, 1}, {kThinManual, 4}, {kCrate, 2}, {kSteel, 9}, {kHandbook, 3}, {kOre, 2}, {kFuse, 31}};
    enterCity();
    openBag();
    // The ore and the fuses are missing on purpose: fragments are listed under their own tab only.
    // The order isn't that of the ids either.
    EXPECT_EQ(listed(), (Ids{kAmmo, kCrate, kSteel, kThinManual, kHandbook}));
    touch("Gear");
    EXPECT_FALSE(shows("Sell")) << "nothing has been chosen";

    // Not choose(), which waits half a second: the pane has to be caught while it is still
    // sliding.
    playScript("tap " + middleOf(boxOfItem(kAmmo)));
    run(0.1f);
    const float onItsWay = boxOf("Sell").x;
    run(0.5f);
    const float atRest = boxOf("Sell").x;
    EXPECT_LT(onItsWay, atRest);

    // Gear comes last because it is the open tab, so that each tap really changes the list. Now
    // that something has been chosen, each tab passes the choice to its first item and leaves the
    // pane at rest.
    const struct {
        const char* tab;
        Ids items;
        const char* button;
    } tabs[] = {{"Supplies", {kCrate, kThinManual}, "Use"},
                {"Training", {kHandbook}, "Details"},
                {"Fragments", {kOre, kFuse}, "Combine"},
                {"Other", {kSteel}, "Details"},
                {"Gear", {kAmmo}, "Details"}};
    for (const auto& [tab, items, button] : tabs) {
        SCOPED_TRACE(tab);
        playScript(formatText("tap \"%s\"", {tab}));
        EXPECT_EQ(listed(), items);
        EXPECT_EQ(marked(), items.front());
        EXPECT_TRUE(shows(button));
        EXPECT_EQ(boxOf("Sell").x, atRest);
    }

    // Training was the handbook's alone. Opening it empty takes the choice away, and going back to
    // All doesn't restore it.
    changeBag(kHandbook, 0);
    touch("Training");
    EXPECT_FALSE(shows("Sell"));
    shot("empty");
    touch("All");
    EXPECT_EQ(marked(), 0);
    EXPECT_TRUE(shows("9"));
    changeBag(kSteel, 1);
    // The ammo is a single piece as well, so no "1" may be in sight from either icon.
    EXPECT_FALSE(shows("9") || shows("1")) << "a single item has no count, whatever its icon showed before";
}

TEST_F(PackTest, AStackIsSoldInPartAndThenWhole) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        // Both rounds share one player: the first sells the whole stack, so it is filled again and
        // the money is read anew.
        player().bag[kSecretManual] = 12;
        const int64_t dollars = player().purse[Coin];
        enterCity(screen);
        openBag();
        shot("opened");
        choose(114025);
        EXPECT_TRUE(shows("HP") && shows("+150") && shows("DEF") && shows("+15"));
        EXPECT_FALSE(shows("ATK")) << "it gives none";
        shot("gear");
        touch("Supplies");
        EXPECT_EQ(marked(), kSecretManual);
        shot("supplies");
        // One step down must leave the count at 1, and two steps up make it 3. At 2000 apiece that
        // shows 6000 and leaves 9 of the 12.
        playScript(R"(tap "Sell"
                      tap "Prop_Decrease_N.png"
                      until "1/12"
                      tap "Prop_Increase_N.png"
                      tap "Prop_Increase_N.png"
                      until "3/12"
                      until "6000")");
        shot("sale");
        playScript(R"(tap "OK"
                      until "Sold!"
                      gone "You get")");
        EXPECT_EQ(player().bag[kSecretManual], 9);
        EXPECT_TRUE(shows("9"));
        // A step up after Max must stay at 9/9. These 9 bring 18000, which with the first 6000
        // makes the 24000 below.
        playScript(R"(tap "Sell"
                      tap "Max"
                      tap "Prop_Increase_N.png"
                      until "9/9"
                      tap "OK"
                      gone "Sell")");
        EXPECT_EQ(player().purse[Coin], dollars + 24000);
        EXPECT_EQ(marked(), 0);
        EXPECT_NE(listed().front(), kSecretManual);
    }
}

TEST_F(PackTest, TheSecondButtonDoesWhatTheItemIsFor) {
    // Keeps him below level 10, which the thick manual asks for further down.
    prepare(9);
    player().bag = {{kCrate, 2}, {kThickManual, 1}, {kReport, 5}};
    enterCity();
    openBag();
    choose(kCrate);
    // The refused try must show no reward and leave the button working for the next one. Of the
    // two crates only one is gone afterwards.
    refuseNext(ITEM_CTS_USEOTHERITEM, Item_LessItemCount);
    playScript("tap \"Use\" \n wait 2");
    EXPECT_FALSE(shows("You got"));
    playScript(R"(tap "Use"
                  until "You got"
                  tap "OK"
                  gone "You got")");
    EXPECT_EQ(player().bag[kCrate], 1);
    EXPECT_EQ(marked(), kCrate);

    choose(kThickManual);
    playScript(R"(tap "Use"
                  until "You can use this from level 10.")");
    // The refusal is a mere message; the popup for using it must not open.
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    player().level = 10;
    // The level was changed on the server alone, and the reconnect brings it to the game. Use is
    // touched without choosing again, so the choice has to outlast it.
    reconnect();
    touch("Use");
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::packUse);
    playScript("tap \"Public_V2_Btn_GuanBi_N.png\" \n wait 0.5");

    choose(kReport);
    // Sell is held down while Details is tapped, so it is let go when the details are already
    // open.
    holdDuring("Sell", [this] { touch("Details"); });
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::packDetail) << "the later finger opens nothing";
}

TEST_F(PackTest, TabChoiceAndPlaceOutlastChangesAndAReconnect) {
    enterCity();
    openBag();
    touch("Gear");
    playScript("drag 720 100 720 520 0.6 \n wait 2");
    const Ids inSight = listed();
    // Proves that the drag has moved the list. At the top, keeping the place would show nothing,
    // so the test stops here.
    ASSERT_GT(icons().begin()->first, 0);
    const int chosen = inSight.at(9);
    choose(chosen);
    const float height = boxOfItem(chosen).y;

    // The count changes in three ways: by a push in the open bag, unseen before a reconnect, and
    // by a push while another view covers it. Each has its own number, so that an old one can't
    // pass for the new.
    changeBag(chosen, 77);
    EXPECT_TRUE(shows("77"));
    player().bag[chosen] = 78;
    reconnect();
    EXPECT_TRUE(shows("78"));
    scenes().pushView(createView(KovLayerIndex::battleField));
    changeBag(chosen, 79);
    scenes().popView();
    EXPECT_TRUE(shows("79"));

    EXPECT_EQ(listed(), inSight);
    EXPECT_EQ(marked(), chosen);
    EXPECT_NEAR(boxOfItem(chosen).y, height, 1);
    touch("All");
    EXPECT_EQ(icons().begin()->first, 0);
}

TEST_F(PackTest, AFailedSaleLeavesThePopupUsableAndTrue) {
    player().bag = {{kSteel, 9}};
    enterCity();
    openBag();
    choose(kSteel);
    playScript("tap \"Sell\" \n tap \"Max\"");

    // Three failures on one popup: a refusal, an answer that never comes, and a cut connection. OK
    // is tapped again after each without reopening it.
    refuseNext(ITEM_CTS_DELETEITEM, Item_LessItemCount);
    playScript("tap \"OK\" \n wait 2");
    withholdNext(ITEM_CTS_DELETEITEM);
    touch("OK");
    reconnect();
    EXPECT_TRUE(shows("9/9"));

    cutNext(ITEM_CTS_DELETEITEM);
    // The game still believes in 9 when it sends the sale. After the cut the popup must take over
    // the new stack and lower its count with it, from 9/9 to 4/4, before the last OK sells those
    // four.
    player().bag[kSteel] = 4;
    playScript(R"(tap "OK"
                  until "4/4" 20
                  tap "OK"
                  until "Sold!")");
    EXPECT_EQ(player().bag[kSteel], 0);
}

}  // namespace
