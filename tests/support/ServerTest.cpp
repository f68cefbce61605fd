/*
 * Runs a practice server in the same process and steps it with the test's frames, so that waiting
 * for an answer means running frames. Requests pass through one intercept, which records them and
 * may carry out a plan in place of the server's own answer. A login by hand takes two connections:
 * the first fetches a token, the second enters with it.
 */
#include "tests/support/ServerTest.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "character.pb.h"
#include "engine/base/Scheduler.h"
#include "login.pb.h"
#include "server/machinery/Json.h"
#include "server/player/Guides.h"

using namespace engine;
using namespace RuvEntity;

void ServerTest::SetUp() {
    GameTest::SetUp();
    owner = Node::create();
    setRequestScreen({[this](bool show) { spinner = show; }, [this](int result) { refusals.push_back(result); }});
    startServer();
}

void ServerTest::TearDown() {
    // The client goes before the server, and the callbacks that hold `this` are dropped before the
    // game itself is taken down.
    KovNetwork::destroy();
    server = nullptr;
    owner = nullptr;
    setRequestScreen({});
    GameTest::TearDown();
}

void ServerTest::startServer() {
    server = nullptr;  // leaves the folder first
    server = new server::PracticeServer;
    ASSERT_EQ(server->failure(), "");
    server->bringsMonsters = server->bringsGuilds = false;
    server->stepWithFrames();
    server->intercept = [this](server::Session& session, const Frame& frame) {
        requests.push_back(frame);
        if (frame.code == CRT_CTS_CREATE && session.player && skipsTutorial)
            server::skipTutorial(player(session.account));
        // Finds the plan and removes it in one go: it meets a single request, and the next one
        // with that code reaches the server. The result tells the server whether the request is
        // already dealt with.
        const auto plan = plans_.extract(frame.code);
        if (plan) plan.mapped()(session);
        return !plan.empty();
    };
}

void ServerTest::silence() { scheduler().cancelAll(server); }

// Works on a copy and clears what changes by time or battle alone, so that two of these texts can
// be compared for equality.
std::string ServerTest::possessions() {
    server::Player all = player();
    all.battle = {};
    all.stamina.since = all.skillPoints.since = all.rations.since = all.company.seenAt = 0;
    all.company.battles = 0;  // also the lost ones
    return server::JsonWriter::write(all);
}

void ServerTest::until(const std::function<bool()>& come, float seconds) {
    // Asks before each frame, so what is already true costs none; 20 seconds are 1200 frames. A
    // failure leaves only this function, and the caller goes on.
    for (int frames = static_cast<int>(seconds * 60); !come(); --frames) {
        ASSERT_GT(frames, 0) << "it did not come";
        frame();
    }
}

void ServerTest::refuseNext(int32_t request, int result) {
    // There is one plan per request code: a second one set before the request arrives replaces the
    // first.
    plans_[request] = [result](server::Session& session) { session.reply(result); };
}

void ServerTest::withholdNext(int32_t request) {
    // A plan that does nothing still counts as one, so the request is taken and no answer goes
    // out.
    plans_[request] = [](server::Session&) {};
}

void ServerTest::cutNext(int32_t request) {
    plans_[request] = [](server::Session& session) {
        const std::string frame = packFrame(CRT_STC_STATUS, "cut");
        // All but the last byte: the client is left with a frame that it cannot complete when the
        // line closes.
        session.connection.send(frame.substr(0, frame.size() - 1));
        session.connection.close();
    };
}

void ServerTest::logInAccount(const std::string& account) {
    KovNetwork::sharedInstance()->disconnect();
    ASSERT_TRUE(KovNetwork::sharedInstance()->connect("127.0.0.1", server->port(), false));
    CMD_LG_CTL_LOGIN login;
    login.set_account(account);
    login.set_password("from the channel");
    login.set_devicecode("00:00");
    login.set_appcode("kov");
    // An empty token marks the wait below, so one from an earlier login would end it at once.
    token.clear();
    const Ref<Node> asker(Node::create());
    request(asker, login).answer<CMD_LG_LTC_LOGIN>([&](const auto& reply) { token = reply.token(); }).send();
    until([&] { return !token.empty(); });
}

// Needs the token from `logInAccount`, which therefore comes first.
void ServerTest::enter(bool reconnect) {
    KovNetwork::sharedInstance()->disconnect();
    ASSERT_TRUE(KovNetwork::sharedInstance()->connect("127.0.0.1", server->port(), true));
    CMD_LG_CTG_LOGIN login;
    login.set_token(token);
    login.set_deviceid("00:00");
    login.set_platid("kov");
    login.set_clientos("1.0");
    login.set_reconnect(reconnect);
    bool answered = false;
    const Ref<Node> asker(Node::create());
    request(asker, login).answer(LG_GTC_LOGIN, [&] { answered = true; }).send();
    until([&] { return answered; });
}

void ServerTest::logIn(const std::string& account) {
    for (const auto& step : scenes().initPublicRes()) step();
    bool complete = false;
    const Ref<Node> asker(Node::create());
    // Registered before the login, since the signal may come while its answers are still awaited.
    observe(asker, CRT_STC_SendInfoFinish, [&] { complete = true; });
    // Must be asked before the login; a new account then has to create its commander before the
    // information can be complete.
    const bool isNew = !server->players.hasCommander(account);
    logInAccount(account);
    enter();
    if (isNew) {
        CMD_CRT_CTS_CREATE create;
        create.set_gender(1);
        create.set_name(account);
        request(asker, create).answer<CMD_CRT_STC_CREATE>().send();
    }
    until([&] { return complete; });
    refusals.clear();  // of an account that had no commander yet
}
