// How many frames the loop gives the game for each that is shown. Time passes only in the shown ones.
#include "desktop/Loop.h"

#include "Classes/framework/loading/KovResManager.h"
#include "engine/app/MainThread.h"
#include "engine/base/Scheduler.h"
#include "engine/text/Label.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Plays short scripts through playGame and counts, in a callback scheduled on the scene for every
// frame, how many frames the game was given and how many seconds they brought. play sets both
// counters back before each run, so every result belongs to one run alone.
class LoopTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        scheduler().everyFrame(scene, "count", [this](float seconds) {
            ++frames;
            passed += seconds;
        });
    }

    void play(const std::string& script) {
        std::vector<ScriptCommand> commands;
        ASSERT_EQ(readScript(script, commands), "");
        ScriptPlayer player(std::move(commands), folder(), [] { return Image{}; });
        frames = 0;
        passed = 0;
        playGame(nullptr, false, &player);
        EXPECT_EQ(player.failure(), "");
    }

    // Loads nothing but empty steps; the label turns to done once nLoaded reaches nTotal, and that
    // ends the script. The result is the sum of the seconds handed to the callback.
    float secondsToLoad(int steps) {
        Label* const label = Label::create("loading");
        scene->addChild(label);
        KovResManager::sharedInstance()->loadMultiAsync({}, std::vector<std::function<void()>>(steps, [] {}), scene,
                                                        [=](const KovResResult& result) {
                                                            if (result.nLoaded == result.nTotal) label->setText("done");
                                                        });
        play("until \"done\"");
        // Must go, or the next call's script would find the old done and end at once.
        label->removeFromParent();
        return passed;
    }

    int frames = 0;
    float passed = 0;
};

TEST_F(LoopTest, BehindACoverStepsOfLoadingWaitForNoDisplay) {
    constexpr int kSteps = 30;
    const float open = secondsToLoad(kSteps);
    director().setCovered(true);
    EXPECT_LT(secondsToLoad(kSteps), open / 2);
}

TEST_F(LoopTest, ACoverAloneBringsNoFurtherFrames) {
    director().setCovered(true);
    play("wait 0.2");
    // At 60 frames a second, 0.2 s are 12 frames, so three are to spare.
    EXPECT_LE(frames, 15);  // and not thousands

    director().stopAnimation();
    callForFrame();
    play("wait 0.1");
    EXPECT_EQ(frames, 1);  // for what was sent; the game stands still
    EXPECT_EQ(passed, 0);
}

}  // namespace
