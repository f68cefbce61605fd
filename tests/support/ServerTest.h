#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Classes/Network/KovNetwork.h"
#include "Classes/Network/Request.h"
#include "server/machinery/PracticeServer.h"
#include "tests/support/GameTest.h"

// The real game, from its boot scene on, and the practice server in one process, on one thread and one clock.
class ServerTest : public GameTest {
protected:
    void SetUp() override;
    void TearDown() override;
    virtual void startServer();  // again, as on another day: the players are still there

    // The game's road, over the real sockets. `logIn` goes all of it from the loading of tables on, and creates a
    // commander of the account's name where there is none.
    void logIn(const std::string& account = "tester");
    void logInAccount(const std::string& account);  // gets the token
    void enter(bool reconnect = false);             // up to the gateway's answer

    void silence();  // the server hears and says nothing any more; its lines stay

    server::Player& player(const std::string& account = "tester") { return server->players.ofAccount(account); }
    std::string possessions();  // all that is kept of the player, but for the open battle and the clocks
    void until(const std::function<bool()>& come, float seconds = 5);

    // What becomes of the next request with this code, in place of its function.
    void answerNext(int32_t request, std::function<void(server::Session&)> plan) { plans_[request] = std::move(plan); }
    void refuseNext(int32_t request, int result);
    void withholdNext(int32_t request);
    void cutNext(int32_t request);  // the line breaks within the answer

    engine::Ref<server::PracticeServer> server;
    engine::Ref<engine::Node> owner;  // of requests and observers
    std::vector<Frame> requests;      // all that came to the server
    std::vector<int> refusals;        // shown to the player
    std::string token;
    bool spinner = false;
    bool skipsTutorial = true;  // a new commander knows the game, and goes to the city at once

private:
    std::map<int32_t, std::function<void(server::Session&)>> plans_;
};
