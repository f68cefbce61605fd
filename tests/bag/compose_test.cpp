// Items made of fragments, from the bag and from the view that lists nothing else.
#include "Classes/bag/KovComposeLayer.h"
#include "Classes/framework/GameConstants.h"
#include "tests/bag/PackScreenTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Plays the making of items from fragments as a user would, with taps on screen texts, and
// compares what is shown with the server's bag and purse.
class ComposeTest : public PackScreenTest {
protected:
    // Twelve ore at five a piece are enough for two, so the popup opens with one chosen of two,
    // "1/2". Each test here that needs the popup relies on this state.
    void openPopup(Size screen = {1136, 640}) {
        player().bag = {{kOre, 12}};
        enterCity(screen);
        openBag();
        touch("Fragments");
        choose(kOre);
        shot("fragment");
        playScript("tap \"Combine\" \n until \"1/2\" \n wait 0.5");
    }
    // A number that is not on screen gives false as well, since find then has no label to ask for
    // its colour.
    static bool isWarning(const std::string& number) {
        const auto label = find(number);
        return label && static_cast<Label&>(*label->node).style().color == kOrange;
    }
};

TEST_F(ComposeTest, SeveralAreMadeAtOnceAndThePopupStays) {
    for (const Size screen : {Size{1136, 640}, Size{2400, 1080}}) {
        // Read anew on each turn, so that the check below measures just what this turn spends.
        const int64_t dollars = player().purse[Coin];
        openPopup(screen);
        // "Max" has already reached two, so one more press on the plus must leave it at "2/2". The
        // price of 1000 is that of both pieces.
        playScript(R"(tap "Max"
                      tap "Prop_Increase_N.png"
                      until "2/2"
                      until "1000")");
        EXPECT_FALSE(isWarning("12"));
        shot("popup");
        playScript("tap \"Combine\" \n until \"Done!\" \n wait 0.15");
        shot("flight");
        // Input stays blocked through flight and shine, and must be free again once both have
        // ended.
        EXPECT_TRUE(scenes().IsBlockState());
        run(0.35f);
        shot("shine");
        run(1.5f);
        EXPECT_FALSE(scenes().IsBlockState());
        EXPECT_EQ(player().bag[kTitanium], 2);
        EXPECT_EQ(player().purse[Coin], dollars - 1000);
        // Two pieces took ten of the twelve ore. The two left make none, hence "0/0" and an orange
        // "2".
        EXPECT_TRUE(shows("0/0") && isGrey("Combine") && isGrey("Max"));
        EXPECT_TRUE(isWarning("2"));

        // The exchange that has just succeeded must go from the record, or the loop at the end
        // would find it.
        requests.clear();
        playScript(R"(tap "Combine"
                      until "Not enough fragments."
                      gone "Not enough fragments."
                      tap 60 320
                      gone "Cost")");
        EXPECT_TRUE(isWarning("2")) << "in the pane";
        playScript("tap \"Combine\" \n until \"Not enough fragments.\"");
        EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
        for (const Frame& request : requests) EXPECT_NE(request.code, ITEM_CTS_EXCHANGEITEM);
    }
}

TEST_F(ComposeTest, FailuresShowNoFlightAndALogOutInMidFlightLeavesNoBlock) {
    openPopup();
    refuseNext(ITEM_CTS_EXCHANGEITEM, Item_LackExchangeConfig);
    playScript("tap \"Combine\" \n wait 0.2");
    EXPECT_FALSE(shows("Done!"));
    run(2);
    // A cut connection must end like a refusal: the popup is still there with its choice, and no
    // ore is gone.
    cutNext(ITEM_CTS_EXCHANGEITEM);
    playScript("tap \"Combine\" \n wait 5");
    EXPECT_TRUE(shows("1/2"));
    EXPECT_EQ(player().bag[kOre], 12);

    playScript("tap \"Combine\" \n until \"Done!\"");
    // Without a block at this moment the check after the log out would prove nothing.
    ASSERT_TRUE(scenes().IsBlockState());
    scenes().backToLoginScene();
    awaitScene(KovLayerIndex::login);
    EXPECT_FALSE(scenes().IsBlockState());
}

TEST_F(ComposeTest, TheViewListsByProductWithThoseInFrontThatAreEnough) {
    // Ten golden pages and five ore are enough and come first, while nine pages, 29 cartridges and
    // one fuse fall short. Steel is no fragment and is not listed.
    player().bag = {{kOre, 5}, {kPage, 9}, {kGoldenPage, 10}, {kCartridge, 29}, {kFuse, 1}, {kSteel, 3}};
    player().purse[Coin] = 4999;
    enterCity();
    scenes().pushView(KovComposeLayer::create());
    run(0.5f);
    EXPECT_EQ(listed(), (Ids{kGoldenPage, kOre, kFuse, kCartridge, kPage}));
    choose(kGoldenPage);
    shot("view");
    // The tab depends on what a fragment becomes, so a fuse stands under gear.
    const std::pair<const char*, Ids> tabs[] = {
        {"Gear", {kFuse, kCartridge}}, {"Materials", {kOre}}, {"Blueprints", {kGoldenPage, kPage}}};
    for (const auto& [tab, items] : tabs) {
        touch(tab);
        EXPECT_EQ(listed(), items) << tab;
    }
    // Money is checked before the popup for the number opens, so 4999 dollars stop it here.
    playScript("tap \"Combine\" \n until \"Not enough dollars\"");
    EXPECT_FALSE(scenes().isLayerExist(KovLayerIndex::composeSub));
}

}  // namespace
