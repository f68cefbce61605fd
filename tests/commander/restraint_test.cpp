// The help on which arms beat which, and its lesson.
#include "Classes/commander/soldiers/KovForbearLayer.h"
#include "Classes/framework/text/Text.h"
#include "tests/battle/BattleTest.h"

using namespace engine;

namespace {

// Puts the help over the recruits' view, so that a test can check the way back to both.
class RestraintTest : public BattleTest {
protected:
    void open(Size screen) {
        enterCity(screen);
        // This view lies under the popup and is the one that must be there again after the lesson.
        scenes().pushView(createView(KovLayerIndex::soldierRecruit));
        scenes().pushPopupLayer(KovForbearLayer::create(), KovAnimationType::grow);
        run(0.5f);
    }
};

TEST_F(RestraintTest, ListsTheCycleAndThenTheExtraRule) {
    for (const Size screen : {Size{1136, 640}, Size{2400, 1080}}) {
        open(screen);
        playScript(formatText("shot help_%d.png", {screen.width}));
        // y grows upwards, so going down the list means smaller values. The first rule must lie
        // below 583 and each next one below the rule before it.
        float above = 583;  // the list's upper edge
        for (const char* rule :
             {"Full damage to armour, half to soldiers on foot.", "Bullets do half damage. Shells hurt.",
              "Full damage to soldiers on foot, half to armour.", "Shells do half damage. Bullets hurt.", "Flying"}) {
            EXPECT_LT(boxOf(rule).y, above) << rule;
            above = boxOf(rule).y;
        }
        playScript("tap 30 320 \n gone \"Who beats whom\"");
    }
}

TEST_F(RestraintTest, TheLessonLeadsBackToTheHelp) {
    open({1136, 640});
    touch("Lesson");
    awaitScene(KovLayerIndex::battleScene);
    // The comma taps the talk on at each check and then tests the scene. Waiting alone would not
    // do, as the lesson's talk needs taps to go on.
    until([this] { return tapTalk(), scenes().getCurrentSceneIndex() == KovLayerIndex::mainScene; }, 200);
    awaitScene(KovLayerIndex::mainScene);
    // The help must have opened again by itself, since its close button is tapped without opening
    // it anew.
    playScript(R"(shot back.png
                  tap "Public_V2_Btn_GuanBi_N.png"
                  gone "Who beats whom")");
    EXPECT_EQ(scenes().getCurrentViewIndex(), KovLayerIndex::soldierRecruit);
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
}

}  // namespace
