/*
 * Tests the screen of a single soldier: paging, his gear slots, the rise in experience, quality
 * and stars, and how it holds up when it is covered or a request fails. open() goes to it straight
 * from the city, while other tests come through the list, which lets them page to further
 * soldiers. The tests prepare the server's soldier and bag, tap their way by script, and then
 * compare the stage with the client's army or the server's data. Weak and strong references to
 * nodes show whether a view was kept, rebuilt or released.
 */
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/commander/SoldiersTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr const char* kRookie = "soldier0";  // the rifleman
constexpr int kThunderbolt = 102012;
constexpr int kPlainAmmo = 114011, kFieldVest = 114022, kFieldHelmet = 114032, kSteelScope = 114053,
              kSteelSixth = 114063, kManual = 105002;
// Both steps end in a line break, so that they can be strung together with further commands. They
// tap a fixed point instead of a picture and can therefore be played where no arrow is shown.
constexpr const char *kQualityButton = "Army_Btn_TiShengPinZhi_N.png", *kNext = "tap 650 349 \n wait 0.05 \n",
                     *kPrevious = "tap 38 349 \n wait 0.05 \n";

class SoldierTest : public SoldiersTest {
protected:
    // Goes past the list and lets a tenth of a second run before the test looks at the stage.
    void open(const std::string& guid = kRookie, Size screen = {1136, 640}) {
        enterCity(screen);
        features().soldierInfo(guid);
        run(0.1f);
    }

    // Gives just what one piece takes. The two vectors run side by side, so one index names a
    // material and its count. The item has to exist, since its pointer is dereferenced at once.
    void giveMaterialsOf(int item) {
        const KovProp& product = *KovPropManager::sharedInstance()->getPropById(item);
        for (size_t i = 0; i < product.vMaterialProps.size(); ++i)
            give(product.vMaterialProps[i]->getnId(), product.vMaterialCounts[i]);
    }

    // The texts that float up within this time, in the order in which they come.
    Texts floatingTexts(float seconds) {
        Texts texts;
        // Looks first and lets time run afterwards, so what is on the stage at the call counts
        // too; 4.5 seconds make about 45 looks. A text counts if it has a plus and its node runs
        // an action. It is kept at first sight only, so one that floats up twice appears once.
        for (float passed = 0; passed < seconds; passed += 0.1f, run(0.1f)) {
            for (const StageItem& item : readStage()) {
                const bool floats = item.node->isRunningActions() && item.text.find('+') != std::string::npos;
                if (floats && std::find(texts.begin(), texts.end(), item.text) == texts.end())
                    texts.push_back(item.text);
            }
        }
        return texts;
    }
};

TEST_F(SoldierTest, OpensAloneFromTheCityAndPagesFromTheList) {
    server::Soldier& jet = enlist(kThunderbolt, "jet", 40);
    jet.quality = 14, jet.star = 5, jet.worn = {1, 2, 3, 4, 5, 6};
    soldier(kRookie).level = 9;
    player().level = 40;
    // With five stars there is nothing left to spend them on, so the screen calls all 123 spare.
    player().bag[handbookOf(kThunderbolt)] = 123;
    for (const Size screen : {Size{2400, 1080}, Size{1136, 640}}) {
        enterCity(screen);
        const std::string size = std::to_string(static_cast<int>(screen.width)) + ".png \n";
        // Coming from the city there is nobody to page to: the tap on the place of the next arrow
        // has to leave the rifleman where he is.
        playScript("tap 318 149 \n until \"Rifleman\" \n shot alone_" + size + kNext);
        EXPECT_EQ(views(), (std::vector{KovLayerIndex::mainView, KovLayerIndex::soldierInfo}));
        EXPECT_TRUE(shows("Rifleman"));
        EXPECT_FALSE(shows("Dung_SwitchArrow_1.png") || shows("Dung_SwitchArrow_2.png"));
        touch("Public_Btn_FanHui_N.png");

        // The rifleman is no flyer, but the arrows lead through all.
        openList();
        playScript("tap \"Air\" \n tap \"Thunderbolt+3\" \n until \"All stars (123 spare)\" \n shot best_" + size +
                   "tap \"Skills\" \n wait 0.1 \n shot skills_" + size + kNext + "until \"I joined for the boots\"");
        // Two steps back from the rifleman pass the jet and reach the drone; one step forward is
        // the jet again.
        playScript(std::string(kPrevious) + kPrevious + "until \"Small, fast\" \n" + kNext + "until \"parking\"");
    }
    playScript(R"(tap "Star up"
                  until "has all five stars"
                  tap "Quality up"
                  until "best quality there is")");
    EXPECT_FALSE(hasRedDot(kQualityButton));

    // An id that no soldier has opens nothing. The city, the list and this screen are still the
    // three views from the last round.
    features().soldierInfo("nobody");
    EXPECT_EQ(views().size(), 3u);
}

TEST_F(SoldierTest, TheFigurePlaysOnWhileTheBagChanges) {
    open();
    Skeleton* figure = nullptr;
    for (const StageItem& item : readStage()) {
        if (auto* const skeleton = dynamic_cast<Skeleton*>(item.node.get())) figure = skeleton;
    }
    // A strong reference keeps the figure alive even if the view drops it, so that the question
    // whether it is on the stage can still be asked and answered.
    const Ref<Skeleton> held(figure);
    touch("Army_ShowBg.png");
    give(kManual);
    EXPECT_TRUE(held->isOnStage());
    // It has to be still in the animation that the tap began, not back in "wait".
    EXPECT_NE(held->animationName(0), "wait");
}

TEST_F(SoldierTest, CatchesUpWithWhatCameWhileItWasCovered) {
    open();
    // Both gifts arrive while the battlefield lies on top. The soldier's screen has to show them
    // once it is uncovered, without being opened again.
    scenes().pushView(createView(KovLayerIndex::battleField));
    give(kPlainAmmo);
    give(handbookOf(kRifleman), 3);
    touch("Public_Btn_FanHui_N.png");
    EXPECT_TRUE(shows("Put on") && shows("3/20"));
}

TEST_F(SoldierTest, EachSlotSaysWhatTheBagHasForItAndOpensItsPopup) {
    soldier(kRookie).level = 10, soldier(kRookie).quality = 4, soldier(kRookie).worn = {1};
    player().bag = {{kFieldVest, 1}, {kSteelSixth, 1}, {kManual, 2}};
    open();
    // Given after opening, so the slots have to change under the player's eyes.
    giveMaterialsOf(kFieldHelmet);
    giveMaterialsOf(kSteelScope);
    playScript("shot states.png");
    // One of the six slots is filled, and each of the other five carries one word: 1 + 2 + 1 + 1 =
    // 5.
    EXPECT_EQ((std::vector{shown("Put on"), shown("Make"), shown("Missing"), shown("Low level")}),
              (std::vector<std::ptrdiff_t>{1, 2, 1, 1}));
    EXPECT_EQ(shown("Army_Btn_ZhuangBeiJiaHao_Da.png"), 2);
    EXPECT_EQ(shown("Army_Btn_ZhuangBeiJiaHao_Da_Hui.png"), 2);

    playScript("tap \"Gear_Ammo.png\" \n wait 0.4");
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::equipedShow);
    playScript("tap \"OK\" \n wait 0.4 \n tap \"Public_V2_Btn_JiaHao_ShengJi_N.png\" \n until \"Rifleman handbook\"");
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::packDetail);
    playScript("tap \"Public_V2_Btn_GuanBi_N.png\" \n tap \"Level up\" \n wait 0.4");
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::expUpPop);
    playScript("tap \"Item_Manual1.png\" \n tap \"Public_V2_Btn_GuanBi_N.png\" \n wait 0.5");
    // Without any gain the next check could pass on a bar that never moved. That check also takes
    // the maximum of level 10, so the manual must not lift the soldier to level 11.
    ASSERT_GT(soldier(kRookie).exp, 0);
    EXPECT_TRUE(shows(formatText("%d/%d", {soldier(kRookie).exp * 1LL, army().getCurLevelMaxExp(10) * 1LL})));
}

TEST_F(SoldierTest, GearIsMadeAndPutOnAndThenTheQualityRises) {
    // Only the third slot, the helmet's, is empty, so a single piece stands between him and the
    // next quality.
    soldier(kRookie).level = 10, soldier(kRookie).quality = 3, soldier(kRookie).worn = {1, 2, 4, 5, 6};
    open();
    playScript("tap \"Quality up\" \n until \"all six pieces\" \n wait 1.1");
    EXPECT_TRUE(isGrey(kQualityButton) && !hasRedDot(kQualityButton));

    giveMaterialsOf(kFieldHelmet);
    playScript(R"(tap "Gear_Helmet.png"
                  tap "Get it"
                  wait 0.6
                  tap "Make"
                  until "Put on"
                  wait 1.2
                  tap "Put on"
                  until "HP+50"
                  wait 0.1
                  shot put_on.png
                  wait 0.6
                  shot gain.png)");
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    EXPECT_TRUE(hasRedDot(kQualityButton));

    run(2);
    const KovArms& rifleman = *army().GetArmsByInstanceId(kRookie);
    // The number is copied, because the reference above shows the new values as soon as the
    // client's soldier changes.
    const int hp = rifleman.getnHp();
    playScript("tap \"Quality up\" \n until \"2000 dollars\" \n tap \"OK\"");
    until([&] { return rifleman.getnQuality() == 4; });
    // Neither the end of the question's shrinking nor another soldier's change disturbs what follows.
    server::sendSoldiers(session(), {soldier("soldier1")}, server::SoldierUpdate::changed);
    // These taps fall into the running show. The checks behind them want the traits still open and
    // no popup, so the taps must have no effect on either.
    playScript("wait 0.35 \n shot swing.png \n tap 930 525 \n tap 80 604 \n wait 0.15 \n shot flight.png");
    playScript("wait 0.3 \n shot light.png \n tap 930 525");
    EXPECT_TRUE(shows("Traits"));
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);

    playScript("until \"HP：\" \n wait 0.35 \n shot title.png \n wait 1 \n tap 60 300 \n wait 0.4 \n shot quality.png");
    EXPECT_TRUE(shows(std::to_string(hp)));
    EXPECT_GT(rifleman.getnHp(), hp);
    // y grows upwards, so the greater y means that HP is listed above ATK.
    EXPECT_GT(boxOf("HP：").y, boxOf("ATK：").y);
    playScript("tap \"OK\" \n tap \"Skills\" \n until \"About\"");
    EXPECT_TRUE(shows("Public_V2_Icon_S_Lan_1.png"));
    EXPECT_FALSE(hasRedDot(kQualityButton));
}

TEST_F(SoldierTest, AStarCostsHandbooksAndRaisesTheGrowth) {
    soldier(kRookie).level = 20;
    player().bag[handbookOf(kRifleman)] = 19;
    open();
    playScript(
        "until \"19/20\" \n tap \"Star up\" \n until \"Not enough: Rifleman handbook\" \n wait 0.2 \n shot red.png");
    EXPECT_TRUE(shows("Image/Public/Public_ProBarRedBg3.png"));
    run(1);
    EXPECT_FALSE(shows("Image/Public/Public_ProBarRedBg3.png"));
    EXPECT_TRUE(shows("Image/Public/Public_V2_ProBar_01_LvTiao.png"));
    // At 19 of 20 the client itself holds the request back; the bar only turns red for a moment.
    EXPECT_EQ(sent(SOLR_CTS_UPSTAR), 0);

    // 19 + 6 = 25. The star takes 20 of them, which leaves the 5 of "5/50", the next star's price
    // being 50.
    give(handbookOf(kRifleman), 6);
    // A copy, as the client's own soldier changes with the star and would leave nothing to compare
    // with.
    const Ref<KovArms> before(new KovArms(*army().GetArmsByInstanceId(kRookie)));
    playScript("until \"25/20\" \n tap \"Star up\" \n until \"2000 dollars\" \n tap \"OK\"");
    const Texts texts = floatingTexts(4.5f);
    const KovArms& now = *army().GetArmsByInstanceId(kRookie);
    // Growth is stored in ten-thousandths: 25000 stands for 2.5.
    const double growth = now.getnHpQf() / 10000.0, gain = growth - before->getnHpQf() / 10000.0;
    const long long health = now.getnHp() - before->getnHp();
    ASSERT_FALSE(texts.empty());
    EXPECT_EQ(texts.front(), formatText("HP growth+%.1f", {gain}));
    // The texts come in two groups, first the growths and then the values they bring, with HP
    // leading both. From the first value on, no growth may follow.
    const auto isValue = [](const std::string& words) { return words.find("growth") == std::string::npos; };
    const auto firstValue = std::find_if(texts.begin(), texts.end(), isValue);
    ASSERT_NE(firstValue, texts.end());
    EXPECT_EQ(*firstValue, formatText("HP+%d", {health}));
    EXPECT_TRUE(std::all_of(firstValue, texts.end(), isValue));

    playScript("shot star.png");
    // A growth of 2.5 that brings 120 hit points reads "2.5(HP+120)".
    EXPECT_TRUE(shows(formatText("%.1f(HP+%d)", {growth, health})));
    playScript("tap \"OK\" \n until \"5/50\"");
    EXPECT_EQ(shown("Public_V2_Func_JunXian.png"), 2);
}

TEST_F(SoldierTest, StaysTrueWhenARequestFails) {
    soldier(kRookie).worn = {1, 2, 3, 4, 5, 6};
    player().bag[handbookOf(kRifleman)] = 20;
    enterCity();
    openList();
    playScript(std::string("tap \"Drone\" \n") + kNext + "tap \"Skills\" \n until \"I joined\"");
    // Stays set only as long as this very label lives, so a page that is filled anew after the
    // reconnect gives itself away.
    const Weak<Node> page = find("About")->node.get();

    refuseNext(SOLR_CTS_UPQUALITY, Solr_LackSoldierInfo);
    playScript("tap \"Quality up\" \n tap \"OK\" \n until \"isn't in your army\" \n wait 1.5");
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);

    // The server has done it, but its answer is lost.
    withholdNext(SOLR_CTS_UPSTAR);
    playScript("tap \"Star up\" \n tap \"OK\" \n wait 0.5");
    // The outcome is written straight into the server's data: a second star, and no handbooks
    // left. The client learns of it only through the new connection and then has to show "0/50".
    soldier(kRookie).star = 2;
    player().bag.clear();
    reconnect();
    EXPECT_TRUE(shows("Rifleman") && shows("0/50"));
    EXPECT_EQ(shown("Public_V2_Func_JunXian.png"), 2);
    EXPECT_TRUE(page) << "the page of skills has lost its scroll place";
    playScript("tap \"Details\" \n until \"Traits\"");

    playScript("tap \"Quality up\" \n tap \"OK\" \n wait 0.9");
    // Turns null only when nothing holds the view any more, so the last check catches whatever
    // keeps it alive after the return to the login in the middle of a rise in quality.
    const Weak<Node> view = scenes().getCurrentView();
    scenes().backToLoginScene();
    playScript("until \"Home beach\" \n wait 1.5 \n tap \"Home beach\" \n until \"Recent\"");
    EXPECT_FALSE(view);
}

TEST_F(SoldierTest, TheTutorialFindsTheSlotThatCanBeFilled) {
    constexpr int kPutOnStep = 133008002;
    player().bag[kPlainAmmo] = 1;
    open();
    KovGuideManager::sharedInstance()->AddActiveStepId(kPutOnStep);
    give(kManual);
    // The tap goes to the place of the slot that the ammo fits. The step must then be done and the
    // popup for exchanging gear be open.
    playScript("wait 0.5 \n shot tutorial.png \n tap 130 399 \n wait 0.3");
    EXPECT_FALSE(KovGuideManager::sharedInstance()->CheckStepIdActive(kPutOnStep));
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::exchange);
}

}  // namespace
