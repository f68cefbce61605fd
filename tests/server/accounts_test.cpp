// The login server's own accounts.
#include "engine/files/Files.h"
#include "login.pb.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

class ServerAccountsTest : public ServerTest {
protected:
    // Puts one question to the login server on a fresh connection and waits for the reply, whether
    // it grants or refuses.
    template <class Reply, class Message>
    Reply ask(const Message& message) {
        KovNetwork::sharedInstance()->disconnect();
        EXPECT_TRUE(KovNetwork::sharedInstance()->connect("127.0.0.1", server->port(), false));
        Reply answer;
        bool isHere = false;
        const auto take = [&](const Reply& reply) { answer = reply, isHere = true; };
        // A refusal is an answer too: it fills the same reply, so the caller can read its code and
        // the wait below ends.
        const auto refused = [&](int, const Reply& reply) { return take(reply), true; };
        // The type of the request depends on Message, hence the word template before answer.
        request(owner, message).template answer<Reply>(take, refused).send();
        until([&] { return isHere; });
        return answer;
    }
    int enrol(const std::string& account, const std::string& password) {
        CMD_LG_CTL_REGIST wish;
        wish.set_account(account);
        wish.set_psw(password);
        wish.set_code("");
        return ask<CMD_LG_LTC_REGIST>(wish).retcode();
    }
    int logInWith(const std::string& account, const std::string& password) {
        CMD_LG_CTL_LOGIN login;
        login.set_account(account);
        login.set_password(password);
        login.set_devicecode("");
        login.set_appcode("");
        return ask<CMD_LG_LTC_LOGIN>(login).result();
    }
};

TEST_F(ServerAccountsTest, AChosenNameMustBePlainAndFree) {
    // Takes the name channel1, which the last case then asks for in vain.
    player("channel1").guid = "1";
    const struct {
        const char *account, *password;
        int result;
    } cases[] = {
        {"gen_ral", "secret1", 4},  {"genera", "secret1", 4},  {"generalgeneralgeneral", "secret1", 4},
        {"generál", "secret1", 4},  {"general", "12345", 5},   {"general", "1234567890123456", 5},
        {"general", "secret 1", 5}, {"general", "secret1", 0}, {"general", "another", 1},
        {"channel1", "secret1", 1},
    };
    // The order counts: the eighth case really makes "general", so the ninth gets 1 for a name in
    // use. Of the lengths tried, a name passes with 7 letters but not with 6 or 21, and a password
    // with 7 characters but not with 5 or 16.
    for (const auto& c : cases) EXPECT_EQ(enrol(c.account, c.password), c.result) << c.account << ' ' << c.password;
}

TEST_F(ServerAccountsTest, OnlyAnAccountOfItsOwnNeedsItsPasswordAlsoOnAnotherDay) {
    ASSERT_EQ(enrol("general", "secret1"), 0);
    LoginRegisterKey_Req wish;
    wish.set_devicecode("00:00");
    const auto made = ask<LoginRegisterKey_Res>(wish);
    ASSERT_EQ(made.code(), 0);
    // The same device asking again gets another account, not the first one back.
    EXPECT_NE(ask<LoginRegisterKey_Res>(wish).account(), made.account());
    // The restart at the end of a turn makes the second turn rely on what the server has written
    // to its file.
    for (int day = 0; day < 2; ++day) {
        EXPECT_EQ(logInWith("general", "secret1"), 0);
        EXPECT_EQ(logInWith("general", "secret2"), 1);
        EXPECT_EQ(logInWith(made.account(), made.psw()), 0);
        EXPECT_EQ(logInWith(made.account(), "secret1"), 1);
        // This account was not enrolled here, so it has no password to compare and its token is
        // accepted as it is.
        EXPECT_EQ(logInWith("channel1", "any token"), 0);
        startServer();
    }
    const std::string file = files().read(folder() + "practice/players.json");
    // Passwords are kept as Argon2id hashes. Neither the chosen nor the made one may stand in the
    // file as text.
    EXPECT_NE(file.find("$argon2id$"), file.npos);
    EXPECT_EQ(file.find("secret1"), file.npos);
    EXPECT_EQ(file.find(made.psw()), file.npos);
}

}  // namespace
