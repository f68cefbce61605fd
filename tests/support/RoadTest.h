#pragma once
#include <map>
#include <string>

#include "Classes/framework/screens/KovLayerIndex.h"
#include "engine/app/Platform.h"
#include "tests/support/PlayScript.h"
#include "tests/support/ServerTest.h"

// A phone whose settings a test gives.
class TestPhone : public engine::Platform {
public:
    std::string macAddress() override { return "02:00:00:00:00:01"; }
    std::string packageName() override { return "com.brenx.kov"; }
    std::string versionName() override { return "1.0.0"; }
    std::string setting(const std::string& name) override { return settings[name]; }

    std::map<std::string, std::string> settings{{"account", "tester"}};
};

// The game as a player meets it: by its own screens, with its own spinner and boxes, against the practice server. A
// test prepares server and phone, and then launches the game.
class RoadTest : public ServerTest {
protected:
    void SetUp() override;
    void TearDown() override;
    void startServer() override;

    void launch(engine::Size screen = {1136, 640});  // also once more, as on another day
    // Launches and goes all the way, until the doors have opened on the city. A new player takes what is offered.
    void enterCity(engine::Size screen = {1136, 640});
    void walkIntoCity(const std::string& account);  // the part from the start button on
    void awaitScene(KovLayerIndex scene);           // with its doors open

    TestPhone phone;
};
