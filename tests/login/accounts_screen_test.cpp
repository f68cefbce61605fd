// The screens for accounts of the login server's own, over the login scene.
#include "Classes/login/accounts/AccountFile.h"
#include "Classes/login/accounts/KovAccountManageLayer.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/input/Input.h"
#include "tests/login/LoginTest.h"

using namespace engine;

namespace {

// Collects the log of a whole test and searches it for passwords at the end. Tests add to secrets
// what they type or what the game makes up.
class AccountScreenTest : public LoginTest {
protected:
    void SetUp() override {
        LoginTest::SetUp();
        setLogSink([this](LogLevel level, const std::string& line) {
            // Any line above or below info fails the test, so a warning can't pass unnoticed.
            EXPECT_EQ(level, LogLevel::info) << line;
            log_ += line + '\n';
        });
    }
    void TearDown() override {
        LoginTest::TearDown();
        // In an empty log no password would be found either, and the search would prove nothing.
        EXPECT_NE(log_, "");
        // Passwords that reached the server are added here, so a test need not list those it can't
        // know. An empty one would be found in any log and fail.
        for (const auto& login : sent<RuvEntity::CMD_LG_CTL_LOGIN>()) secrets.push_back(login.password());
        for (const std::string& secret : secrets) EXPECT_EQ(log_.find(secret), log_.npos) << secret;
    }

    void open(Size screen = {1136, 640}) {
        launchToLogin(screen);
        KovAccountManageLayer::show();
    }
    static std::string account() { return manager().getpLoginData()->getsAccount(); }
    // The remembered accounts in the order of the list, each with a space behind it, as in "tester
    // general1 ".
    static std::string known() {
        std::string names;
        for (const KovLoginData& one : readAccountList()) names += one.getsAccount() + ' ';
        return names;
    }

    std::vector<std::string> secrets;

private:
    std::string log_;
};

TEST_F(AccountScreenTest, AQuickAccountLeadsIntoTheCity) {
    allowText("Quick start");  // leaves above while the keyboard is open
    allowText("|");            // stands close behind the last letter
    open();
    playScript(R"(
        until "tester"
        wait 1
        shot 1-account.png
        tap "Log out"
        until "No form to fill in."
        shot 2-quick.png
    )");
    // Logging out leaves no account chosen and takes the one it had off the list.
    EXPECT_EQ(account(), "");
    EXPECT_EQ(known(), "");
    playScript(R"(
        tap "Start now"
        until "Tap to change the password"
        shot 3-made.png
        tap "Tap to change the password"
        wait 0.4
        type "1"
        shot 4-typing.png
        tap "Done"
        wait 1
    )");
    // Making the account and typing a password have sent no login yet: the last one is still that
    // of the start.
    EXPECT_TRUE(sent<RuvEntity::CMD_LG_CTL_LOGIN>().back().account() == "tester");
    // Until its login the made account is kept apart from the current one. It is noted now to be
    // compared with the current account afterwards.
    const std::string made = manager().getpNewLoginData()->getsAccount();
    // The game made this password up, so it is read here, before the next change. The one finally
    // sent is added in TearDown.
    secrets.push_back(manager().getpNewLoginData()->getsPassword());
    playScript(R"(tap "Tap to change the password")");
    // Deletes the last letter through the key itself, as the script's type adds letters.
    input().keyReleased(Key::backspace);
    playScript(R"(
        tap "Done"
        gone "Quick start"
        until "Home beach"
        shot 5-login.png
    )");
    EXPECT_EQ(account(), made);
    playOn();
}

TEST_F(AccountScreenTest, AChosenAccountLeadsIntoTheCityAndNeedsItsPassword) {
    // The server knows this name beforehand, so signing up with it is refused as taken.
    player("general1").guid = "1";
    secrets.insert(secrets.end(), {"secret1", "secret2"});
    open();
    // A field is tapped by the hint it shows while empty. Once the password is filled in, the same
    // hint leads to the field for repeating it, which is why the first Done complains that the two
    // differ. The name grows with each try: "genera" has 6 characters and is too short, "general1"
    // is taken, and "general123" is accepted.
    playScript(R"(
        tap "Sign up"
        until "Repeat it"
        shot 1-empty.png
        tap "7 to 20 letters or digits"
        type "genera"
        wait 0.4
        shot 2-account.png
        tap 862 585 # a tab: with the keyboard open, a tap beside the page only closes it
        wait 0.4
        until "Repeat it" 0.1
        tap "genera"
        tap "Done"
        until "Use 7 to 20 letters or digits."
        tap "genera"
        type "l1"
        tap "6 to 15 letters or digits"
        type "secret1"
        tap "Done"
        until "The two passwords differ."
        tap "6 to 15 letters or digits"
        type "secret1"
        wait 0.4
        shot 3-repeat.png
        tap "Done"
        until "This account name is taken."
        tap "general1"
        type "23"
        tap "Done"
        gone "Repeat it"
        until "Home beach"
    )");
    EXPECT_EQ(account(), "general123");
    playOn();
}

TEST_F(AccountScreenTest, RememberedAccountsAreOfferedUntilTheyQuit) {
    secrets.push_back("secret1");
    open();
    // The line breaks in the typed texts finish the input of a field, so the next tap can go
    // straight to the following one.
    playScript(R"(
        tap "Sign up"
        tap "7 to 20 letters or digits"
        type "general1\n"
        tap "6 to 15 letters or digits"
        type "secret1\n"
        tap "6 to 15 letters or digits"
        type "secret1"
        tap "Done"
        gone "Repeat it"
    )");
    // Signing up logs in anew; the accounts screen is opened again after the server list has come.
    until([] { return manager().hasServerList(); });
    KovAccountManageLayer::show();
    // Tester is chosen with the check box tapped, which decides what its password field shows the
    // next time.
    playScript(R"(
        tap "Switch"
        until "Remember me"
        tap "Public_Btn_DownEX.png"
        wait 0.2
        shot 1-list.png
        tap "tester"
        gone "general1"
        tap "Login_Check_BG.png"
        shot 2-chosen.png
        tap "Done"
        gone "Remember me"
    )");
    EXPECT_EQ(account(), "tester");
    EXPECT_EQ(known(), "tester general1 ");
    until([] { return manager().hasServerList(); });

    KovAccountManageLayer::show();
    // Tester's password was not kept, so its field shows the hint, while general1 has seven stars
    // for "secret1". The added x makes that password wrong and the login is refused. Choosing
    // general1 from the list again brings back the remembered password, and the same Done
    // succeeds.
    playScript(R"(
        tap "Switch"
        tap "Public_Btn_DownEX.png"
        tap "tester"
        until "6 to 15 letters or digits"
        tap "Public_Btn_DownEX.png"
        tap "general1"
        until "*******"
        tap "*******"
        type "x"
        wait 1.2
        shot 3-password.png
        tap "Done"
        until "The login wasn't accepted"
        tap "OK"
        gone "OK"
        shot 4-refused.png
        tap "Public_Btn_DownEX.png"
        tap "general1"
        tap "Done"
        gone "Remember me"
    )");
    // The refused try has not spoilt the remembered password.
    EXPECT_EQ(account(), "general1");
    until([] { return manager().hasServerList(); });

    KovAccountManageLayer::show();
    // Logging out takes general1, the current account, off the list; tester, which was not logged
    // in, stays. The way back then leads to the servers without another login.
    playScript(R"(
        tap "Log out"
        tap "Switch"
        tap "Public_Btn_DownEX.png"
        until "tester"
        gone "general1"
        tap "Public_Btn_FanHui_N.png"
        until "Choose a server"
    )");
}

TEST_F(AccountScreenTest, FivePopupsHelpWithAnAccount) {
    for (const char* title : {"Change password", "Forgot password?", "Add a phone"}) allowText(title);  // leaves above
    open();
    // Each popup is opened from the page it belongs to, and after it is closed the script goes on
    // with that page. Some fields are tapped by their place on the 1136 x 640 screen, so these
    // numbers have to change with the layout. Done and Send code are first tapped with nothing
    // filled in, to bring up their messages. At the end Done leaves the phone page without a
    // number and leads back to the login screen.
    playScript(R"(
        tap "Change password"
        tap "Done"
        until "Please enter your old password."
        wait 1
        shot 1-password.png
        tap 500 412
        type "hidden"
        tap "6 to 15 letters or digits"
        type "hidden"
        wait 1.2
        shot 2-typing.png
        tap "Forgot password?"
        until "Get password"
        tap "Send code"
        until "Enter the code from your phone."
        wait 0.4
        shot 3-forgotten.png
        tap 500 292
        type "12"
        wait 0.4
        shot 4-code.png
        tap "Get password"
        gone "Get password"
        tap "Public_V2_Btn_GuanBi_N.png"
        tap "Add a phone"
        until "Phone"
        tap 500 276
        type "12"
        wait 0.4
        shot 5-phone.png
        tap "Public_V2_Btn_GuanBi_N.png"
        tap "Switch"
        tap "Find my account"
        until "your server,"
        shot 6-account.png
        tap "Public_V2_Btn_GuanBi_N.png"
        gone "your server,"
        tap 862 485
        tap "Add a phone"
        tap "Done"
        gone "Add a phone"
        until "Home beach"
    )");
    // None of the five popups has changed the current account.
    EXPECT_EQ(account(), "tester");
}

TEST_F(AccountScreenTest, ATabletShowsTheSame) {
    // Four names of 47 characters each show how the list copes with long entries at this narrower
    // shape of screen.
    std::vector<KovLoginData> accounts(4);
    for (KovLoginData& one : accounts) one.setsAccount("a channel's long name for its player 1234567890");
    // Written before the launch, so that the login of tester joins a list that is already filled.
    writeAccountList(accounts, {});
    open({1024, 768});
    // No account is compared afterwards: the steps have to find their targets at 1024 x 768, and
    // the pictures record the layout.
    playScript(R"(
        tap "Sign up"
        wait 0.3
        shot 1-tablet.png
        tap "Switch"
        tap "Public_Btn_DownEX.png"
        shot 2-list.png
        tap "tester"
        tap "Forgot password?"
        shot 3-popup.png
    )");
}

}  // namespace
