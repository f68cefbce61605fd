/*
 * Boots the real game on the test engine, with a desktop channel in place of a store's. `start`
 * may be called again, and each time takes the old engine state down first.
 */
#include "tests/support/GameTest.h"

#include "Classes/Game.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/GameApplication.h"
#include "Classes/framework/screens/KovSceneManager.h"

using namespace engine;

void GameTest::SetUp() {
    EngineTest::SetUp();
    U8SDKInterface::setInstance(&channel);
    gameApplication().setFirstScene(startGame);
    start({1136, 640});
}

void GameTest::TearDown() {
    // The engine goes down while the channel is still set; the globals are reset after it, for the
    // next test.
    EngineTest::TearDown();
    U8SDKInterface::setInstance(nullptr);
    features() = {};
}

void GameTest::start(Size screen) {
    scene = nullptr;
    director().shutDown();
    director().setFrameSize(screen);
    ASSERT_TRUE(application().launched());
    scene = director().scene();
    if (startsWithLogin) return;
    // Emptied before the switch, or the login scene would begin a login.
    features().loginScene = nullptr;
    scenes().backToLoginScene();
}
