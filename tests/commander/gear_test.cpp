/*
 * Follows the commander's gear from the closed slot through strengthening and advancing to the end
 * of its chain. The tests write the server's player before the city is entered, and afterwards
 * change it mostly through the session, so that the client hears of it. They then compare the
 * server's equipment with the numbers, colours, buttons and red dots on the screen. Several steps
 * look at the view while numbers still roll or a banner is up, so the waits in the scripts are
 * part of what is tested.
 */
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "server/player/Goods.h"
#include "tests/support/CityTest.h"
#include "tests/support/GuideMenus.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Texts = std::vector<std::string>;

// Steps of the cap, which is worn in the first slot.
constexpr int kPlainCap = 106101, kLastPlainCap = 106104, kFieldCap = 106105, kLastFieldCap = 106108,
              kGoldenCap = 106117, kBestCap = 106120;
constexpr int kSteel = 105021;
// The tests take the absence of kLiveButton as the sign that no step is on offer at that moment.
constexpr const char *kClose = "Public_V2_Btn_GuanBi_N.png", *kLiveButton = "Public_V2_Btn_Huang_N.png";
constexpr const char *kCap = "Image/CommScene/Equip/Cap.png", *kCoat = "Image/CommScene/Equip/Coat.png",
                     *kGreenFrame = "Public_V2_Icon_Lv_1.png";

class GearTest : public CityTest {
protected:
    // Each slot begins 100 ids after the one before: slot 2 wears 106201 and slot 6 wears 106601.
    // The cap is set last, because the loop has already filled slot 1.
    void wear(int level, int cap = kPlainCap) {
        prepare(level);
        for (int slot = 1; slot <= 6; ++slot) player().equipment[slot] = kPlainCap + 100 * (slot - 1);
        player().equipment[1] = cap;
    }
    void openView(Size screen = {1136, 640}) {
        enterCity(screen);
        touch("Menu_Show_N.png");
        touch("Menu_Commander_N.png");
    }
    void openCap() {
        openView();
        touch(kCap);
        run(0.2f);
    }
    // The short run lets the news reach the client before anything is read.
    void gain(const server::Goods& goods) { server::give(session(), player(), goods), run(0.2f); }

    // The numbers beside a title, as they read now.
    static Texts row(const std::string& title) {
        Texts numbers;
        const auto first = find(title);
        if (!first) return numbers;
        // Takes the labels that share the title's parent and its exact height, in the order of the
        // children. For "Level" that is the present value and then the next one; a title that is
        // not shown gives an empty list.
        for (const Ref<Node>& node : first->node->parent()->children()) {
            const auto* const label = dynamic_cast<Label*>(node.get());
            if (label && node != first->node && node->position().y == first->node->position().y)
                numbers.push_back(label->text());
        }
        return numbers;
    }
    static Color colorOf(const std::string& words) {
        const auto item = find(words);
        // Words that are not shown give a default colour, so the comparison fails without a crash.
        return item ? dynamic_cast<Label&>(*item->node).style().color : Color{};
    }
    static bool tabHasRedDot() {
        // The tab's picture depends on whether it is selected. "Traits" stands on the gear page,
        // so seeing it means that the selected picture must be searched.
        return hasRedDot(shows("Traits") ? "Public_V2_Btn_YeQian_S.png" : "Public_V2_Btn_YeQian_N.png");
    }
};

TEST_F(GearTest, IsClosedUntilItsLevel) {
    wear(6);
    openView();
    playScript("shot closed.png");
    EXPECT_FALSE(hasRedDot(kCap));
    EXPECT_FALSE(tabHasRedDot());
    touch(kCap);
    EXPECT_TRUE(shows(text("CMAD_EQU_Open", 7)));
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);

    // The level rises while the view is open, so the dots must appear without opening it again.
    levelUp(7);
    EXPECT_TRUE(hasRedDot(kCap));
    EXPECT_TRUE(tabHasRedDot());
    EXPECT_EQ(guideMenuOf(kCap), 1340016);
    EXPECT_EQ(guideMenuOf(kCoat), 0);
    touch(kCap);
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::commanderEquipPop);
    EXPECT_EQ(guideMenuOf(kLiveButton), 1340017);
}

// A step costs 750 dollars, and the purse starts one short. The cap has done all its steps and
// waits for an advance, which takes five steel, while the coat can still be strengthened. So
// dollars move the coat's dot and steel the cap's.
TEST_F(GearTest, RedDotsFollowDollarsAndBag) {
    wear(7, kLastPlainCap);
    player().purse[Coin] = 749;
    openView();
    const auto dots = [] {
        // In order: the commander's button in the menu, the gear tab, the cap and the coat.
        return std::vector{features().hub[KovMainButtonId::commander].hasNotify(), tabHasRedDot(), hasRedDot(kCap),
                           hasRedDot(kCoat)};
    };
    EXPECT_EQ(dots(), (std::vector{false, false, false, false}));
    gain({{Coin, 1}});
    EXPECT_EQ(dots(), (std::vector{false, true, false, true}));  // the menu tells only of an advance
    // Back to 749 dollars, so the coat's dot goes out and the steel alone explains what follows.
    server::pay(session(), player(), {{Coin, 1}});
    gain({{Item, 5, kSteel}});
    EXPECT_EQ(dots(), (std::vector{true, true, true, false}));

    touch("Skills");
    EXPECT_TRUE(tabHasRedDot());
    // Four steel are one too few, and the tab must lose its dot even while Skills is the open
    // page.
    server::pay(session(), player(), {{Item, 1, kSteel}});
    run(0.2f);
    EXPECT_FALSE(tabHasRedDot());
}

TEST_F(GearTest, IsStrengthenedOnceAndByOneKeyIntoAnAdvance) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        const std::string size = std::to_string(static_cast<int>(screen.width));
        wear(7);
        player().bag[kSteel] = 7;
        openView(screen);
        playScript("shot gear_" + size + ".png");
        // Read before any step, so that the end of the loop can tell that the commander's power on
        // the view has changed.
        const std::string power = std::to_string(KovProtagonistManager::sharedInstance()->GetCommander()->getnFight());
        touch(kCap);
        playScript("wait 0.2 \n shot strengthen_" + size + ".png");
        EXPECT_TRUE(shows(text("CMAD_EQU_ADVANCE_LEVEL_LIMIT", 7)));

        playScript("tap \"Upgrade\" \n gone \"750\"");
        // The price has gone, but the rows still show the old values while the numbers roll. The
        // new ones, 2 and 3, stand only after the waits below.
        EXPECT_EQ(row("Level"), (Texts{"1", "2"}));
        EXPECT_EQ(row("HP"), (Texts{"8", "16"}));
        run(0.25f);
        EXPECT_EQ(colorOf("8"), (Color{255, 120, 20}));
        playScript("shot rolling_" + size + ".png \n wait 0.3 \n shot banner_" + size + ".png");
        EXPECT_EQ(row("Level"), (Texts{"2", "3"}));
        EXPECT_EQ(row("HP"), (Texts{"16", "24"}));

        // The second banner outlasts the first, and the last offer stands until it has gone.
        touch("All steps");
        // Goods that arrive during the animation must not make the popup redraw its rows too
        // early.
        gain({{Item, 1, kSteel}});
        run(0.4f);
        // One tap goes from the second step to 106104, the last of this quality, and stops there:
        // the advance is a decision of its own.
        EXPECT_EQ(player().equipment[1], kLastPlainCap);
        EXPECT_EQ(row("Level"), (Texts{"4", "5"}));
        EXPECT_TRUE(shows("3000") && shows(text("CMAD_EQU_ADVANCE_LEVEL_LIMIT", 7)));
        EXPECT_FALSE(shows(kLiveButton));
        playScript("until \"Advance gear\" 1 \n shot advance_" + size + ".png");
        EXPECT_TRUE(shows(text("CMAD_ADVANCE_ALERT1")));

        touch("Advance");
        playScript("wait 0.3 \n shot advanced_" + size + ".png");
        EXPECT_TRUE(shows("Advance gear"));
        EXPECT_FALSE(shows(kLiveButton));
        playScript("until \"Upgrade gear\" 1");
        EXPECT_EQ(player().equipment[1], kFieldCap);
        EXPECT_TRUE(shows("Field cap"));
        EXPECT_EQ(row("HP"), (Texts{"52", "60"}));  // at once

        // The small screen closes the popup by its button, the large one by a tap beside it.
        screen.width == 1136 ? touch(kClose) : playScript("tap 60 320");
        playScript("gone \"Upgrade gear\"");
        EXPECT_TRUE(shows(kGreenFrame));
        EXPECT_FALSE(shows(power));
    }
}

TEST_F(GearTest, EndsWithItsChainAndTheCommanderWithHisLevels) {
    player().level = 40;
    player().equipment[1] = kGoldenCap;
    // An empty slot, which the view must also be able to show.
    player().equipment.erase(6);
    openView({2400, 1080});
    EXPECT_TRUE(shows(text("CMD_EXP_FULL")));
    playScript("shot veteran.png");
    touch(kCap);
    playScript(
        "wait 0.2 \n gone \"Next quality\" 0 \n tap \"All steps\" \n until \"as good as it gets\" \n shot full.png");
    EXPECT_EQ(player().equipment[1], kBestCap);
    // At the end of the chain there is no next value, so the row holds a single number.
    EXPECT_EQ(row("HP"), (Texts{"352"}));
    EXPECT_FALSE(shows(kLiveButton));
}

// Twelve steel are enough and shown in green, but cloth is missing and level 14 is one short of
// the 15 that the advance asks for.
TEST_F(GearTest, AnAdvanceWaitsForLevelAndMaterialsWhichAreFoundFromThere) {
    wear(14, kLastFieldCap);
    player().bag[kSteel] = 12;
    openCap();
    playScript("shot early.png");
    EXPECT_TRUE(shows(text("CMAD_EQU_ADVANCE_LEVEL_LIMIT", 15)));
    EXPECT_FALSE(shows(kLiveButton));
    EXPECT_EQ(colorOf("12"), kGainGreen);
    EXPECT_EQ(colorOf("0"), kOrange);

    touch("Item_Cloth.png");
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::packDetail);
    scenes().popPopupLayer();
    // Another view covers the gear while cloth and level arrive. On return the popup's place must
    // show both changes, though it was hidden when they came.
    scenes().pushView(createView(KovLayerIndex::mainChallenge));
    gain({{Item, 6, 105024}});
    levelUp(15);
    scenes().popView();
    EXPECT_EQ(colorOf("6"), kGainGreen);
    EXPECT_TRUE(shows(kLiveButton) && shows("Lv.15"));
    EXPECT_TRUE(hasRedDot("Public_V2_Btn_YeQian_S.png"));
}

TEST_F(GearTest, StaysTrueAfterARefusalALostAnswerAndAReturnToTheLogin) {
    wear(7);
    player().purse[Coin] = 749;
    openCap();
    EXPECT_EQ(colorOf("750"), kOrange);
    // With 749 dollars the request still goes out, and the refusal must leave the level as it was.
    touch("Upgrade");  // it is the server that says no
    playScript("tap \"Cancel\" \n gone \"Cancel\"");
    EXPECT_EQ(row("Level"), (Texts{"1", "2"}));
    gain({{Coin, 25000}});
    EXPECT_EQ(colorOf("750"), kCream);

    withholdNext(CRT_CTS_UpEquipmentLevel);
    touch("Upgrade");
    // The request was withheld, so the server's step is made by hand. After the reconnect the
    // client must show the server's state and not its own old one.
    player().equipment[1] = kPlainCap + 1;
    reconnect();
    EXPECT_EQ(row("Level"), (Texts{"2", "3"}));

    touch("All steps");
    EXPECT_EQ(player().equipment[1], kLastPlainCap);
    const Weak<Node> popup = scenes().getCurrentPopupLayer();
    // Leaves right after a tap that starts an animation. The popup must be freed all the same, and
    // the block on input lifted.
    scenes().backToLoginScene();
    playScript("until \"Home beach\" \n wait 1.5");
    EXPECT_FALSE(popup);
    EXPECT_FALSE(scenes().IsBlockState());
}

TEST_F(GearTest, TheFigureAnswersATapAndRestsAgain) {
    openView();
    // A plain pointer, valid only as long as the view stays open. If there are several skeletons,
    // the last on the stage is taken.
    Skeleton* figure = nullptr;
    for (const StageItem& item : readStage()) {
        if (auto* const skeleton = dynamic_cast<Skeleton*>(item.node.get())) figure = skeleton;
    }
    ASSERT_NE(figure, nullptr);
    playScript("tap \"Public_V2_Frame_ZhiHuiGuanZanShiDiKuang.png\"");
    EXPECT_NE(figure->animationName(0), "wait");
    until([&] { return figure->animationName(0) == "wait"; });
}

}  // namespace
