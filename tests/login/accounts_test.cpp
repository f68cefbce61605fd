// The accounts that a device remembers, and new ones of the login server's own.
#include <filesystem>

#include "Classes/framework/text/Text.h"
#include "Classes/login/accounts/AccountFile.h"
#include "Classes/login/accounts/CredentialStore.h"
#include "engine/files/Files.h"
#include "tests/login/LoginTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Goes through the manager's singleton as the game does, then reads the list back from the file,
// so what a test compares is what the disk holds.
class AccountFileTest : public GameTest {
protected:
    std::string path() const { return folder() + "Kov_Account.json"; }
    std::string keyPath() const { return folder() + "Kov_Account.key"; }

    static void save(const std::string& account, const std::string& password = "secret") {
        KovLoginManager& manager = *KovLoginManager::getInstance();
        manager.getpLoginData()->setsAccount(account);
        manager.getpLoginData()->setsPassword(password);
        manager.saveAccount();
    }
    // Joins the names without a separator. With accounts of one letter the result shows number and
    // order at once: "gfedc" is five accounts, g in front.
    static std::string names() {
        std::string all;
        for (const KovLoginData& account : readAccountList()) all += account.getsAccount();
        return all;
    }
};

// Seven saves leave g, f, e, d and c, the latest in front; a and b have dropped out. Saving e
// again moves it from third place to the front and adds no second entry, so nothing else falls
// out.
TEST_F(AccountFileTest, KeepsTheLastFiveEachOnce) {
    for (const char* account : {"a", "b", "c", "d", "e", "f", "g"}) save(account);
    EXPECT_EQ(names(), "gfedc");
    save("e");
    EXPECT_EQ(names(), "egfdc");
}

// The file is compared as a whole text, which works because the password is empty: a sealed one
// reads differently each time. Quitting takes the account out of the list and out of LastAccount.
// After a, b and c are saved it removes just c, the latest, and "ba" stays.
TEST_F(AccountFileTest, HoldsAnAccountUntilItQuits) {
    save("a", "");
    const std::string entry = R"({"Account":"a","PSWD":"","ServerID":0,"Remember":true})";
    EXPECT_EQ(files().read(path()), R"({"AccountList":[)" + entry + R"(],"LastAccount":)" + entry + "}");
    KovLoginManager::getInstance()->quit();
    EXPECT_EQ(files().read(path()), R"({"AccountList":[]})");
    for (const char* account : {"a", "b", "c"}) save(account);
    KovLoginManager::getInstance()->quit();
    EXPECT_EQ(names(), "ba");
}

// Covers entries from before passwords were sealed. A missing Remember counts as true, so a keeps
// its password and server 7. The number 1 isn't a true, so b loses its password, and its missing
// ServerID becomes 0.
TEST_F(AccountFileTest, AnOlderFileIsReadAndThenKeptFromOthers) {
    writeFile(
        path(),
        R"({"AccountList":[{"Account":"a","PSWD":"plain words","ServerID":7},{"Account":"b","PSWD":"x","Remember":1}]})",
        0644);
    save("c", "new words");

    const std::vector<KovLoginData> accounts = readAccountList();
    ASSERT_EQ(names(), "cab");
    EXPECT_EQ(accounts[0].getsPassword(), "new words");
    EXPECT_EQ(accounts[1].getsPassword(), "plain words");
    EXPECT_EQ(accounts[1].getnServerID(), 7);
    EXPECT_TRUE(accounts[1].getbRememberPSWD());
    EXPECT_EQ(accounts[2].getnServerID(), 0);
    EXPECT_FALSE(accounts[2].getbRememberPSWD());
    EXPECT_EQ(accounts[2].getsPassword(), "");  // nor is it to be kept

    // Both "plain words" and "new words" end in this, so one search shows that neither the old
    // password nor the new one is left readable.
    EXPECT_EQ(files().read(path()).find(" words"), std::string::npos);
    using std::filesystem::perms;
    // The old file began with 0644, so saving has to narrow the rights of a file that already
    // exists, not just set them on a new one.
    for (const std::string& file : {path(), keyPath()})
        EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write) << file;
}

TEST_F(AccountFileTest, ADamagedFileHoldsNoAccounts) {
    expectWarning("GetParseError");
    // In turn: nothing at all, a text cut short, a list as the root, a number in place of the
    // list, and entries whose fields have the wrong types. None of them may add an entry or keep
    // the new account from being saved.
    for (const char* content : {"", R"({"AccountList":[{"Acc)", "[1]", R"({"AccountList":3})",
                                R"({"AccountList":[3,{"Account":4,"PSWD":[],"ServerID":"x"}]})"}) {
        writeFile(path(), content);
        save("a");
        EXPECT_EQ(names(), "a") << content;
    }
}

// The same secret sealed twice gives two different texts, so sealed texts can't be compared to
// find out whether two passwords are equal.
TEST_F(AccountFileTest, ASecretOpensOnlyWholeAndWithItsKey) {
    const std::string sealed = sealSecret("token");
    EXPECT_NE(sealSecret("token"), sealed);
    EXPECT_EQ(openSecret(sealed), "token");

    std::string changed = sealed;
    // The new character must differ from the old one: an A becomes a B, anything else becomes an
    // A.
    changed[20] = changed[20] == 'A' ? 'B' : 'A';
    // One character altered, the end cut off, and one character too many. Each gives an empty
    // secret and a warning.
    for (const std::string& damaged : {changed, sealed.substr(0, 15), sealed + "!"}) {
        expectWarning("can't be read");
        EXPECT_EQ(openSecret(damaged), "");
    }
    // With the key gone, sealing goes on with a new one. What was sealed under the old key can't
    // be opened any more and comes back empty.
    std::filesystem::remove(keyPath());
    EXPECT_EQ(openSecret(sealSecret("next")), "next");
    expectWarning("can't be read");
    EXPECT_EQ(openSecret(sealed), "");
}

using RegistrationTest = LoginTest;

// The made account lands in the new login data only. The current login data still names tester, so
// registering alone doesn't change who is logged in.
TEST_F(RegistrationTest, AQuickOneBringsAnAccountToLogInWith) {
    answerNext(LG_RG_KEY_REQ, [](server::Session& session) {
        LoginRegisterKey_Res made;
        made.set_code(0);
        made.set_account("guest7");
        made.set_psw("made up");
        session.push(made);
    });
    launchToLogin();
    ASSERT_TRUE(manager().onQuickRegist_Req());
    until([] { return !spins(); });
    EXPECT_EQ(sent<LoginRegisterKey_Req>().at(0).devicecode(), phone.macAddress());
    EXPECT_EQ(manager().getpNewLoginData()->getsAccount(), "guest7");
    EXPECT_EQ(manager().getpNewLoginData()->getsPassword(), "made up");
    EXPECT_EQ(manager().getpLoginData()->getsAccount(), "tester");
}

TEST_F(RegistrationTest, AChosenAccountIsLoggedInOnceItIsMade) {
    launchToLogin();
    KovLoginData& wish = *manager().getpNewLoginData();
    wish.clearData();
    // With the wish cleared, both requests return false to their caller.
    EXPECT_FALSE(manager().onManualRegist_Req());
    EXPECT_FALSE(manager().onLogin_Req());

    wish.setsAccount("general");
    wish.setsPassword("secret");
    // Result 1 has words of its own, while 99 stands for the results that share the general ones.
    for (const auto& [result, reason] : {std::pair{1, "LOGIN_ACCOUNT_ERROR_EXIST"}, {99, "LOGIN_REGISTER_ERROR_1"}}) {
        refuseNext(LG_CTL_REGIST, result);
        ASSERT_TRUE(manager().onManualRegist_Req());
        until([words = text(reason)] { return shows(words); });
    }

    // The same helper carries the good result too: 0 means that the account is made, and its name
    // then moves into the current login data. The wish has outlived both refusals, as the password
    // sent last shows.
    refuseNext(LG_CTL_REGIST, 0);
    ASSERT_TRUE(manager().onManualRegist_Req());
    until([] { return manager().getpLoginData()->getsAccount() == "general"; });
    EXPECT_EQ(sent<CMD_LG_CTL_REGIST>().back().psw(), "secret");
}

}  // namespace
