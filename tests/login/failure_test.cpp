// Every way in which the road can fail ends in words that a player can read, and in a way on.
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "character.pb.h"
#include "engine/base/Notifications.h"
#include "errorcode.pb.h"
#include "resources.pb.h"
#include "server/State.h"
#include "tests/login/LoginTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Nothing listens here, so connecting is refused at once instead of running into a time-out.
constexpr int kDeadPort = 1;
// Sent as the body of a message, this makes the game warn of a damaged one.
constexpr const char* kDamaged = "\x12\x7F";
constexpr char kFieldTwo = 0x10;  // a number follows
constexpr const char* kRefused = "Create TCP Socket Failed";

// Most tests here break one step, answer the box with confirm(), and then call playOn() to show
// that the same game still gets in.
class RoadFailureTest : public LoginTest {
protected:
    // Just one box comes in time, with these words, and nothing keeps the player from answering it.
    void confirm(const std::string& words, float seconds = 5) {
        // Keys such as System_Warning_4 have underscores, so one in the words means that a key was
        // never turned into text.
        EXPECT_EQ(words.find('_'), std::string::npos) << "this is no text for a player";
        until([&] { return shows(words); }, seconds);
        // Leaves time for a second box to turn up before they are counted, and for the spinner to
        // go.
        run(1);
        EXPECT_FALSE(spins());
        // Boxes can hang on the scene or on the view, so both lists are added up.
        EXPECT_EQ(scenes().getCurrentScene()->vPopupList.size() + viewPopups(), 1u);
        playScript("shot " + std::to_string(++boxes_) + ".png\ntap \"OK\"\ngone \"" + words + "\"");
    }

    // Flushes first, so that what a test has just pushed still arrives before the line is closed.
    static void hangUp(server::Session& session) {
        session.connection.flush();
        session.connection.close();
    }

private:
    static size_t viewPopups() { return scenes().getCurrentView() ? scenes().getCurrentView()->vPopupList.size() : 0; }

    int boxes_ = 0;
};

// --- the channel ---

TEST_F(RoadFailureTest, TheChannelRefuses) {
    launchToLogin();
    const Ref<U8LoginResult> result(new U8LoginResult);
    // The signs of markup must appear as they are; confirm() looks for exactly these words.
    result->error = "Wrong <code> & no luck";
    notifications().post("GameBeforeVerify");
    EXPECT_TRUE(spins());
    notifications().post("GameAfterVerify", result);
    confirm(result->error);
    // The one login is that of the launch. A refusal by the channel must not lead to another.
    EXPECT_EQ(sent<CMD_LG_CTL_LOGIN>().size(), 1u);
    playOn();
}

// --- the login server ---

TEST_F(RoadFailureTest, NobodyListensAtTheLoginServer) {
    // Swaps in the dead address and keeps the real one, which is put back below so that the start
    // button can succeed.
    const std::string address = std::exchange(phone.settings["server"], "127.0.0.1:" + std::to_string(kDeadPort));
    expectWarning(kRefused);
    launch();
    confirm(text("ConnectError"), 1);
    EXPECT_TRUE(shows(text("LOGIN_ChooseServer")));

    phone.settings["server"] = address;
    pressStart();
    playOn();
}

TEST_F(RoadFailureTest, TheLoginServerIsSilent) {
    withholdNext(LG_CTL_LOGIN);
    launch();
    // The spinner is still there after 30 seconds, and the box must come within the next five.
    run(30);
    EXPECT_TRUE(spins());
    confirm(text("System_Warning_4", LG_CTL_LOGIN));
    playOn();
}

TEST_F(RoadFailureTest, TheLoginServerFallsSilentWithinItsAnswer) {
    // The list alone is half of the answer. The latest logins are still owed, so the request has
    // to time out as if nothing had come.
    answerNext(LG_CTL_SERVERLIST, [](server::Session& session) { session.push(session.server.serverList); });
    launch();
    run(30);
    EXPECT_TRUE(spins());
    confirm(text("System_Warning_4", LG_CTL_SERVERLIST));
    playOn();
}

// The line is cut twice, first at the login and then at the list. Either way the box must come
// within a second, without waiting for the time-out.
TEST_F(RoadFailureTest, TheLoginServerGoesWithinAFrame) {
    cutNext(LG_CTL_LOGIN);
    launch();
    confirm(text("ConnectError"), 1);

    cutNext(LG_CTL_SERVERLIST);
    pressStart();
    confirm(text("ConnectError"), 1);
    playScript(R"(tap "Choose a server"
                  tap "Home beach")");
    playOn();
}

TEST_F(RoadFailureTest, TheStartButtonAsksAgainForAListThatFailed) {
    // One half of the answer is damaged each time and the other half arrives whole, in the usual
    // order of list first and logins second.
    for (const MsgCode damaged : {LG_LTC_SERVERLIST, LG_LTC_LATESTLOGININFO}) {
        SCOPED_TRACE(damaged);
        expectWarning("damaged message");
        answerNext(LG_CTL_SERVERLIST, [damaged](server::Session& session) {
            const bool isList = damaged == LG_LTC_SERVERLIST;
            if (!isList) session.push(session.server.serverList);
            session.connection.send(packFrame(damaged, kDamaged));
            if (isList) session.push(CMD_LG_LTC_LATESTLOGININFO());
        });
        launch();
        until([] { return shows(KovJsonManager::getGlobalErrcode(Fail)); });
        // Longer than a request waits for its answer: no time-out may follow the error that was
        // already shown.
        run(40);
        EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
        pressStart();
        playScript(R"(until "Home beach")");
    }
    playOn();
}

// The login is finished, so the closed line is no failure and stays unmentioned for 40 seconds.
// The next tap for the list has to bring it all the same.
TEST_F(RoadFailureTest, ALoginServerThatOwesNothingMayGo) {
    launchToLogin();
    line().connection.close();
    run(40);
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    playScript(R"(tap "Home beach"
                  until "Far island")");
}

// The place in the list is the result code: the first reason belongs to 1, the last to 6, and 3
// and 4 share their words.
TEST_F(RoadFailureTest, TheAccountIsRefused) {
    const char* const reasons[] = {"LOGIN_PSWD_Error",   "LOGIN_Account_Error",      "LOGIN_Account_Lock",
                                   "LOGIN_Account_Lock", "LOGIN_Account_Data_Error", "LOGIN_Account_Timeout"};
    launch();
    int result = 0;
    for (const char* reason : reasons) {
        refuseNext(LG_CTL_LOGIN, ++result);
        // The launch logs in by itself, which covers result 1; from 2 on the button has to do it.
        if (result > 1) pressStart();
        confirm(text(reason));
    }
    // Starts at 7, the first code without words of its own. These codes share one text that names
    // the number.
    for (const int unknown : {++result, 99, -1}) {
        refuseNext(LG_CTL_LOGIN, unknown);
        pressStart();
        confirm(text("LOGIN_Refused", unknown));
    }
    EXPECT_TRUE(sent<CMD_LG_CTL_SERVERLIST>().empty());

    pressStart();
    playOn();
}

// --- the choice of a server ---

TEST_F(RoadFailureTest, NoServerIsChosen) {
    listServers({{{1, ServerState::busy}}});
    launchToLogin();
    pressStart();
    playScript(R"(until "Please choose a server first."
                  tap "Choose a server"
                  tap "S1 Isle")");
    playOn();
}

// Isle gives its own notice, which is shown as it is. Reef has none and gets the general sentence
// with its name. Cape is merely full, which doesn't keep the player out.
TEST_F(RoadFailureTest, ThePlayersServerIsClosed) {
    listServers({{{1, ServerState::closed, "Isle", "Back at noon."},
                  {2, ServerState::closed, "Reef"},
                  {3, ServerState::full, "Cape"}}});
    tellHistoryNext({1});
    launchToLogin();
    pressStart();
    playScript(R"(until "Back at noon."
                  wait 0.4
                  shot closed.png
                  tap "S1 Isle"
                  tap "S2 Reef"
                  until "S2 Reef is closed right now."
                  tap "S3 Cape")");
    EXPECT_TRUE(sent<CMD_LG_CTG_LOGIN>().empty());
    playOn();
}

TEST_F(RoadFailureTest, TheServerClosesBehindTheLoadingScreen) {
    launchToLogin();
    pressStart();
    // Changes only the state that the game remembers, after the button has let the player through.
    // So the state must be looked at once more before the gateway is called. The server's list
    // still has it open, and choosing it there again helps.
    manager().getpLoginData()->setnServerState(ServerState::closed);
    playScript(R"(until "S1 Home beach is closed right now."
                  wait 0.4
                  shot closed.png
                  tap "S1 Home beach"
                  until "Far island"
                  tap "S1 Home beach")");
    EXPECT_TRUE(sent<CMD_LG_CTG_LOGIN>().empty());
    playOn();
}

// --- the gateway ---

TEST_F(RoadFailureTest, NobodyListensAtTheGateway) {
    ServerInfo& home = *server->serverList.mutable_pages(0)->mutable_servers(0);
    home.set_gateport(kDeadPort);
    expectWarning(kRefused);
    launchToLogin();
    pressStart();
    confirm(text("ConnectError"), 10);

    // The right port reaches the game only with a new list, so the player opens the list and
    // chooses the same server again.
    home.set_gateport(server->port());
    playScript(R"(tap "Home beach"
                  until "Far island"
                  tap "Home beach")");
    playOn();
}

// The refusal and the lost line arrive together. The box must give the refusal with its code 2,
// not the words for a lost connection.
TEST_F(RoadFailureTest, TheGatewayRefusesAndHangsUp) {
    answerNext(LG_CTG_LOGIN, [](server::Session& session) {
        session.reply(2);
        hangUp(session);
    });
    launchToLogin();
    pressStart();
    confirm(text("System_Warning_3", 2), 10);
    playOn();
}

// Without any answer there is no code to show, so this is the plain loss of the line.
TEST_F(RoadFailureTest, TheGatewayGoesBeforeItHasAnswered) {
    cutNext(LG_CTG_LOGIN);
    launchToLogin();
    pressStart();
    confirm(text("System_Warning_1"), 10);
    playOn();
}

TEST_F(RoadFailureTest, TheGameServerCannotTellWhoItIs) {
    answerNext(LG_CTG_LOGIN, [](server::Session& session) {
        CMD_CRT_STC_STATUS status;
        status.set_status(Fail);
        // Admitted by the gateway, but the game server then reports a failure. Its words come from
        // the table of global errors, and the way back leads to the list.
        session.reply(1);
        session.push(status);
    });
    launchToLogin();
    pressStart();
    until([] { return shows(KovJsonManager::getGlobalErrcode(Fail)); }, 10);
    playScript(R"(tap "Home beach"
                  until "Far island"
                  tap "Home beach")");
    EXPECT_FALSE(KovNetwork::sharedInstance()->getbIsGSEnvironment()) << "only the login server has a list";
    playOn();
}

TEST_F(RoadFailureTest, TheGameServerFallsSilentAtAnyStep) {
    CMD_CRT_STC_STATUS known;
    known.set_status(Success);
    launchToLogin();
    // With 0 nothing comes, with 1 the admission, with 2 the player's status as well. The wait
    // must cover all steps up to the player's data, so each case ends in the same time-out, named
    // after the login.
    for (int answers = 0; answers <= 2; ++answers) {
        SCOPED_TRACE(answers);
        answerNext(LG_CTG_LOGIN, [&](server::Session& session) {
            if (answers >= 1) session.reply(1);
            if (answers >= 2) session.push(known);
        });
        playScript(R"(until "Home beach")");
        pressStart();
        confirm(text("System_Warning_4", LG_CTG_LOGIN), 45);
    }
    playScript(R"(until "Home beach")");
    pressStart();
    awaitScene(KovLayerIndex::commanderScene);
    run(60);  // who thinks about a name is not waiting for the server
    // The answer says success, but the new player's data never follows. The creation isn't over
    // with the answer alone and has to time out too.
    refuseNext(CRT_CTS_CREATE, Success);
    playScript(R"(tap "Comm_Btn_Start_N.png")");
    confirm(text("System_Warning_4", CRT_CTS_CREATE), 45);
    playOn();
    // Once the player is in, no time-out left over from the earlier attempts may show up.
    run(60);
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
}

TEST_F(RoadFailureTest, TheGatewaySaysSomethingElseThanItsAnswer) {
    // Only the first of the two messages is damaged, but it is sent twice: at the login and again
    // when the line is made anew.
    for (int time = 0; time < 2; ++time) expectWarning("damaged message");
    launchToLogin();
    // Neither a damaged answer nor a heartbeat may count as the gateway's answer, so both cases
    // wait until the time-out.
    for (const std::string& other : {packFrame(LG_GTC_LOGIN, kDamaged), packFrame(LG_GTC_KEEPALIVE, "")}) {
        const auto say = [&](server::Session& session) { session.connection.send(other); };
        playScript(R"(until "Home beach")");
        answerNext(LG_CTG_LOGIN, say);
        pressStart();
        confirm(text("System_Warning_4", LG_CTG_LOGIN), 45);

        playOn();
        answerNext(LG_CTG_LOGIN, say);
        line().connection.close();
        confirm(text("System_Warning_4", LG_CTG_LOGIN), 35);
    }
}

TEST_F(RoadFailureTest, NobodyEntersAGameThatDoesNotKnowHim) {
    // Sends what follows an admission, with one of its two messages damaged: the status or the
    // commander.
    const auto sendWithout = [](server::Session& session, MsgCode damaged) {
        // The commander below is read from the session's player, so that has to be set first.
        session.player = &session.server.players.ofAccount("tester");
        CMD_CRT_STC_STATUS status;
        status.set_status(Success);
        CMD_CRT_STC_SendInfoFinish end;
        end.set_result(Success);
        const std::string commander = server::baseInfo(*session.player).SerializeAsString();
        for (const auto& [code, body] :
             {std::pair{CRT_STC_STATUS, status.SerializeAsString()}, {CRT_STC_BASEINFO, commander}})
            session.connection.send(packFrame(code, code == damaged ? kDamaged : body));
        // The end is announced in any case. The game then knows that something is missing and
        // needn't wait for the time-out, hence the short limits given to confirm().
        session.push(end);
    };
    const auto answerWithout = [&](MsgCode damaged) {
        expectWarning("damaged message");
        // Captures by copy, since the parameter of the outer function is gone by the time the
        // login arrives.
        answerNext(LG_CTG_LOGIN, [=](server::Session& session) {
            session.reply(1);
            sendWithout(session, damaged);
        });
    };
    launchToCreation();
    expectWarning("damaged message");
    answerNext(CRT_CTS_CREATE, [&](server::Session& session) {
        session.reply(Success);
        sendWithout(session, CRT_STC_BASEINFO);
    });
    playScript(R"(tap "Comm_Btn_Start_N.png")");
    confirm(text("System_Warning_4", CRT_CTS_CREATE), 2);
    playOn();

    for (const MsgCode damaged : {CRT_STC_STATUS, CRT_STC_BASEINFO}) {
        SCOPED_TRACE(damaged);
        launchToLogin();
        answerWithout(damaged);
        pressStart();
        confirm(text("System_Warning_4", LG_CTG_LOGIN), 10);
    }
    playOn();

    answerWithout(CRT_STC_BASEINFO);  // who is in already goes on with what he has
    line().connection.close();
    run(5);
    EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::mainScene);
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    EXPECT_FALSE(spins());
}

TEST_F(RoadFailureTest, AGatewayThatKeepsHangingUpGetsThreeTries) {
    enterCity();
    // Kept to be put back, because the replacement below refers to variables of a single round.
    const auto intercept = server->intercept;
    // First the gateway hangs up without a word, then after admitting the player. An admission
    // alone must not start the count of tries afresh.
    for (const bool answers : {false, true}) {
        SCOPED_TRACE(answers);
        int tries = 0;
        server->intercept = [&](server::Session& session, const Frame&) {
            ++tries;
            CMD_LG_GTC_LOGIN admitted;
            admitted.set_returncode(1);
            if (answers) session.push(admitted);
            hangUp(session);
            return true;
        };
        line().connection.close();
        // One try has been made after 1.5 seconds and two after 3, with the spinner on throughout.
        // The third failure brings the box.
        for (const int expected : {1, 2}) {
            run(1.5f);
            EXPECT_EQ(tries, expected);
            EXPECT_TRUE(spins());
        }
        until([] { return shows(text("System_Warning_1")); });
        EXPECT_EQ(tries, 3);
        // Has to come before the box is answered, or the login in playOn() would be hung up on as
        // well.
        server->intercept = intercept;
        confirm(text("System_Warning_1"));
        playOn();
    }
}

// Four losses are more than the three tries allowed in a row. Each time the line holds for 11
// seconds, after which the tries count from the beginning.
TEST_F(RoadFailureTest, ALineThatHasHeldIsMadeAgainAnyNumberOfTimes) {
    enterCity();
    requests.clear();
    for (size_t losses = 1; losses <= 4; ++losses) {
        line().connection.close();
        until([&] { return sent<CMD_LG_CTG_LOGIN>().size() == losses && !spins(); }, 1);
        run(11);
    }
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
}

TEST_F(RoadFailureTest, HeartbeatsKeepNoSpinnerForEver) {
    enterCity();
    // A heartbeat shows that the line is alive, but it isn't the answer. The spinner stays for 59
    // seconds and must give way within two more.
    answerNext(STAMINA_CTS_BUYSTAMINA, [](server::Session& session) { session.push(CMD_LG_GTC_KEEPALIVE()); });
    request(owner, CMD_STAMINA_CTS_BUYSTAMINA()).answer<CMD_STAMINA_STC_BUYSTAMINARESPONSE>().send();
    run(59);
    EXPECT_TRUE(spins());
    confirm(text("System_Warning_4", STAMINA_CTS_BUYSTAMINA), 2);
    playOn();
}

TEST_F(RoadFailureTest, ALineLostWithinThePlayersDataIsMadeAgain) {
    enterCity();
    // The line goes after the status and before the rest of the player's data. The game must come
    // back by itself, with a login marked as a reconnect and no box.
    answerNext(LG_CTG_LOGIN, [](server::Session& session) {
        CMD_CRT_STC_STATUS known;
        known.set_status(Success);
        session.reply(1);
        session.push(known);
        hangUp(session);
    });
    launch();
    playOn();
    EXPECT_TRUE(sent<CMD_LG_CTG_LOGIN>().back().reconnect());
}

// In the city a lost line is made again in silence; here the player is told, and the one login
// from the start stays the only one.
TEST_F(RoadFailureTest, ALineLostDuringTheCreationIsNotMadeAgain) {
    launchToCreation();
    line().connection.close();
    confirm(text("System_Warning_1"));
    EXPECT_EQ(sent<CMD_LG_CTG_LOGIN>().size(), 1u);
    playOn();
}

TEST_F(RoadFailureTest, NobodyComesBackAfterACloseNotice) {
    enterCity();
    for (int reason = 1; reason <= 6; ++reason) {
        SCOPED_TRACE(reason);
        // Reasons that the enum doesn't know fall back to the words of number 0.
        const bool isKnown = CMD_LG_GTC_CLOSECONNECTION::CloseReason_IsValid(reason);
        requests.clear();
        // The body is put together by hand, so that it can also carry a reason that the enum
        // lacks.
        line().connection.send(packFrame(LG_GTC_CLOSECONNECTION, {kFieldTwo, static_cast<char>(reason)}));
        // On the odd reasons the line is lost right behind the notice. The box must still give the
        // reason, and no reconnect may be tried.
        if (reason % 2) hangUp(line());  // some gateways hang up at once
        confirm(text("Disconnect_error_" + std::to_string(isKnown ? reason : 0)));
        EXPECT_TRUE(sent<CMD_LG_CTG_LOGIN>().empty());
        playOn();
    }

    // The next login has forgotten it.
    line().connection.close();
    until([this] { return sent<CMD_LG_CTG_LOGIN>().back().reconnect() && !spins(); });
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
}

// Unlike a line that merely drops, a refusal is final: one login goes out and its code 2 is shown,
// though the gateway hangs up as well.
TEST_F(RoadFailureTest, ARefusedReconnectIsNotTriedAgain) {
    enterCity();
    requests.clear();
    answerNext(LG_CTG_LOGIN, [](server::Session& session) {
        session.reply(2);
        hangUp(session);
    });
    line().connection.close();
    confirm(text("System_Warning_3", 2));
    EXPECT_EQ(sent<CMD_LG_CTG_LOGIN>().size(), 1u);
    playOn();
}

TEST_F(RoadFailureTest, ALineLostBehindATimeOutStaysLost) {
    withholdNext(LG_CTG_LOGIN);
    launchToLogin();
    pressStart();
    const std::string words = text("System_Warning_4", LG_CTG_LOGIN);
    until([&] { return shows(words); }, 45);
    // The lines go while the time-out box is still open. That must neither add a second box, which
    // confirm() would count, nor change the words of the first.
    for (server::Session& session : server->sessions) session.connection.close();
    confirm(words);
}

}  // namespace
