// Requests and observers: who hears of an answer, and when the spinner goes.
#include "Classes/Network/Request.h"

#include "Item.pb.h"
#include "activity.pb.h"
#include "character.pb.h"
#include "engine/base/Notifications.h"
#include "login.pb.h"
#include "mail.pb.h"
#include "mining.pb.h"
#include "rankinglist.pb.h"
#include "resources.pb.h"
#include "soldier.pb.h"
#include "task.pb.h"
#include "tests/network/NetworkTest.h"

using namespace engine;
using namespace RuvEntity;

static_assert(hasResult<CMD_ITEM_STC_SELLITEM>());
static_assert(hasResult<CMD_MAIL_STC_FETCHREWARDRESPONSE>());
static_assert(hasResult<CMD_STAMINA_STC_BUYSTAMINARESPONSE>());
static_assert(hasResult<CMD_MINING_STC_FETCHMINE>());
static_assert(hasResult<CMD_CRT_STC_STATUS>());
static_assert(hasResult<CMD_LG_LTC_LOGIN>() && hasResult<CMD_LG_GTC_LOGIN>() && hasResult<CMD_LG_LTC_REGIST>());
static_assert(!hasResult<CMD_LG_LTC_REGCODE>());                  // its code is a text
static_assert(!hasResult<CMD_ACTIVITY_STC_FIRSTRECHARGEINFO>());  // its status is a number of another kind
static_assert(!hasResult<CMD_RANKINGLIST_STC_SENDRANKFIGHT>());

namespace {

// The second byte announces 127 bytes of which none follow, so parsing fails.
const std::string kDamaged = "\x12\x7F";

// The body of any reply that has nothing but its result.
std::string result(int number) {
    // The bytes hold the field's number and not its name, so other replies read the login's return
    // code as their own result.
    CMD_LG_GTC_LOGIN body;
    body.set_returncode(number);
    return body.SerializeAsString();
}

class RequestTest : public NetworkTest {
protected:
    void SetUp() override {
        NetworkTest::SetUp();
        setRequestScreen({[this](bool show) { log += show ? "on " : "off "; },
                          [this](int number) { log += "error" + std::to_string(number) + " "; }});
        connect();
    }
    void TearDown() override {
        setRequestScreen({});
        NetworkTest::TearDown();
    }

    auto write(const std::string& text) {
        return [=](const auto&) { log += text + " "; };
    }
    // The same request serves for whatever answer a test awaits: answers are found by the code of
    // the reply, not by what was sent.
    Request buy(Object* asking) { return request(asking, CMD_STAMINA_CTS_BUYSTAMINA()); }
    void receive(int32_t code, const std::string& body = {}) {
        peer.send(code, body);
        frame();
    }

    struct Owner : Object {};
    Ref<Owner> owner{new Owner};
    std::string log;
};

TEST_F(RequestTest, JudgesAnswers) {
    // The argument is there for its type. The result is a function without one, so that different
    // replies fit into one table; calling it sends the request and gives the code to answer with.
    const auto ask = [&](auto reply) -> std::function<int32_t()> {
        using Reply = decltype(reply);
        return [=] {
            const auto refused = [=](int number, const Reply&) {
                log += "refused ";
                // True means that the refusal is dealt with and no error is shown: 2 leaves
                // "refused " alone, 102 adds "error102 ".
                return number == 2;
            };
            buy(owner).answer<Reply>(write("ok"), refused).send();
            return reply.msgcode();
        };
    };
    // Success differs by type: 0 for `sell` and `fetch`, 1 for `enter`. An empty body is refused
    // with error 1 even by `enter`, where a 1 that was sent means success.
    const auto sell = ask(CMD_ITEM_STC_SELLITEM()), fetch = ask(CMD_MAIL_STC_FETCHREWARDRESPONSE());
    const auto enter = ask(CMD_LG_GTC_LOGIN()), sign = ask(CMD_SIGNIN_STC_GETREWARDRESPONSE());
    const struct {
        std::function<int32_t()> ask;
        std::string body, expected;
    } cases[] = {
        {sell, result(0), "on off ok "},
        {sell, result(2), "on off refused "},
        {sell, result(102), "on off refused error102 "},
        {sell, result(9999), "on off refused error9999 "},  // newer than the schema
        {sell, "", "on off refused error1 "},
        {sell, kDamaged, "on off error1 "},
        {fetch, result(0), "on off ok "},
        {fetch, result(901), "on off refused error901 "},
        {enter, result(1), "on off ok "},
        {enter, result(0), "on off refused error0 "},
        {enter, "", "on off refused error1 "},
        {sign, result(SignIn_Success_First), "on off ok "},
        {sign, result(SignIn_VipLimit), "on off refused error1602 "},
    };
    for (const auto& c : cases) {
        log.clear();
        const int32_t code = c.ask();
        receive(code, c.body);
        // The wait ended with the first copy, so this one adds nothing, not even a second warning
        // for the damaged body.
        receive(code, c.body);  // nobody waits any more
        EXPECT_EQ(log, c.expected) << std::hex << code;
    }
    EXPECT_EQ(warnings, std::vector<std::string>{"damaged message 10004005"});
    warnings.clear();
}

TEST_F(RequestTest, TheFirstOfSeveralAnswersEndsTheWait) {
    const auto ask = [&] {
        buy(owner)
            .refusal<CMD_ITEM_STC_USEITEM>()
            .answer<CMD_SOLR_STC_WEAREQUIPMENT>(write("worn"))
            .answer(CRT_STC_SendInfoFinish, [&] { log += "came "; })
            .send();
    };
    ask();
    // A refusal type with a good result does not end the wait: nothing is logged and the spinner
    // stays until the next message.
    receive(ITEM_STC_USEITEM, result(0));
    receive(SOLR_STC_WEAREQUIPMENT, result(0));
    receive(CRT_STC_SendInfoFinish);
    EXPECT_EQ(log, "on off worn ");
    log.clear();
    ask();
    receive(ITEM_STC_USEITEM, result(701));
    receive(SOLR_STC_WEAREQUIPMENT, result(0));
    EXPECT_EQ(log, "on off error701 ");
    log.clear();
    ask();
    // An answer given by its code alone does not read the body, so the damage does not stop it and
    // no error is shown.
    receive(CRT_STC_SendInfoFinish, kDamaged);
    EXPECT_EQ(log, "on off came ");
}

TEST_F(RequestTest, ShowsTheSpinnerOnlyWhereAnAnswerTakesItAway) {
    // No answer is named here, so nothing could take the spinner away and none is shown.
    buy(owner).send();
    buy(owner).answer<CMD_ITEM_STC_SELLITEM>(write("quiet")).withoutSpinner().send();
    receive(ITEM_STC_SELLITEM, result(0));
    EXPECT_EQ(log, "quiet ");
    log.clear();
    for (const int number : {0, 139}) {
        // After a success the spinner stays; an error takes it away all the same, hence "on " for
        // 0 and "on off error139 " for 139.
        buy(owner).answer<CMD_CRT_STC_CREATE>().keepSpinner().send();
        receive(CRT_STC_CREATE, result(number));
    }
    EXPECT_EQ(log, "on on off error139 ");
    log.clear();
    client()->disconnect();
    EXPECT_FALSE(buy(owner).answer<CMD_ITEM_STC_SELLITEM>().send());
    EXPECT_EQ(log, "");
}

TEST_F(RequestTest, WaitsBelongToTheirOwner) {
    const Ref<Owner> other(new Owner);
    buy(owner).answer<CMD_ITEM_STC_SELLITEM>(write("replaced")).send();
    // The same owner waits again for the same reply, so the first wait is replaced, its spinner
    // goes off and a new one comes on. The other owner's wait stands beside it.
    buy(owner).answer<CMD_ITEM_STC_SELLITEM>(write("second")).send();
    buy(other).answer<CMD_ITEM_STC_SELLITEM>(write("other")).withoutSpinner().send();
    receive(ITEM_STC_SELLITEM, result(0));
    EXPECT_EQ(log, "on off on off second other ");

    log.clear();
    buy(owner).answer<CMD_ITEM_STC_SELLITEM>(write("dead")).send();
    owner = nullptr;
    receive(ITEM_STC_SELLITEM, result(0));
    EXPECT_EQ(log, "on off ");  // or the player could touch nothing any more

    log.clear();
    // The owner is gone at the end of this statement, so nobody is left to take the spinner away
    // later, and it goes in spite of keepSpinner.
    buy(Ref<Owner>(new Owner)).answer<CMD_CRT_STC_CREATE>().keepSpinner().send();
    receive(CRT_STC_CREATE, result(0));
    EXPECT_EQ(log, "on off ");
}

TEST_F(RequestTest, APushLeavesTheSpinnerAndADamagedOneReachesNobody) {
    observe<CMD_ITEM_STC_BAGINFO>(owner, [&](const auto& bag) { log += std::to_string(bag.item_list_size()) + " "; });
    buy(owner).answer<CMD_ITEM_STC_SELLITEM>().send();
    // An entry of two bytes in field 2 that has its first field and lacks another. The message is
    // still delivered and counts as one item; with the damage behind it, it gives a warning
    // instead.
    const std::string itemWithoutCount = "\x12\x02\x08\x05";
    for (const std::string& body : {itemWithoutCount + kDamaged, itemWithoutCount}) receive(ITEM_STC_BAGINFO, body);
    EXPECT_EQ(log, "on 1 ");
    EXPECT_EQ(std::exchange(warnings, {}), std::vector<std::string>{"damaged message 10004001"});
}

TEST_F(RequestTest, ADamagedAnswerIsShownOnceWhoeverReadsIt) {
    observe<CMD_ITEM_STC_SELLITEM>(owner, write("push"));
    buy(owner).answer<CMD_ITEM_STC_SELLITEM>(write("answer")).send();
    receive(ITEM_STC_SELLITEM, kDamaged);
    // This answer reads no body; the error comes from the observer that does. A warning is
    // expected for each message, not for each reader.
    buy(owner).answer(ITEM_STC_SELLITEM, [&] { log += "came "; }).send();
    receive(ITEM_STC_SELLITEM, kDamaged);
    EXPECT_EQ(log, "on off error1 on off error1 came ");
    EXPECT_EQ(std::exchange(warnings, {}).size(), 2u);
}

TEST_F(RequestTest, ObserversHearEveryMessage) {
    observe<CMD_ITEM_STC_SELLITEM>(owner, write("push"));
    observe(owner, CRT_STC_SendInfoFinish, [&] { log += "came "; });
    buy(owner)
        .answer<CMD_ITEM_STC_SELLITEM>([&](const auto&) {
            log += "answer ";
            // The new wait does not hear the message that is being handed out, but the next one.
            buy(owner).answer<CMD_ITEM_STC_SELLITEM>(write("next")).send();
        })
        .send();
    // The observer is heard before the answer. The third message finds no wait and reaches just
    // the observer; the 5 is an error even then, and the observer is not called for it.
    for (const int number : {0, 0, 0, 5}) receive(ITEM_STC_SELLITEM, result(number));
    receive(CRT_STC_SendInfoFinish);
    EXPECT_EQ(log, "on push off answer on push off next push error5 came ");

    log.clear();
    buy(owner).answer<CMD_ITEM_STC_SELLITEM>(write("answer")).send();
    stopListening(owner);
    receive(ITEM_STC_SELLITEM, result(0));
    receive(CRT_STC_SendInfoFinish);
    EXPECT_EQ(log, "on off ");
}

TEST_F(RequestTest, WhoAsksAgainOnHearingAnAnswerKeepsTheSpinner) {
    bool spins = false;
    setRequestScreen({[&](bool show) { spins = show; }, {}});
    const Ref<Owner> other(new Owner);
    for (Object* const next : {owner.get(), other.get()}) {  // the first replaces the wait, the second stands beside it
        Object* asking = next;
        observe<CMD_ITEM_STC_SELLITEM>(owner, [&](const auto&) {
            // The exchange makes it ask once, or the second message would start yet another wait
            // and the spinner would stay.
            if (asking) buy(std::exchange(asking, nullptr)).awaiting<CMD_ITEM_STC_SELLITEM>().send();
        });
        buy(owner).awaiting<CMD_ITEM_STC_SELLITEM>().send();
        // The observer asks while the first wait is still open, so ending that wait must not take
        // away the spinner of the new one.
        receive(ITEM_STC_SELLITEM, result(0));
        EXPECT_TRUE(spins);
        receive(ITEM_STC_SELLITEM, result(0));
        EXPECT_FALSE(spins);
    }
}

TEST_F(RequestTest, NoAnswerOutlivesItsConnection) {
    buy(owner).answer<CMD_ITEM_STC_SELLITEM>(write("late")).send();
    frame();
    peer.hangUp();
    // The lost connection ends the wait and its spinner, and the reply on the next connection
    // finds nobody.
    frame(2);
    EXPECT_EQ(log, "on off ");
    connect();
    receive(ITEM_STC_SELLITEM, result(0));
    EXPECT_EQ(log, "on off ");
}

TEST_F(RequestTest, PutsTheCodeIntoTheBodyWhereTheServerReadsIt) {
    CMD_Task_CTS_Fetch fetch;
    fetch.set_id(300);
    CMD_LG_CTL_LOGIN login;
    login.set_account("a");
    login.set_password("a");
    login.set_devicecode("a");
    login.set_appcode("a");
    buy(owner).send();
    request(owner, fetch).send();
    request(owner, login).send();
    frame(2);
    ASSERT_EQ(peer.received.size(), 3u);
    EXPECT_EQ(peer.received[0].code, STAMINA_CTS_BUYSTAMINA);
    EXPECT_EQ(peer.received[0].body, "\x08\x81\x80\xA0\x80\x02");
    EXPECT_EQ(peer.received[1].body, "\x10\xAC\x02");
    // Six bytes are the code in field 1, though its accessor is called mgscode; the texts after it
    // do not matter here.
    EXPECT_EQ(peer.received[2].body.substr(0, 6), "\x08\x90\xA0\x80\x80\x03");
}

}  // namespace
