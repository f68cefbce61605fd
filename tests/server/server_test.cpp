// The practice server by itself: its clock, its file, and what it does with requests that go wrong.
#include <sys/resource.h>

#include <climits>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include "Classes/Network/socket/TCPClientSocket.h"
#include "Item.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/files/Files.h"
#include "resources.pb.h"
#include "server/Veteran.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Process.h"
#include "server/machinery/Tables.h"
#include "server/machinery/Writing.h"
#include "soldier.pb.h"
#include "system.pb.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// While it lives, no file of this process grows past a few bytes.
class FullDisk {
public:
    // Lowers only the soft limit and keeps the hard one, so that the destructor can raise it again
    // without special rights. SIGXFSZ has to be ignored first, since by default it ends the
    // process; once ignored, a write past 16 bytes simply fails with an error.
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit few{16, before_.rlim_max};
        std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &few);
    }
    // Only the limit is restored; the signal stays ignored for the rest of the process.
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before_); }

private:
    rlimit before_{};
};

class PracticeServerTest : public ServerTest {
protected:
    // Starts a further server in the current folder and returns its reason for not running, or an
    // empty text if it has none. The text is copied before the temporary Ref lets go of that
    // server.
    static std::string failureOfAnother() { return Ref<server::PracticeServer>(new server::PracticeServer)->failure(); }

    // Clears the earlier refusals first, so that a test afterwards sees only what came of this one
    // request.
    void ask() {
        refusals.clear();
        request(owner, CMD_STAMINA_CTS_BUYSTAMINA()).answer<CMD_STAMINA_STC_BUYSTAMINARESPONSE>().send();
    }
};

TEST_F(PracticeServerTest, ARequestWithoutAFunctionIsNamedAndRefused) {
    logIn();
    // An interceptor that returns true has dealt with the request, and false passes it on to the
    // usual handling. Only the one code goes to an empty set of handlers, so the login and the
    // heartbeats still work.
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
    // Eleven seconds are enough for a heartbeat, as one comes every ten.
    run(11);
    EXPECT_TRUE(spinner);
    EXPECT_FALSE(KovNetwork::sharedInstance()->getbNeedCheck());
    // The withheld request was recorded once, so the waiting game hasn't sent it again.
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].code, STAMINA_CTS_BUYSTAMINA);

    bool lost = false;
    notifications().observe(owner, "network_connection_error", [&](Object*) { lost = true; });
    cutNext(STAMINA_CTS_BUYSTAMINA);
    ask();
    until([&] { return lost; });
    // A cut line is reported by the notification alone and must not look like a refusal by the
    // server.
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
    // The same eleven seconds as in the test before, but after silence() the watch ends up wanting
    // a check.
    run(11);
    EXPECT_TRUE(KovNetwork::sharedInstance()->getbNeedCheck());
}

TEST_F(PracticeServerTest, TimePasses) {
    logIn();
    // Starts with 10 points counted from now and two purchases, so that both the growth and the
    // daily reset can be seen.
    player().stamina = {10, wallClock().seconds(), 2};
    // The -1 can't come from a reset, so a 0 at the end proves that a message has arrived.
    int beats = 0, days = 0, stamina = 0, bought = -1;
    observe(owner, MSG_STC_HEARTBEAT, [&] { ++beats; });
    observe(owner, GLOB_STC_NEWDAY, [&] { ++days; });
    observe<CMD_STAMINA_STC_SENDSTAMINAINFO>(owner, [&](const auto& m) {
        stamina = m.currstamina();
        bought = m.hasbuycount();
    });
    run(60);
    // One heartbeat every ten seconds makes 60 / 10 = 6.
    EXPECT_EQ(beats, 6);
    EXPECT_EQ(days, 0);

    // Exactly one day passes at a single stroke, so exactly one new day may be announced, however
    // the server looks at its clock in the 15 seconds after it.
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
    // This account has entered but has no commander, so it must hear nothing of a new day.
    run(11);
    EXPECT_EQ(heard, "");

    logIn();
    request(owner, CMD_LG_CTG_KEEPALIVE()).send();
    // One frame passes between the request and the leap of the clock. The server then finds a new
    // day and an open question together, and has to announce the day first.
    frame();
    wallClock().advance(86400);
    run(1);
    EXPECT_EQ(heard, "day answer ");
}

TEST_F(PracticeServerTest, WhatIsDamagedOrComesTooEarlyIsRefused) {
    // The test climbs through three states: an account that hasn't entered, one that has entered
    // without a commander, and a damaged login. The same request is refused in the first two with
    // different warnings.
    logInAccount("tester");
    expectWarning("STAMINA_CTS_BUYSTAMINA (20080001) comes before the login");
    ask();
    until([&] { return !spinner; });
    EXPECT_EQ(refusals, std::vector<int>{Fail});

    enter();
    expectWarning("STAMINA_CTS_BUYSTAMINA (20080001) needs a commander");
    refusals.clear();
    ask();
    until([&] { return !spinner; });
    EXPECT_EQ(refusals, std::vector<int>{Fail});
    // A keepalive needs no commander, so the refusal above concerns the kind of request and not
    // the line.
    request(owner, CMD_LG_CTG_KEEPALIVE()).answer<CMD_LG_GTC_KEEPALIVE>().send();
    until([&] { return !spinner; });

    expectWarning("LG_CTG_LOGIN (c) is damaged");
    refusals.clear();
    observe<CMD_LG_GTC_LOGIN>(owner, [](const auto&) { ADD_FAILURE() << "welcomed"; });
    // Sends the body of a keepalive under the code of a login, so the server gets a login message
    // that it can't read.
    KovNetwork::sharedInstance()->sendMessage(CMD_LG_CTG_KEEPALIVE(), LG_CTG_LOGIN);
    until([&] { return !refusals.empty(); });
}

TEST_F(PracticeServerTest, NoAccountSpoilsAnotherInTheFile) {
    // The length is given because the text holds a zero byte, at which the constructor would
    // otherwise stop. Cut there, the name would read "tester", the account that player() means
    // without an argument.
    const std::string lookalike("tester\0x", 8);
    player().name = "first";
    player(lookalike).name = "second";
    startServer();
    EXPECT_EQ(player().name, "first");
    EXPECT_EQ(player(lookalike).name, "second");
}

TEST_F(PracticeServerTest, ATypoInTheFileIsNamedAndNothingIsTouched) {
    // The folder must be free, or every case would fail with the complaint about another server
    // instead of the one about the file.
    server = nullptr;
    const std::string file = folder() + "practice/players.json";
    const std::pair<std::string, std::string> cases[] = {
        {"{\n\"lastGuid\": 1\n  \"players\": {}}", "line 3, column 3"},
        {"", "line 1, column 1"},
        {std::string(2'000'000, '['), "line 1, column 65"},
        {R"({"players":{"ann":{"soldiers":[{},{"level":"9"}]}}})", "at /players/ann/soldiers/1/level"},
        {R"({"players":{"ann":{"bag":{"1o":2}}}})", R"(at /players/ann/bag: "1o")"},
        {R"({"players":{"ann":{"bag":{"-1":2}}}})", R"(at /players/ann/bag: "-1")"},
        {R"({"world":{"ladder":{"2000000":"7"}}})", R"(at /world/ladder: "2000000")"},
        {R"({"players":{"ann":{"soldiers":[{"quality":2147483647}]}}})", "at /players/ann/soldiers/0/quality"},
        {R"({"players":{"ann":{"stamina":{"points":-1}}}})", "at /players/ann/stamina/points"},
        {R"({"players":{"ann":{"skills":[2147483647]}}})", "at /players/ann/skills/0"},
        {R"({"players":{"ann":{"arena":{"coolDownEnd":-1}}}})", "at /players/ann/arena/coolDownEnd"},
        {R"({"player":{}})", R"(at /: "player")"},
        {R"({"players":[7]})", "at /players"},
        {R"({"version":0})", "at /version"},
        {R"({"players":{"ann":{},"ann":{}}})", R"(at /players: "ann")"},
    };
    for (const auto& [content, place] : cases) {
        // The temporary stream is closed at the end of this statement, so the whole content is in
        // the file before the server reads it.
        std::ofstream(file) << content;
        const std::string failure = failureOfAnother();
        // Searching backwards from position 0 finds the text only at the very start, so this asks
        // what the complaint begins with.
        EXPECT_EQ(failure.rfind(file + ", " + place, 0), 0u) << failure;
        // Compares inside EXPECT_TRUE, so that a failure doesn't print two million brackets.
        EXPECT_TRUE(files().read(file) == content) << place;
    }
}

TEST_F(PracticeServerTest, NothingThatItSavesKeepsItFromStartingAgain) {
    // The extremes at both ends have to survive: the largest int as well as an amount of zero.
    player().purse = {{Coin, INT_MAX}, {Gold, 0}};
    player().stamina.points = INT_MAX;
    // A gender out of range doesn't stop the next start; it comes back as 0, while the large
    // numbers above are kept as they are.
    player().gender = -1;  // as a caller may have asked for
    startServer();
    EXPECT_EQ(player().purse[Coin], INT_MAX);
    EXPECT_EQ(player().stamina.points, INT_MAX);
    EXPECT_EQ(player().gender, 0);
}

TEST_F(PracticeServerTest, AFileFromBeforeMostFieldsStillPlays) {
    server = nullptr;
    // Only a few fields are given. The others take their defaults, such as level 1, and the player
    // must still be able to log in.
    writeFile(folder() + "practice/players.json",
              R"({"players":{"tester":{"guid":"7","name":"Ann","purse":{"1":250},"stamina":{"points":3}}}})");
    startServer();
    logIn();
    EXPECT_EQ(player().name, "Ann");
    EXPECT_EQ(player().purse[1], 250);
    EXPECT_EQ(player().level, 1);
}

TEST_F(PracticeServerTest, WhatKeepsItFromItsFolderIsNamed) {
    // The server of the fixture is still running here and holds the folder.
    EXPECT_NE(failureOfAnother().find("Another practice server"), std::string::npos);
    server = nullptr;
    {
        // The start itself has to save, so a full disk is noticed before anyone plays. The block
        // ends the limit before the next step.
        const FullDisk full;
        EXPECT_NE(failureOfAnother().find("Cannot save the players"), std::string::npos);
    }
    files().setWritablePath(folder() + "practice/players.json");  // in which not even root can write
    EXPECT_NE(failureOfAnother().find("Not a directory"), std::string::npos);
}

TEST_F(PracticeServerTest, AStartTakesAwayWhatAKilledSaveHasLeft) {
    const std::string file = folder() + "practice/players.json", left = file + ".being-written-a1B2c3";
    // The second file is a lookalike that no save has left behind. It must survive, so the
    // clearing has to go by the whole pattern of the name and not just by its beginning.
    for (const std::string& path : {left, file + ".backup"}) writeFile(path, "{}");
    // The server of the fixture still runs, so another one is turned away, and it must be turned
    // away before it clears anything.
    EXPECT_NE(failureOfAnother(), "");  // which may be writing it
    EXPECT_TRUE(std::filesystem::exists(left));
    startServer();
    EXPECT_FALSE(std::filesystem::exists(left));
    EXPECT_TRUE(std::filesystem::exists(file + ".backup"));
}

TEST_F(PracticeServerTest, AVeteranIsAddedWithoutTouchingAnotherPlayer) {
    player().name = "Ann";
    // Letting go of the server writes its players to the file, where addVeteran has to find Ann
    // and leave her as she is.
    server = nullptr;
    EXPECT_EQ(server::addVeteran("Ada"), "");
    const std::string saved = files().read(folder() + "practice/players.json");
    // Ada was added just above, Ann is the name of a commander, and tester is the name of an
    // account; all of them are taken. An empty answer would mean success.
    for (const char* name : {"Ada", "Ann", "tester", "A long name"}) EXPECT_NE(server::addVeteran(name), "") << name;
    // A refused name must leave the file exactly as the successful call has written it.
    EXPECT_EQ(files().read(folder() + "practice/players.json"), saved);
    startServer();
    EXPECT_TRUE(server->players.hasCommander("Ada"));
    EXPECT_EQ(player().name, "Ann");
}

TEST_F(PracticeServerTest, NobodyPlaysWhileSavesFailAndNothingIsLost) {
    logIn();
    std::vector<int> reasons;
    observe<CMD_LG_GTC_CLOSECONNECTION>(owner, [&](const auto& m) { reasons.push_back(m.reason()); });
    {
        const FullDisk full;
        expectWarning("Cannot save the players");  // once
        // This change gives the server something to save, and the save fails while the disk is
        // full.
        player().level = 7;
        run(10);
        // Ten seconds allow for several attempts, yet the player is told just once, with the
        // reason for a fault of the server.
        EXPECT_EQ(reasons, std::vector<int>{CMD_LG_GTC_CLOSECONNECTION::CatastrophicError});
    }
    // The server tries again by itself once there is room. Nobody is logged in by then, so the
    // save can't depend on a player.
    run(3);
    // Level 7 was set while nothing could be saved, so it must have been kept in memory until now.
    EXPECT_NE(files().read(folder() + "practice/players.json").find(R"("level": 7)"), std::string::npos);
    logIn();
}

TEST_F(PracticeServerTest, ACallerWhoNeverReadsLosesItsLine) {
    server->intercept = [](server::Session& session, const Frame&) {
        // Each small request brings an answer of 60,000 bytes. For 500 requests that makes 30
        // million bytes, more than the line takes while nobody reads.
        session.connection.send(packFrame(LG_GTC_KEEPALIVE, std::string(60'000, 'x')));
        return true;
    };
    TCPClientSocket line(IPAddress(), server->port());
    std::string asked;
    for (int n = 0; n < 500; ++n) asked += packFrame(LG_CTG_KEEPALIVE, "");
    line.SendData(asked.data(), static_cast<int>(asked.size()));
    expectWarning("doesn't read");
    run(1);
    EXPECT_TRUE(server->sessions.empty());
}

TEST_F(PracticeServerTest, NobodyWaitsForACallerWhoAsksTooMuch) {
    std::string served;  // by body, and by step
    // The comma expression notes the body and then returns true, so no request reaches its real
    // handler.
    server->intercept = [&](server::Session&, const Frame& frame) { return served += frame.body, true; };
    // Held by a pointer, so that this caller can hang up in the middle of the test.
    auto greedy = std::make_unique<TCPClientSocket>(IPAddress(), server->port());
    TCPClientSocket modest(IPAddress(), server->port());
    // Makes one request of each letter and sends them all in one piece, so the server finds them
    // waiting together.
    const auto ask = [](TCPClientSocket& line, int32_t request, const std::string& bodies) {
        std::string asked;
        for (const char body : bodies) asked += packFrame(request, {body});
        line.SendData(asked.data(), static_cast<int>(asked.size()));
    };
    // Steps the server until it has served the given number of requests and puts a blank after
    // each step. Letters between two blanks were thus served in the same step, and an idle step in
    // between would show as a second blank. The limit of 1000 steps keeps a request that is never
    // served from hanging the test.
    const auto serve = [&](int count) {
        served.clear();
        for (int steps = 0; steps < 1000 && std::count_if(served.begin(), served.end(), isalpha) < count; ++steps) {
            server->step();
            if (!served.empty()) served += ' ';
        }
        return served;
    };
    // A password takes long to check.
    ask(modest, LG_CTL_LOGIN, "mm");
    ask(*greedy, LG_CTL_LOGIN, "ggg");
    // One login per step, with the callers taking turns while both have something to ask: five
    // requests take five steps.
    EXPECT_EQ(serve(5), "m g m g g ");

    ask(modest, LG_CTG_KEEPALIVE, "m");
    ask(*greedy, LG_CTG_KEEPALIVE, std::string(20, 'g'));
    greedy = nullptr;  // what it has asked counts nevertheless
    // A caller gets at most eight of these requests per step. The 20 of the greedy one are served
    // as 8 + 8 + 4, and the modest one has its turn within the first step, after nine requests
    // instead of 21.
    EXPECT_EQ(serve(21), "ggggggggm gggggggg gggg ");
}

TEST_F(PracticeServerTest, ABrowserIsNoGame) {
    server->intercept = [](server::Session&, const Frame&) { return ADD_FAILURE() << "taken for a request", true; };
    TCPClientSocket line(IPAddress(), server->port());
    // A well-formed request follows the text of the browser. It must not be served, so the server
    // has to give up the line at the first bytes that are no frame.
    const std::string post = "POST / HTTP/1.1\r\n\r\n" + packFrame(LG_CTG_KEEPALIVE, "");
    line.SendData(post.data(), static_cast<int>(post.size()));
    expectWarning("a caller is no game");
    run(0.1f);
    EXPECT_TRUE(server->sessions.empty());
}

TEST_F(PracticeServerTest, WhoDoesNotLogInLosesHisLine) {
    logInAccount("tester");
    const TCPClientSocket stranger(IPAddress(), server->port());
    // A step is needed to accept the second line before the sessions can be counted.
    server->step();
    EXPECT_EQ(server->sessions.size(), 2u);
    // Both sessions are made two minutes older, so the age alone can't decide: only the one
    // without an account has to go.
    for (server::Session& session : server->sessions) session.calledAt -= std::chrono::minutes(2);
    server->step();
    ASSERT_EQ(server->sessions.size(), 1u);
    EXPECT_EQ(server->sessions.front().account, "tester");
}

TEST_F(PracticeServerTest, ManyMayCallAtOnce) {
    std::list<TCPClientSocket> lines;
    for (int n = 0; n < 100; ++n) lines.emplace_back(IPAddress(), server->port());
    // A single step has to take in all the waiting callers, not one at a time.
    server->step();
    EXPECT_EQ(server->sessions.size(), lines.size());
}

TEST_F(PracticeServerTest, WhoHasNoCommanderIsNotStored) {
    logInAccount("stranger");
    enter();
    // Asks for the list of servers as well, so that naming an account in a question doesn't store
    // it either.
    CMD_LG_CTL_SERVERLIST list;
    list.set_account("stranger");
    request(owner, list).answer<CMD_LG_LTC_LATESTLOGININFO>().send();
    until([&] { return !spinner; });
    // Letting go of the server makes it write its last state before the file is read.
    server = nullptr;
    EXPECT_EQ(files().read(folder() + "practice/players.json").find("stranger"), std::string::npos);
}

TEST_F(PracticeServerTest, GivesOneStackOfAnItemAtMostHoweverItIsAskedFor) {
    constexpr int kCard = 113004;
    logIn();
    const size_t soldiers = player().soldiers.size();
    // Asks for the card once for each count, all in one message, and returns how many soldiers
    // have been gained since the start of the test, not by this message alone.
    const auto wish = [&](const std::vector<int>& counts) {
        CMD_ITEM_CTS_ADDITEM message;
        for (const int count : counts) {
            ItemInfo& item = *message.add_item_list();
            item.set_template_id(kCard);
            item.set_count(count);
        }
        request(owner, message).withoutSpinner().send();
        run(0.2f);
        return player().soldiers.size() - soldiers;
    };
    const int most = server::table("Prop_ItemPrototype").find("Id", kCard).i("MaxCount");
    // Each entry alone would be allowed, but together they exceed the stack by one, so nothing is
    // given at all.
    EXPECT_EQ(wish({most, 1}), 0u);
    EXPECT_EQ(wish({1, 1}), 2u);
    // The two given before count as well: 2 + (most - 1) is one more than the stack, so the number
    // stays at two.
    EXPECT_EQ(wish({most - 1}), 2u);
}

TEST_F(PracticeServerTest, AnArmyTooLongForOneMessageArrivesWhole) {
    logIn();
    while (player().soldiers.size() < 1200) {
        player().soldiers.push_back(player().soldiers.front());
        // Every copy needs a guid of its own, since the test counts the guids that arrive and
        // equal ones would fall together.
        player().soldiers.back().guid = server->players.newGuid();
    }
    std::vector<int> kinds;
    std::set<std::string> guids;
    observe<CMD_SOLR_STC_SOLDIERINFO>(owner, [&](const auto& m) {
        kinds.push_back(m.isupdate());
        for (const SoldierInfo& soldier : m.soldier_list()) guids.insert(soldier.battle_info().guid());
    });
    // A second login makes the server send the whole army again, this time with the observer
    // listening.
    logIn();
    EXPECT_EQ(guids.size(), 1200u);
    // Without this the loop below would also pass if everything had fitted into one message.
    ASSERT_GT(kinds.size(), 1u);
    // Only the first part may carry 2, and those after it carry 1, so that they add to the army
    // instead of each beginning it anew.
    for (size_t n = 0; n < kinds.size(); ++n) EXPECT_EQ(kinds[n], n == 0 ? 2 : 1);
}

TEST(WritingTest, OnlyWellFormedTextOfItsLengthPasses) {
    using Fault = server::WritingFault;
    // The limit is five characters, not bytes: the first text has five characters in eleven bytes
    // and passes, and one more sign makes it too long. The 40,000 stray bytes count as illegal
    // rather than too long, so the form matters before the length. Blanks alone count as empty,
    // also the wide one and the one without a width.
    const std::pair<std::string, Fault> cases[] = {
        {"a é安😀", Fault::none},
        {"a é安😀!", Fault::tooLong},
        {"", Fault::empty},
        {"  ", Fault::empty},
        {"A" + std::string(40'000, '\x80'), Fault::illegal},
        {std::string("a\0b", 3), Fault::illegal},
        {"a\x7F", Fault::illegal},
        {"a\xC2\x85", Fault::illegal},                // a control character of two bytes
        {"a\xE5\xAE", Fault::illegal},                // cut short
        {"\xE0\x80\xBC", Fault::illegal},             // "<" in three bytes
        {"\xE3\x80\x80 \xE2\x80\x8B", Fault::empty},  // a wide blank, and one without a width
        {"\xED\xA0\x80", Fault::illegal},             // half a pair
        {"\xF4\x90\x80\x80", Fault::illegal},         // behind the last character
    };
    for (const auto& [text, fault] : cases) EXPECT_EQ(server::checkWriting(text, 5), fault) << text.substr(0, 20);
}

TEST_F(PracticeServerTest, EmptyTablesStillMakeAPlayer) {
    // Puts an empty table of the same name in front of each real one, because folder() comes first
    // in the search paths below. A login must then get by without a single row.
    std::filesystem::create_directories(folder() + "i18n/Data/JsonData");
    for (const auto& entry : std::filesystem::directory_iterator(kResourceFolder + "/i18n/Data/JsonData")) {
        std::ofstream(folder() + "i18n/Data/JsonData/" + entry.path().filename().string()) << R"({"data":[]})";
    }
    files().setSearchPaths({folder(), kResourceFolder});
    startServer();
    logIn();
    EXPECT_EQ(player().name, "tester");
}

TEST_F(PracticeServerTest, ServesFromAProcessThatEndsWithItsParent) {
    server = nullptr;
    // Runs in the child process of EXPECT_EXIT and reports by its exit code whether a whole frame
    // came back; the answer has an empty body like the question, so both have the same size. _Exit
    // skips all destructors, so nothing tells the server process to end: it has to notice by
    // itself that its parent is gone.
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
}

TEST_F(PracticeServerTest, AProcessThatDiesComesBackOrSaysWhyNot) {
    server = nullptr;
    std::string error;
    const int port = server::startPracticeServer(error);
    ASSERT_EQ(error, "");
    // Reads the number of the server's process from its lock file. It is 0 while the file is
    // missing or empty.
    const auto process = [&] { return std::atoi(files().read(folder() + "practice/lock").c_str()); };
    // Asks every 5 milliseconds, for up to ten seconds, and once more at the end.
    const auto soon = [](const std::function<bool()>& come) {
        for (int n = 0; n < 2000 && !come(); ++n) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return come();
    };
    // Opens a new line to the port of the first start, so a process that comes back has to listen
    // on the same one.
    const auto answers = [port] {
        TCPClientSocket line(IPAddress(), port);
        const std::string request = packFrame(LG_CTG_KEEPALIVE, "");
        line.SendData(request.data(), static_cast<int>(request.size()));
        char answer[64];
        return line.RecvData(answer, sizeof answer) > 0;
    };

    const int first = process();
    // Not only a check: kill with 0 would hit the whole process group, this test included.
    ASSERT_GT(first, 0);
    kill(first, SIGKILL);
    // A different number alone proves little, as it is also 0 while the lock is empty. The new
    // process must answer too.
    ASSERT_TRUE(soon([&] { return process() != first && answers(); }));
    EXPECT_EQ(server::lossOfPracticeServer(), "");

    const int second = process();
    ASSERT_GT(second, 0);
    // The file is spoiled before the process is killed, so the one that follows can't start and
    // has to leave a reason.
    writeFile(folder() + "practice/players.json", "{");
    kill(second, SIGKILL);
    EXPECT_TRUE(soon([] { return !server::lossOfPracticeServer().empty(); }));
    // Ending the server still hands out the reason, with the file and the place in it.
    EXPECT_NE(server::endPracticeServer().find("players.json, line 1"), std::string::npos);
}

}  // namespace
