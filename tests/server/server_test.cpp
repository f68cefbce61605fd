// The practice server by itself: its clock, its file, and what it does with requests that go wrong.
#include <filesystem>
#include <fstream>

#include "Classes/Network/socket/TCPClientSocket.h"
#include "Item.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/files/Files.h"
#include "resources.pb.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Process.h"
#include "system.pb.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

class PracticeServerTest : public ServerTest {
protected:
    void ask() {
        refusals.clear();
        request(owner, CMD_STAMINA_CTS_BUYSTAMINA()).answer<CMD_STAMINA_STC_BUYSTAMINARESPONSE>().send();
    }
};

TEST_F(PracticeServerTest, ARequestWithoutAFunctionIsNamedAndRefused) {
    logIn();
    server->intercept = [](server::Session& session, const Frame& frame) {
        if (frame.code != ITEM_CTS_DELETEITEM) return false;
        server::Handlers().handle(session, frame);  // of a server without features
        return true;
    };
    expectWarning("the request ITEM_CTS_DELETEITEM (20004003) has no function yet");
    request(owner, CMD_ITEM_CTS_DELETEITEM()).answer<CMD_ITEM_STC_SELLITEM>().send();
    until([&] { return !spinner; });
    EXPECT_EQ(refusals, std::vector<int>{Fail});
}

TEST_F(PracticeServerTest, ATestDecidesWhatBecomesOfARequest) {
    logIn();
    refuseNext(STAMINA_CTS_BUYSTAMINA, STAMINA_BuyCountLimit);
    ask();
    until([&] { return !spinner; });
    EXPECT_EQ(refusals, std::vector<int>{STAMINA_BuyCountLimit});

    // A heartbeat calms the watch, but no spinner.
    requests.clear();
    withholdNext(STAMINA_CTS_BUYSTAMINA);
    ask();
    run(11);
    EXPECT_TRUE(spinner);
    EXPECT_FALSE(KovNetwork::sharedInstance()->getbNeedCheck());
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].code, STAMINA_CTS_BUYSTAMINA);

    bool lost = false;
    notifications().observe(owner, "network_connection_error", [&](Object*) { lost = true; });
    cutNext(STAMINA_CTS_BUYSTAMINA);
    ask();
    until([&] { return lost; });
    EXPECT_EQ(refusals, std::vector<int>());
    EXPECT_TRUE(server->sessions.empty());
}

TEST_F(PracticeServerTest, AnswersWhatTheGameSendsByItself) {
    logIn();
    request(owner, CMD_LG_CTG_KEEPALIVE()).answer<CMD_LG_GTC_KEEPALIVE>().send();
    until([&] { return !spinner; });
    CMD_LG_CTS_UmengInfo push;
    push.set_umengtoken("");
    request(owner, push).answer<CMD_LG_STC_UmengInfoResp>().send();
    until([&] { return !spinner; });

    silence();
    ask();
    run(11);
    EXPECT_TRUE(KovNetwork::sharedInstance()->getbNeedCheck());
}

TEST_F(PracticeServerTest, TimePasses) {
    logIn();
    player().stamina = {10, wallClock().seconds(), 2};
    int beats = 0, days = 0, stamina = 0, bought = -1;
    observe(owner, MSG_STC_HEARTBEAT, [&] { ++beats; });
    observe(owner, GLOB_STC_NEWDAY, [&] { ++days; });
    observe<CMD_STAMINA_STC_SENDSTAMINAINFO>(owner, [&](const auto& m) {
        stamina = m.currstamina();
        bought = m.hasbuycount();
    });
    run(60);
    EXPECT_EQ(beats, 6);
    EXPECT_EQ(days, 0);

    wallClock().set(wallClock().now() + 86400);
    run(15);
    EXPECT_EQ(days, 1);
    EXPECT_GT(stamina, 10);
    EXPECT_EQ(bought, 0);
}

TEST_F(PracticeServerTest, TheNewDayComesBeforeItsFirstAnswerAndOnlyToACommander) {
    std::string heard;
    observe(owner, GLOB_STC_NEWDAY, [&] { heard += "day "; });
    observe(owner, LG_GTC_KEEPALIVE, [&] { heard += "answer "; });
    logInAccount("tester");
    enter();
    run(11);
    EXPECT_EQ(heard, "");

    logIn();
    request(owner, CMD_LG_CTG_KEEPALIVE()).send();
    frame();
    wallClock().advance(86400);
    run(1);
    EXPECT_EQ(heard, "day answer ");
}

TEST_F(PracticeServerTest, WhatIsDamagedOrComesTooEarlyIsRefused) {
    logInAccount("tester");
    expectWarning("STAMINA_CTS_BUYSTAMINA (20080001) comes before the login");
    ask();
    until([&] { return !spinner; });
    EXPECT_EQ(refusals, std::vector<int>{Fail});

    expectWarning("LG_CTG_LOGIN (c) is damaged");
    refusals.clear();
    observe<CMD_LG_GTC_LOGIN>(owner, [](const auto&) { ADD_FAILURE() << "welcomed"; });
    KovNetwork::sharedInstance()->sendMessage(CMD_LG_CTG_KEEPALIVE(), LG_CTG_LOGIN);
    until([&] { return !refusals.empty(); });
}

TEST_F(PracticeServerTest, NoAccountSpoilsAnotherInTheFile) {
    const std::string lookalike("tester\0x", 8);
    player().name = "first";
    player(lookalike).name = "second";
    startServer();
    EXPECT_EQ(player().name, "first");
    EXPECT_EQ(player(lookalike).name, "second");
}

TEST_F(PracticeServerTest, ADamagedFileIsPutAside) {
    logIn();
    server = nullptr;
    const std::string folder = files().writablePath() + "practice/", file = folder + "players.json";
    for (const std::string& damage :
         {std::string("{\"players\": {\"tester\": {\"na"), std::string(R"({"players":{"tester":{"level":"x"}}})")}) {
        std::ofstream(file) << damage;
        expectWarning(file + " can't be read");
        startServer();
        EXPECT_EQ(player().name, "");
        server = nullptr;
        wallClock().advance(1);
    }
    int kept = 0;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        kept += entry.path().filename().string().rfind("damaged-", 0) == 0;
    }
    EXPECT_EQ(kept, 2);
}

TEST_F(PracticeServerTest, EmptyTablesStillMakeAPlayer) {
    std::filesystem::create_directories(folder() + "i18n/Data/JsonData");
    for (const auto& entry : std::filesystem::directory_iterator(kResourceFolder + "/i18n/Data/JsonData")) {
        std::ofstream(folder() + "i18n/Data/JsonData/" + entry.path().filename().string()) << R"({"data":[]})";
    }
    files().setSearchPaths({folder()});
    startServer();
    logIn();
    EXPECT_EQ(player().name, "tester");
}

TEST_F(PracticeServerTest, ServesFromAProcessThatEndsWithItsParent) {
    server = nullptr;
    const auto play = [] {
        std::string error;
        const int port = server::startPracticeServer(error);
        TCPClientSocket line(IPAddress(), port);
        const std::string frame = packFrame(LG_CTG_KEEPALIVE, "");
        line.SendData(frame.data(), static_cast<int>(frame.size()));
        char answer[64];
        std::_Exit(line.RecvData(answer, sizeof answer) == static_cast<int>(frame.size()) ? 0 : 1);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");

    startServer();  // the folder is free again
    const Ref<server::PracticeServer> second(new server::PracticeServer);
    EXPECT_NE(second->failure(), "");
}

}  // namespace
