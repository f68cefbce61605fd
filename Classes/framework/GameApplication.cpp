#include "Classes/framework/GameApplication.h"

#include "Classes/framework/device/Device.h"
#include "Classes/framework/device/KovPlatInterface.h"
#include "engine/app/Director.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr double kGameWidth = 1136, kGameHeight = 640;  // design pixels of the game area

// The largest game area that the screen holds. A point is a pixel of the screen, so whoever places something divides
// its design pixels by the content scale.
static void fitGameArea(Size screen) {
    const double width = screen.width, height = screen.height;
    const bool fullHeight = width / height >= kGameWidth / kGameHeight;
    const double gameWidth = fullHeight ? height * kGameWidth / kGameHeight : width;
    const double gameHeight = fullHeight ? height : width * kGameHeight / kGameWidth;
    director().setContentScale(static_cast<float>(kGameHeight / gameHeight));
    director().setgSceneSize({static_cast<float>(gameWidth), static_cast<float>(gameHeight)});
}

bool GameApplication::launched() {
    if (!director().hasView()) director().openView("My Game");
    director().setAnimationInterval(1.0 / 60);

    const Size frame = director().frameSize();
    fitGameArea(frame);
    const Size game = director().getgSceneSize();
    logInfo("游戏启动 screen %gx%g game area %gx%g scale %g", frame.width, frame.height, game.width, game.height,
            director().contentScale());

    const Ref<Node> scene(firstScene_ ? firstScene_() : nullptr);
    if (!scene) {
        logError("the game has no first scene");
        return false;
    }
    director().run(scene);
    KovPlatInterface::sharedInstance()->customEvent("activate_device");
    return true;
}

void GameApplication::enteredBackground() {
    audio().pauseAll();
    director().stopAnimation();
    lastNetworkType_ = GetNetwrokType();
}

void GameApplication::willEnterForeground() {
    audio().resumeAll();
    director().startAnimation();
    if (GetNetwrokType() != lastNetworkType_) notifications().post("network_connection_error");
}

GameApplication& gameApplication() {
    static GameApplication application;
    return application;
}

Application& engine::application() { return gameApplication(); }
