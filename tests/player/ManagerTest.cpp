/*
 * Sets up a logged-in player on an empty scene and view against a practice server, and turns what
 * the client does into text and numbers that a test can compare. `listen` records notifications,
 * and `ask` runs one request until its spinner goes. `resend` clears what its own messages posted.
 */
#include "tests/player/ManagerTest.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "server/State.h"
#include "server/player/Supplies.h"

using namespace engine;

void ManagerTest::SetUp() {
    ServerTest::SetUp();
    scenes().pushScene(make<KovBaseScene>(KovLayerIndex::mainScene));
    scenes().pushView(make<KovBaseView>(KovLayerIndex::mainView));
    logIn();
    run(0.1f);
}

void ManagerTest::listen(const std::vector<std::string>& names) {
    for (const std::string& name : names) {
        notifications().observe(scene, name, [this, name](Object* object) {
            const auto* value = static_cast<Value*>(object);
            // For a list, the first item stands for the whole.
            if (value && !value->items().empty()) value = value->items().front();
            posted += name.substr(4) + (value ? "=" + value->text() : "") + " ";
        });
    }
}

void ManagerTest::listen(int32_t message, const std::string& name) {
    notifications().observe(scene, networkNotification(message), [this, name](Object*) { posted += name + " "; });
}

ManagerTest::Refusals ManagerTest::ask(const std::function<void()>& request) {
    refusals.clear();
    posted.clear();
    request();
    // Checked first, because the wait below would end at once without a spinner.
    EXPECT_TRUE(spinner);
    until([this] { return !spinner; });
    frame();
    return refusals;
}

void ManagerTest::resend() {
    server::refill(player());
    server::sendPlayerData(server->sessions.back(), player());
    run(1);
    posted.clear();
}
