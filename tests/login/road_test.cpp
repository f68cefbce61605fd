// The whole road, from the first screen to the city, when all goes well.
#include <memory>

#include "Classes/player/KovProtagonistManager.h"
#include "character.pb.h"
#include "engine/base/Log.h"
#include "engine/draw/FrameCache.h"
#include "engine/files/Files.h"
#include "tests/login/LoginTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

class WholeRoadTest : public LoginTest {
protected:
    static std::string commander() { return KovProtagonistManager::sharedInstance()->GetCommander()->getsName(); }

    void walkTwice(Size screen) {
        launch(screen);
        playScript(R"(until "S1 Home beach"
                      shot 1-login.png
                      tap "S1 Home beach"
                      until "S2 Far island"
                      shot 2-servers.png
                      tap "S1 Home beach"
                      gone "Far island"
                      tap "Login_GO_N.png"
                      wait 1.2
                      shot 3-loading.png)");
        awaitScene(KovLayerIndex::commanderScene);
        playScript(R"(shot 4-creation.png
                      tap 241 345
                      wait 2
                      shot 5-chosen.png
                      tap "Comm_Btn_Start_N.png")");
        awaitScene(KovLayerIndex::mainScene);
        const std::string name = player().name;
        EXPECT_EQ(player().gender, 1);
        EXPECT_EQ(commander(), name);
        playScript("shot 6-city.png");
        for (const char* left : {"Login_GO_N.png", "i18n/Image/Login/Login_Logo.png", "Comm_Title.png"})
            EXPECT_FALSE(shows(left)) << left;
        EXPECT_FALSE(frames().contains("Comm_Title.png"));
        EXPECT_FALSE(spins());

        startServer();
        launch(screen);
        playScript(R"(until "S1 Home beach"
                      tap "Login_GO_N.png")");
        awaitScene(KovLayerIndex::mainScene);
        EXPECT_EQ(commander(), name);
        playScript("shot 7-city-again.png");
        EXPECT_EQ(sent<CMD_CRT_CTS_CREATE>().size(), 1u);
        EXPECT_FALSE(spins());
    }
};

TEST_F(WholeRoadTest, OnAPhone) { walkTwice({1136, 640}); }
TEST_F(WholeRoadTest, OnATablet) { walkTwice({2048, 1536}); }

TEST_F(WholeRoadTest, EachServerIsToldWhoComes) {
    enterCity();
    const auto logins = sent<CMD_LG_CTL_LOGIN>();
    const auto lists = sent<CMD_LG_CTL_SERVERLIST>();
    const auto entries = sent<CMD_LG_CTG_LOGIN>();
    ASSERT_EQ(logins.size(), 1u);
    ASSERT_EQ(lists.size(), 1u);
    ASSERT_EQ(entries.size(), 1u);

    EXPECT_EQ(logins[0].account(), "tester");
    EXPECT_EQ(logins[0].devicecode(), phone.macAddress());
    EXPECT_EQ(logins[0].appcode(), phone.packageName());
    EXPECT_EQ(lists[0].account(), "tester");
    EXPECT_EQ(lists[0].packname(), phone.packageName());
    EXPECT_EQ(lists[0].version(), phone.versionName());
    EXPECT_EQ(server->accountOf(entries[0].token()), "tester");
    EXPECT_EQ(entries[0].deviceid(), phone.macAddress());
    EXPECT_EQ(entries[0].platid(), phone.packageName());
    EXPECT_EQ(entries[0].clientos(), phone.versionName());
    EXPECT_TRUE(entries[0].has_reconnect() && !entries[0].reconnect());
}

TEST_F(WholeRoadTest, NoSecretIsLoggedOrKeptReadable) {
    const auto log = std::make_shared<std::string>();
    setLogSink([log](LogLevel, const std::string& entry) { *log += entry + '\n'; });
    enterCity();
    line().connection.close();
    until([this] { return sent<CMD_LG_CTG_LOGIN>().size() == 2 && !spins(); });
    setLogSink(nullptr);

    const std::string file = files().read(folder() + "Kov_Account.json");
    EXPECT_NE(log->find("tester"), std::string::npos);
    EXPECT_NE(file.find(R"("Account":"tester")"), std::string::npos);
    EXPECT_NE(file.find(R"("ServerID":1)"), std::string::npos);
    for (const std::string& secret : {sent<CMD_LG_CTL_LOGIN>()[0].password(), sent<CMD_LG_CTG_LOGIN>()[0].token()}) {
        EXPECT_EQ(log->find(secret), std::string::npos);
        EXPECT_EQ(file.find(secret), std::string::npos);
    }
}

TEST_F(WholeRoadTest, AnotherAccountBeginsAnewAndTheFirstFindsItsCommanderAgain) {
    enterCity();
    const std::string first = player().name;
    playScript(R"(key back
                  tap "Switch")");
    awaitScene(KovLayerIndex::login);
    playOn();
    const auto logins = sent<CMD_LG_CTL_LOGIN>();
    ASSERT_EQ(logins.size(), 2u) << "the new login scene waits for the channel, and doesn't ask it";
    EXPECT_NE(logins[1].account(), "tester");
    EXPECT_EQ(commander(), player(logins[1].account()).name);
    EXPECT_NE(commander(), first);

    channel.switchAccount();
    awaitScene(KovLayerIndex::login);
    playOn();
    EXPECT_EQ(commander(), first);
}

TEST_F(WholeRoadTest, TheChannelMayLogThePlayerOutAtAnyMoment) {
    launchToLogin();
    for (float seconds = 0; seconds < 3; seconds += 0.3f) {
        SCOPED_TRACE(seconds);
        pressStart();
        run(seconds);
        channel.logout();
        playScript(R"(gone "Home beach"
                      until "Home beach"
                      tap "Home beach"
                      tap "Public_V2_Btn_GuanBi_N.png")");
    }
    playOn();
}

}  // namespace
