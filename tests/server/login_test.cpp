// The road from the account to the end of the player's data, over the real sockets.
#include "Classes/Network/socket/TCPClientSocket.h"
#include "Classes/framework/Features.h"
#include "character.pb.h"
#include "engine/base/Notifications.h"
#include "login.pb.h"
#include "resources.pb.h"
#include "server/machinery/Tables.h"
#include "soldier.pb.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// The order is part of the contract: tests compare this list with what was heard as a whole, so a
// message that comes too early fails like one that is missing. The last two entries, the current
// guides and the finish mark, have to stay last, because the frame-by-frame test below counts on
// messages of other features lying just before them.
const std::vector<int32_t> kPlayerData = {
    CRT_STC_BASEINFO,     CRT_STC_ABILITYINFO,   RESOURCE_STC_INFO,          STAMINA_STC_SENDSTAMINAINFO,
    VIP_STC_BASEINFO,     RECHARGE_STC_SENDINFO, RECHARGE_STC_SENDMONTHINFO, RECHARGE_STC_SENDEXTREMEINFO,
    ITEM_STC_BAGINFO,     SOLR_STC_SOLDIERINFO,  CRT_STC_EQUIPMENT,          CRT_STC_SKILL,
    CRT_STC_SkillPointUp, CRT_STC_TalentSKILL,   BATTLE_STC_FORMATION,       CHAPTER_STC_CHAPTERLIST,
    DUPRES_STC_BASEINFO,  CRT_STC_CURRENTGUIDES, CRT_STC_SendInfoFinish,
};

// Listens to everything a login brings and keeps it for the tests to compare. Every code of
// kPlayerData that arrives is appended to heard, and the answer about the character ends up in
// status, whether it is a success or a refusal. The tests then drive the real client through
// logIn, enter or create, and wait with until for the effect.
class ServerLoginTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        for (int32_t code : kPlayerData) {
            // The code is captured by value, since the loop variable is gone by the time a message
            // arrives.
            observe(recorder, static_cast<MsgCode>(code), [this, code] { heard.push_back(code); });
        }
        // Both outcomes land in the same field: the first handler takes a success, the second
        // stores the refusal's code and answers true by way of the comma operator.
        observe<CMD_CRT_STC_STATUS>(
            recorder, [this](const auto&) { status = Success; },
            [this](int result, const auto&) { return status = result, true; });
    }

    // Answers the refusal, or Success.
    int create(const std::string& name) {
        // Emptied first, so that the front one below can only belong to this request and not to an
        // earlier name that was refused.
        refusals.clear();
        CMD_CRT_CTS_CREATE create;
        create.set_gender(0);
        create.set_name(name);
        request(owner, create).answer<CMD_CRT_STC_CREATE>().send();
        until([&] { return !spinner; });
        return refusals.empty() ? Success : refusals.front();
    }

    // Owns the observers of SetUp, apart from those which a test hangs on owner for itself.
    const Ref<Node> recorder{Node::create()};
    // Grows over all logins of a test, and a new server doesn't empty it. A test that looks at a
    // second login has to clear it first.
    std::vector<int32_t> heard;
    // -1 means that no answer has come yet. Tests wait for it to change, or set it back to prove
    // that none comes.
    int status = -1;
};

// Asks twice for the same list, before and after the account has a player, because only the latest
// logins may differ.
TEST_F(ServerLoginTest, TheServerListComesWhole) {
    logInAccount("tester");
    // Starts with an impossible entry, so that an empty answer can be told from no answer at all.
    std::vector<int> ports, latest{-1};
    observe<CMD_LG_LTC_SERVERLIST>(owner, [&](const auto& list) {
        for (const PageInfo& page : list.pages()) {
            // A server whose state is 0 is noted as 0 instead of its port. The expected {port, 0}
            // thus means one server that can be entered and, after it, one that can't.
            for (const ServerInfo& info : page.servers()) ports.push_back(info.state() == 0 ? 0 : info.gateport());
        }
    });
    const auto ask = [&] {
        // The observer appends, so a second round without this would hold the list twice.
        ports.clear();
        CMD_LG_CTL_SERVERLIST list;
        list.set_account("tester");
        request(owner, list)
            .answer<CMD_LG_LTC_LATESTLOGININFO>(
                [&](const auto& m) { latest.assign(m.serverlist().begin(), m.serverlist().end()); })
            .send();
        until([&] { return !spinner; });
    };
    ask();
    EXPECT_EQ(ports, (std::vector<int>{server->port(), 0}));
    EXPECT_EQ(latest, std::vector<int>());
    // With a guid the account has a player here, and the server must now name itself among the
    // latest logins.
    player().guid = "1";
    ask();
    EXPECT_EQ(latest, std::vector<int>{server::kServerId});
}

// Follows an account without a character: entering is refused, names are tried until one is
// accepted, and only then does the player's data flow.
TEST_F(ServerLoginTest, ANewPlayerCreatesACommanderAndGetsAllThatBelongsToIt) {
    logInAccount("tester");
    enter();
    until([&] { return status != -1; });
    EXPECT_EQ(status, Character_NotHave);

    CMD_CRT_STC_ABILITYINFO ability;
    CMD_SOLR_STC_SOLDIERINFO soldiers;
    // The messages are copied, because they are examined long after their handlers have returned.
    observe<CMD_CRT_STC_ABILITYINFO>(owner, [&](const auto& m) { ability = m; });
    observe<CMD_SOLR_STC_SOLDIERINFO>(owner, [&](const auto& m) { soldiers = m; });
    // Takes the name, so that the third case below meets it.
    player("rival").name = "Ann";
    // The order matters: the only success comes last but one, and after it even a good name is
    // refused because the character exists. That good name takes three bytes a character in UTF-8,
    // more bytes than the refused nine digits, so length must not be measured in bytes.
    const struct {
        const char* name;
        int result;
    } cases[] = {{"  ", Character_NameError},        {"123456789", Character_NameError},
                 {"Ann", Character_NameAlreadyHave}, {"a\nb", Character_NameIllegal},
                 {"安安安安安安安安", Success},      {"again", Character_AlreadyHave}};
    for (const auto& c : cases) EXPECT_EQ(create(c.name), c.result) << c.name;

    until([&] { return heard.size() == kPlayerData.size(); });
    EXPECT_EQ(heard, kPlayerData);
    EXPECT_EQ(ability.ability().prototypeid(), 1001u);
    EXPECT_GT(ability.ability().maxhp(), 100u);
    ASSERT_EQ(soldiers.soldier_list_size(), 3);
    for (const SoldierInfo& soldier : soldiers.soldier_list()) {
        EXPECT_GT(soldier.battle_info().att(), 0);
        EXPECT_GT(soldier.skill_info_size(), 0);
        EXPECT_GT(soldier.maxexp(), 0);
    }
    EXPECT_GT(player().purse[Coin], 0);
    EXPECT_EQ(player().equipment.size(), 6u);
    EXPECT_FALSE(player().formation.skills.empty());
}

// Compares the player across a restart of the server, where only what was stored can come back.
TEST_F(ServerLoginTest, ThePlayerIsStillThereOnAnotherDay) {
    logIn();
    // A copy, not a reference, since startServer replaces the server that holds the player.
    server::Player before = player();
    startServer();
    heard.clear();
    logIn();
    EXPECT_EQ(status, Success);
    EXPECT_EQ(heard, kPlayerData);
    EXPECT_EQ(before.name, "tester");
    EXPECT_EQ(player().guid, before.guid);
    EXPECT_EQ(player().bag, before.bag);
    ASSERT_EQ(player().soldiers.size(), before.soldiers.size());
    EXPECT_EQ(player().soldiers.back().guid, before.soldiers.back().guid);
}

TEST_F(ServerLoginTest, ThePlayersDataTakeAFrameAMessage) {
    logIn();
    heard.clear();
    enter(true);
    // Those of the features, which aren't listened to here, lie before the last two.
    for (size_t count = 1; count <= kPlayerData.size() - 2; ++count) {
        frame();
        ASSERT_EQ(heard.size(), count);
    }
    until([&] { return heard == kPlayerData; });
}

TEST_F(ServerLoginTest, AReconnectSendsAllAgainAndGoesOnWhereItWas) {
    std::vector<int> guides;
    observe<CMD_CRT_STC_CURRENTGUIDES>(owner,
                                       [&](const auto& m) { guides.assign(m.guideids().begin(), m.guideids().end()); });
    logIn();
    // Set straight into the server's player, in the middle of both lessons, so that the resent
    // guides can be told from those of a fresh login.
    player().guides = {133001003, 133002002};

    bool lost = false;
    notifications().observe(owner, "network_connection_error", [&](Object*) { lost = true; });
    // The server hangs up, and the client has to notice by itself before it can enter again.
    server->sessions.front().connection.close();
    until([&] { return lost; });
    heard.clear();
    // Reset to show below that a reconnect gets the data without the answer about the character.
    status = -1;
    enter(true);
    until([&] { return heard.size() == kPlayerData.size(); });
    EXPECT_EQ(heard, kPlayerData);
    EXPECT_EQ(status, -1);
    EXPECT_EQ(guides, (std::vector<int>{133001003, 133002002}));

    logIn();  // on the next start of the game, lessons begin again
    // Each lesson falls back to its first step: 133001003 to 133001001, and 133002002 to
    // 133002001.
    EXPECT_EQ(guides, (std::vector<int>{133001001, 133002001}));
}

// Plays a second device beside the game, which is already logged in, and checks that only a valid
// token drives the first one out.
TEST_F(ServerLoginTest, TheSecondDeviceSendsTheFirstAway) {
    logIn();
    int reason = 0;
    bool lost = false;
    observe<CMD_LG_GTC_CLOSECONNECTION>(owner, [&](const auto& m) { reason = m.reason(); });
    notifications().observe(owner, "network_connection_error", [&](Object*) { lost = true; });

    // A bare socket, because the game's own network is a single shared instance and already serves
    // the first device.
    TCPClientSocket second(IPAddress(), server->port());
    const auto send = [&](const auto& message) {
        // The partial form serializes even if required fields are unset, so the message needs no
        // more than what matters here.
        const std::string frame = packFrame(codeOf(message), message.SerializePartialAsString());
        second.SendData(frame.data(), static_cast<int>(frame.size()));
        run(0.1f);
    };
    CMD_LG_CTG_LOGIN login;
    login.set_token("made up");
    login.set_deviceid("");
    login.set_platid("");
    login.set_clientos("");
    send(login);
    EXPECT_EQ(reason, 0);
    // A made-up token leaves the new session without a player, and the first device hears nothing.
    EXPECT_EQ(server->sessions.back().player, nullptr);
    login.set_token(token);
    send(login);
    EXPECT_EQ(reason, CMD_LG_GTC_CLOSECONNECTION::ForceLogin);

    // What the first still sends changes nothing, and its line stays until it hangs up.
    requests.clear();
    request(owner, CMD_STAMINA_CTS_BUYSTAMINA()).send();
    run(1);
    EXPECT_TRUE(requests.empty());
    EXPECT_FALSE(lost);
}

TEST_F(ServerLoginTest, TheFirstBattleBringsTwoSoldiersOnce) {
    // Has to be set before logIn, or the lesson whose steps are reported below would not be open.
    skipsTutorial = false;
    features().firstBattle = [] {};
    features().soldierCard = [](int) {};
    logIn();
    EXPECT_EQ(player().guides, std::set<int>{133001001});

    std::vector<int> recruits, onCards;
    observe<CMD_SOLR_STC_SOLDIERINFO>(owner, [&](const auto& m) {
        // Full lists, such as the one at login, are left out; what remains are soldiers added
        // later.
        if (m.isupdate() != 1) return;
        for (const SoldierInfo& s : m.soldier_list())
            recruits.push_back(static_cast<int>(s.battle_info().prototypeid()));
    });
    observe<CMD_CRT_STC_SPECIALSOLDIER>(owner, [&](const auto& m) {
        // A card names an item, whose ActionId is the soldier's prototype. Translated like this,
        // cards and recruits can be compared directly.
        for (const int id : m.soldiers())
            onCards.push_back(server::table("Prop_ItemPrototype").find("Id", id).i("ActionId"));
    });
    const auto finish = [&](int step) {
        // Only the cards are emptied. The recruits add up over both rounds, so two of them after
        // the second round prove that nobody was handed out again, though the cards were shown
        // once more.
        onCards.clear();
        CMD_CRT_CTS_FINISHGUIDE message;
        message.set_guideid(step);
        request(owner, message).send();
        run(0.5f);
    };
    finish(133001001);
    EXPECT_TRUE(onCards.empty());
    for (const char* when : {"with three reports lost", "again, on another day"}) {
        SCOPED_TRACE(when);
        // Jumps from step 133001001 to 133001005, as if the three between had never arrived. The
        // first round adds two soldiers to the three of a new commander, which makes five; the
        // second must leave it at five.
        finish(133001005);
        EXPECT_EQ(recruits.size(), 2u);
        EXPECT_EQ(onCards, recruits);
        EXPECT_EQ(player().soldiers.size(), 5u);
        EXPECT_EQ(player().formation.soldiers.size(), 4u);
        EXPECT_EQ(player().guides, std::set<int>{133002001});
        startServer();
        logIn();
    }
}

}  // namespace
