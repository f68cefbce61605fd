/*
 * Joins phone, practice server and game, and walks through the game's own screens by script. The
 * server's address reaches the game through the phone's settings, so both must be ready before a
 * launch.
 */
#include "tests/support/RoadTest.h"

#include <algorithm>

#include "Classes/framework/loading/KovLoadingLayer.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "engine/app/PendingWork.h"

using namespace engine;

void RoadTest::SetUp() {
    // Set before the base class, whose SetUp already starts the game.
    setPlatform(&phone);
    ServerTest::SetUp();
    run(0.1f);  // what the channel still had to say to the first start
}

void RoadTest::startServer() {
    ServerTest::startServer();
    // Written at every start, since a new server may have another port.
    phone.settings["server"] = "127.0.0.1:" + std::to_string(server->port());
}

void RoadTest::TearDown() {
    ServerTest::TearDown();
    // The phone is a member of the test, so the platform lets go of it, but not before the game is
    // down.
    setPlatform(nullptr);
}

void RoadTest::launch(Size screen) {
    startsWithLogin = true;
    start(screen);
    // Starting the game shut the director down, so the server has to be tied to the frames again.
    if (server) server->stepWithFrames();
}

void RoadTest::enterCity(Size screen) {
    launch(screen);
    playScript(R"(until "Home beach")");
    walkIntoCity(phone.settings["account"]);
}

void RoadTest::walkIntoCity(const std::string& account) {
    // Asked before the tap, because the walk itself creates the commander; an empty guid means
    // there is none yet.
    const bool isNew = player(account).guid.empty();
    playScript(R"(tap "Login_GO_N.png")");
    if (isNew) {
        awaitScene(KovLayerIndex::commanderScene);
        playScript(R"(tap "Comm_Btn_Start_N.png")");
    }
    awaitScene(KovLayerIndex::mainScene);
}

static bool areDoorsShown() {
    const auto& layers = scenes().getpDeviceLayer()->children();
    return std::any_of(layers.begin(), layers.end(), [](const Ref<Node>& layer) {
        return dynamic_cast<const KovLoadingLayer*>(layer.get()) && layer->isVisible();
    });
}

void RoadTest::awaitScene(KovLayerIndex index) {
    constexpr float kPatience = 20;
    const auto hasCome = [index] {
        PendingWork::wait(kPatience);  // or on a busy machine the frames would run out before the loader is done
        // The scene can be current while the doors still cover it, so both are asked.
        return scenes().getCurrentSceneIndex() == index && !areDoorsShown();
    };
    until(hasCome, kPatience);
}
