/*
 * Prepares what the login server answers and leads the game from its launch through the login
 * screen to the creation of a commander or into the city. The server's lists are set before the
 * game asks for them, then the launch methods wait until the login has a token and no waiting
 * layer is visible. Taps and checks work on what the stage shows at that moment, so they belong
 * after such a wait.
 */
#include "tests/login/LoginTest.h"

#include <algorithm>

#include "Classes/framework/screens/KovWaitNetLayer.h"
#include "desktop/Stage.h"

using namespace engine;
using namespace RuvEntity;

void LoginTest::listServers(const std::vector<Page>& pages) {
    CMD_LG_LTC_SERVERLIST& list = server->serverList;
    list.clear_pages();
    for (const Page& page : pages) {
        PageInfo& listed = *list.add_pages();
        // The page has been added already, so the numbers start at 1.
        listed.set_pagename("Page " + std::to_string(list.pages_size()));
        listed.set_sortid(-list.pages_size());  // the game goes by the order of arrival
        for (const Server& one : page) {
            ServerInfo& info = *listed.add_servers();
            info.set_serverid(one.id);
            info.set_type(0);
            info.set_zone(0);
            info.set_name(one.name);
            info.set_gateip("127.0.0.1");
            info.set_gateport(server->port());
            info.set_state(one.state);
            info.set_tips(one.tips);
        }
    }
}

void LoginTest::tellHistoryNext(const std::vector<int>& ids) {
    // The ids are captured by copy, since the answer is given after this method has returned.
    answerNext(LG_CTL_SERVERLIST, [ids](server::Session& session) {
        CMD_LG_LTC_LATESTLOGININFO latest;
        for (const int id : ids) latest.add_serverlist(id);
        // The list is read when the request arrives, so a listServers after this call still
        // counts.
        session.push(session.server.serverList);
        session.push(latest);
    });
}

void LoginTest::launchToLogin(Size screen) {
    launch(screen);
    awaitServers();
}

void LoginTest::awaitServers() {
    // Neither sign is enough alone: nothing spins before the login begins, and the token may be
    // there while the list is still awaited.
    until([] { return !manager().getpLoginData()->getsToken().empty() && !spins(); });
}

void LoginTest::launchToCreation(Size screen) {
    launchToLogin(screen);
    pressStart();
    awaitScene(KovLayerIndex::commanderScene);
}

void LoginTest::pressStart() { playScript(R"(tap "Login_GO_N.png")"); }

void LoginTest::playOn() {
    awaitServers();
    walkIntoCity(manager().getpLoginData()->getsAccount());
    EXPECT_FALSE(spins());
}

bool LoginTest::shows(const std::string& what) {
    const std::vector<StageItem> stage = readStage();
    // A text may merely contain what is sought, but a picture must have exactly that name.
    return std::any_of(stage.begin(), stage.end(), [&](const StageItem& item) {
        return item.text.find(what) != std::string::npos || item.picture == what;
    });
}

bool LoginTest::spins() {
    const auto& layers = scenes().getpDeviceLayer()->children();
    return std::any_of(layers.begin(), layers.end(), [](const Ref<Node>& layer) {
        // A waiting layer that is hidden but still among the children doesn't count.
        return dynamic_cast<const KovWaitNetLayer*>(layer.get()) && layer->isVisible();
    });
}
