// How a player gets into his account on a desktop, into another one, and out.
#include <filesystem>

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/accounts/AccountFile.h"
#include "desktop/DesktopChannel.h"
#include "engine/base/Notifications.h"
#include "engine/files/Files.h"
#include "engine/files/UserDefaults.h"
#include "tests/support/GameTest.h"
#include "tests/support/PlayScript.h"

using namespace engine;

namespace {

class ChannelTest : public GameTest {
protected:
    // Notes each login result from now on. The observer is bound to the present scene, so the
    // tests call this again after start(); the results gathered so far stay, and their number goes
    // on growing.
    void listen() {
        notifications().observe(scene, "GameAfterVerify",
                                [this](Object* object) { results.push_back(static_cast<U8LoginResult*>(object)); });
    }

    std::vector<Ref<U8LoginResult>> results;
};

TEST_F(ChannelTest, OneAnswerForAllWhoAskAtTheStart) {
    listen();
    // A second request beside the one already under way. The answer must not come within the call,
    // and there must be one for both.
    channel.login();  // as the login scene does, beside the boot scene
    EXPECT_TRUE(results.empty());
    run(1);
    ASSERT_EQ(results.size(), 1u);
    EXPECT_FALSE(results[0]->username.empty());

    // The same player comes back another day, also after a crash, with another token.
    userDefaults().reload();
    start({1136, 640});
    listen();
    run(1);
    ASSERT_EQ(results.size(), 2u);
    EXPECT_EQ(results[1]->username, results[0]->username);
    EXPECT_NE(results[1]->token, results[0]->token);
}

TEST_F(ChannelTest, TheMadeUpAccountOutlivesTheLossOfAnyOneFile) {
    // Starts the game anew and tells which account it got into. With no result at all, size() - 1
    // wraps around and at() throws.
    const auto nextStart = [this] {
        userDefaults().reload();
        start({1136, 640});
        listen();
        run(1);
        return results.at(results.size() - 1)->username;
    };
    const std::string name = nextStart();
    // Three files go one after another, with a start after each loss. When the last one goes, the
    // other two have been lost before, so a start in between must have written the name back.
    std::filesystem::remove(folder() + "settings.json");
    EXPECT_EQ(nextStart(), name);

    // The right name stands third among four, so taking simply the first or the last entry would
    // fail.
    std::vector<KovLoginData> logins(4);
    logins[0].setsAccount("player2");
    logins[1].setsAccount("Ada");  // whom KOV_ACCOUNT named once
    logins[2].setsAccount(name);
    logins[3].setsAccount("player1");
    writeAccountList(logins, logins[0]);
    writeFile(folder() + "second-account.txt", "player2\n");
    ASSERT_TRUE(std::filesystem::remove(folder() + "account.txt"));
    EXPECT_EQ(nextStart(), name);

    std::filesystem::remove(folder() + "Kov_Account.json");
    EXPECT_EQ(nextStart(), name);
}

TEST_F(ChannelTest, TheBackKeyLeadsOut) {
    struct Login : KovBaseScene {
        static KovBaseScene* create() { return make<Login>(KovLayerIndex::login); }
    };
    int logins = 0, logouts = 0;
    // The comma counts the visit before it makes the scene.
    features().loginScene = [&] { return ++logins, Login::create(); };
    run(1);
    notifications().observe(scene, "GameLogout", [&](Object*) { ++logouts; });

    playScript("key back\nuntil \"Leave the game?\"\nwait 0.5\nshot leave.png\ntap \"Stay\"\ngone \"Leave\"");
    playScript("key back\nuntil \"Leave the game?\"\ntap 20 20\ngone \"Leave\"");
    // Both "Stay" and a tap beside the question close it without leaving the game or going to the
    // login.
    EXPECT_EQ(exits + logins, 0);
    playScript("key back\ntap \"Log out\"\nwait 0.1");
    EXPECT_EQ(logouts, 1);
    EXPECT_EQ(logins, 1);

    playScript("key back\ntap \"Leave\"\nwait 0.1");
    EXPECT_EQ(exits, 1);
}

TEST_F(ChannelTest, ASwitchEndsTheLoginFirstAndLosesNoAccount) {
    // The answer to the first login passes before anyone listens, so results[0] belongs to the
    // login below.
    run(1);
    listen();
    channel.login();
    run(1);
    for (size_t switches = 1; switches <= 2; ++switches) {
        scenes().pushScene(make<KovBaseScene>(KovLayerIndex::mainScene));
        playScript("key back\ntap \"Switch\"\nwait 0.2");
        // In between, no scene is current and the new answer is still to come: there are as many
        // results as before the switch, and one more a moment later.
        EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::none);
        EXPECT_TRUE(scenes().getbSpecialSwitchAccaut());
        EXPECT_EQ(results.size(), switches);
        playScript("shot waiting.png\nwait 0.2");
        ASSERT_EQ(results.size(), switches + 1);
        EXPECT_TRUE(results.back()->isSwitchAccount);
    }
    EXPECT_NE(results[1]->username, results[0]->username);
    // There are two accounts, so the second switch leads back to the first.
    EXPECT_EQ(results[2]->username, results[0]->username);
}

TEST_F(ChannelTest, ThePlayerCanLeaveWhateverCoversTheGame) {
    scenes().pushScene(make<KovBaseScene>(KovLayerIndex::mainScene));
    // A waiting layer, a forced guide and a loading screen now lie over the scene. The back key
    // has to get through all of them.
    scenes().SetWaitNetLayer(true);
    scenes().pushModalLayer(KovBaseModalLayer::create(KovLayerIndex::forceGuide, true));
    scenes().StartLoadingEx(scene, {}, {}, false, true);
    playScript("wait 1\nkey back\nuntil \"Leave the game?\"");
    // The question is on the stage but isn't one of the scene manager's popups.
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    playScript("tap \"Leave\"\nwait 0.1");
    EXPECT_EQ(exits, 1);
}

}  // namespace
