// The guild's hall, by rank, and what befalls its members.
#include "Classes/social/guild/KovGuildManager.h"
#include "engine/base/Clock.h"
#include "server/Veteran.h"
#include "server/social/GuildAdmission.h"
#include "tests/social/GuildTest.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;
using Names = std::vector<std::string>;

namespace {

// Opens the guild's hall for a player of a given rank, then changes his rank or membership behind
// his back and looks at what the screen makes of it. The world is always changed first and the
// client told second, by a pushed message or a reconnect, so that whatever it asks next agrees
// with what it was told. Most checks read the buttons, the popup on top or the stack of views.
// Whoever loses his guild has to end at the way in, with one message that gives the right reason.
constexpr int kDay = 86400;

class GuildHallTest : public GuildTest {
protected:
    // The others are strangers, and the first of them leads whatever rank the player gets. With
    // the usual 11 the guild has 12 members.
    void open(LeagueMemberType rank, int others = 11) {
        guild = &addGuild("Lions", others);
        guild->members[player().guid] = rank;
        openHall();
    }
    // Goes through the guild's own view first, so that the hall lies on top of it and has
    // something to return to.
    void openHall() {
        openGuild();
        scenes().pushView(features().guildHall());
        run(1);
    }
    // The update is built by the server's own infoOf after the change, so it carries the new rank.
    // Anyone but the player is looked up among the rivals and has to exist there.
    void setRank(const std::string& member, LeagueMemberType rank) {
        guild->members[member] = rank;
        const server::Player& one = member == player().guid ? player() : *server::findRival(server->players, member);
        CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER update;
        *update.add_member() = server::infoOf(*server, *guild, one);
        push(update);
    }
    // Only the removal is sent, with no word of why. The client has to work out by itself whether
    // he left or was dismissed.
    void expel() {
        guild->members.erase(player().guid);
        CMD_LEAGUE_STC_REMOVE_LEAGUE_MEMBER removal;
        removal.add_member_guid(player().guid);
        push(removal);
    }
    // Checks the stack as well as the message: hall and guild view have to be gone, with nothing
    // but the main view under the way in.
    void expectWayOut(const std::string& words) {
        playScript("until \"" + words + "\" \n wait 0.5 \n tap \"OK\" \n wait 0.5");
        EXPECT_EQ(views(), (std::vector{Index::mainView, Index::guildApply}));
        EXPECT_TRUE(shows("Join") && popup() == Index::none);
    }

    // What the buttons beside the list say, from the top.
    static Names buttons() {
        // The key is the height with its sign turned, so the map runs from the top of the screen
        // down. A button at 200 has the key -200 and comes before one at 150 with -150.
        std::map<float, std::string> found;
        for (const StageItem& item : readStage()) {
            if (item.box.x < 220 && item.box.y < 235 && !item.text.empty()) found[-item.box.y] = item.text;
        }
        Names sorted;
        for (const auto& [y, words] : found) sorted.push_back(words);
        return sorted;
    }
    static void say(const std::string& words) { playScript("until \"" + words + "\" \n gone \"" + words + '"'); }

    // Points into the world's map, where a guild keeps its address when others are added. It is
    // null until a test has made its guild, and setRank and expel need it.
    server::Guild* guild = nullptr;
};

TEST_F(GuildHallTest, ShowsWhatARankMayDo) {
    open(NormalMember);
    EXPECT_EQ(buttons(), (Names{"Ranking", "Log", "Leave guild"}));
    EXPECT_TRUE(shows("Lions") && shows("12/30") && shows("Leader"));
    shot("1-member");
    guild->name = "Tigers";
    // The first guild in an emptied world is always guild0.
    server::tellGuild(*server, "guild0");
    run(0.2f);
    EXPECT_TRUE(shows("Tigers")) << "as the leader has just called it";
    setRank(player().guid, Leader_Vice);
    EXPECT_EQ(buttons(), (Names{"Manage", "Ranking", "Log"}));
    EXPECT_TRUE(shows("Vice leader"));
    shot("2-vice");
    // Moves the player's own row out of sight. If the change of rank below sent the list back to
    // its top, the word Leader would show again.
    playScript("drag 560 120 560 480 0.3 \n wait 2");
    EXPECT_FALSE(shows("Vice leader"));
    setRank(player().guid, Leader);
    EXPECT_FALSE(shows("Leader")) << "the list stays where it is";
    touch("Manage");
    EXPECT_EQ(popup(), Index::guildManEnter);
    playScript("tap 20 320 \n wait 0.3");
    touch("Log");
    EXPECT_EQ(popup(), Index::guildLog);
    playScript("tap 20 320 \n wait 0.3");
    touch("Ranking");
    EXPECT_EQ(view(), Index::rankingList);
    touch("Public_Btn_FanHui_N.png");

    scenes().setbIsAppstoreAudit(true);
    // The hall is made anew, so that its buttons are chosen with the flag set; Ranking is then
    // missing.
    scenes().switchView(features().guildHall());
    run(1);
    EXPECT_EQ(buttons(), (Names{"Manage", "Log"}));
}

TEST_F(GuildHallTest, NewcomersCountBeforeTheHallHasAskedForTheMembers) {
    // Five strangers and the player make six, and the newcomer seven. The test stops at the
    // guild's view, since the hall would fetch the list and hide a count that wasn't kept up.
    addGuild("Lions", 5).members[player().guid] = NormalMember;
    openGuild();
    EXPECT_EQ(server::admit(*server, "guild0", stranger(20).guid), Success);
    run(0.3f);
    EXPECT_EQ(guilds().getnMemberCount(), 7);
}

TEST_F(GuildHallTest, AMembersPanelLeadsToAWhisper) {
    std::string receiver;
    open(Leader_Vice, 1);
    // Only notes whom the whisper would go to; no chat opens, so the member's panel is still on
    // top at the end.
    features().privateChat = [&](const std::string& name) { receiver = name; };
    playScript("tap 1000 360 \n wait 0.3");
    ASSERT_EQ(popup(), Index::guildMCheck);
    EXPECT_FALSE(shows("Whisper")) << "to oneself";
    touch("Public_V2_Btn_GuanBi_N.png");
    playScript("tap 1000 490 \n wait 0.3");
    shot("other");
    touch("Whisper");
    EXPECT_EQ(receiver, stranger(1).name);
    EXPECT_EQ(popup(), Index::guildMCheck);
}

TEST_F(GuildHallTest, ALeaderWhoStaysAwayIsImpeached) {
    server::Player& bo = player("bo");
    server::makeVeteran(bo);
    bo.guid = "bo", bo.name = "Bo";
    guild = &addGuild("Lions", 0);
    guild->members = {{"bo", Leader}, {player().guid, NormalMember}};
    // One minute short of seven days: 604800 - 60 = 604740 seconds. The clock's next 60 seconds
    // reach the limit, and the hall is opened again to see it.
    bo.company.seenAt = wallClock().seconds() - 7 * kDay + 60;
    openHall();
    EXPECT_FALSE(shows("Impeach"));
    wallClock().advance(60);
    scenes().switchView(features().guildHall());
    run(1);
    shot("1-absent");
    touch("Impeach");
    // The two change places: the old leader stays in the guild as a plain member.
    EXPECT_EQ(guild->members, (std::map<std::string, int>{{"bo", NormalMember}, {player().guid, Leader}}));
    EXPECT_EQ(buttons(), (Names{"Manage", "Ranking", "Log"}));
    EXPECT_FALSE(shows("Impeach"));
}

TEST_F(GuildHallTest, LeaveAndMeetTheCoolDown) {
    open(NormalMember);
    refuseNext(LEAGUE_CTS_LEAVE_LEAGUE, League_LeaderCanNotLeave);
    const auto leave = [this] {
        touch("Leave guild");
        playScript(
            "until \"Leave the guild? No other guild can take you for 24 hours.\" \n wait 0.3 \n tap \"OK\" \n wait "
            "0.5");
    };
    leave();
    EXPECT_EQ(view(), Index::guildMain);
    leave();
    expectWayOut("You have left Lions.");
    // This guild would now take anyone at once, so only the waiting time can stand in the way.
    guild->admission = LeagueType_Any;
    touch("Apply");
    // The last digit is left open, as some seconds of the 24 hours have already passed.
    playScript("until \"You can join a guild again in 23:59:5\"");
}

TEST_F(GuildHallTest, WhoeverHasLeftIsNotToldThatHeWasExpelled) {
    open(NormalMember);
    // The server lets him go, but the line breaks before it can say so. After the reconnect he has
    // no guild, and the client has to remember that he asked for it.
    answerNext(LEAGUE_CTS_LEAVE_LEAGUE, [this](server::Session& line) {
        guild->members.erase(player().guid);
        line.connection.close();
    });
    touch("Leave guild"), touch("OK"), run(3);
    expectWayOut("You have left Lions.");
}

TEST_F(GuildHallTest, WhoeverIsExpelledMeetsTheWayIn) {
    open(NormalMember);
    // Takes him back in the world and tells the client, which greets him like any new member. The
    // greeting has to be closed before the hall can be opened again.
    const auto comeBack = [&] {
        guild->members[player().guid] = NormalMember;
        server::sendGuild(session(), player());
        run(0.2f);
        touch("OK");  // he is welcome
        touch("Public_Btn_FanHui_N.png");
        openHall();
    };
    // A refused wish to leave must be forgotten, or the dismissal that follows would be announced
    // as his own leaving.
    refuseNext(LEAGUE_CTS_LEAVE_LEAGUE, League_LeaderCanNotLeave);
    touch("Leave guild"), touch("OK");  // in vain, so he hasn't left
    touch("View");
    expel();
    shot("over-a-panel");
    expectWayOut("Lions has dismissed you.");

    comeBack();
    touch("Ranking");
    expel();
    EXPECT_EQ(popup(), Index::none) << "it can wait until the hall is seen again";
    touch("Public_Btn_FanHui_N.png");
    expectWayOut("Lions has dismissed you.");

    comeBack();
    // Nothing is pushed this time: he is dismissed while away and learns it from the reconnect.
    guild->members.erase(player().guid);
    reconnect();
    expectWayOut("Lions has dismissed you.");
    reconnect();
    EXPECT_EQ(popup(), Index::none) << "he knows";
}

TEST_F(GuildHallTest, AReconnectBringsWhoHasComeMeanwhile) {
    open(NormalMember, 2);
    guild->members[stranger(50).guid] = NormalMember;
    reconnect();
    EXPECT_TRUE(shows(stranger(50).name) && shows("4/30"));
    EXPECT_EQ(::guilds().getvMemberList().size(), 4u);
}

// Past the checks of a server.
TEST_F(GuildHallTest, HostileMembersStayInTheirRows) {
    open(NormalMember, 1);
    CMD_LEAGUE_STC_LEAGUE_MEMBERINFO members;
    for (const std::string& words : kHostileTexts) {
        allowText(words);
        M_LeagueMember& member = *members.add_member();
        member.set_sguid(words), member.set_sname(words), member.set_sicon(words);
        member.set_nlevel(INT32_MAX), member.set_nviplevel(INT32_MAX), member.set_nlasttime(INT32_MAX);
        member.set_nliveness_7(INT32_MAX), member.set_nliveness(0), member.set_nchallengecount(0);
        // The first letters spread the three ranks over the rows: one leader, one vice leader and
        // five plain members. Each text has a first letter, so none may be empty.
        member.set_type(words[0] == '%' ? Leader : words[0] == 'W' ? Leader_Vice : NormalMember);
    }
    for (const std::string& words : kHostileTexts) {
        CMD_LEAGUE_STC_LEAGUEBASEINFO info;
        *info.mutable_leagueinfo() =
            server::infoOf(server->players, server::guidOfGuild(server->players.world, player().guid));
        info.mutable_leagueinfo()->set_name(words), info.mutable_leagueinfo()->set_iconinfo(words);
        info.mutable_leagueinfo()->set_liveness(INT32_MAX), info.mutable_leagueinfo()->set_number(INT32_MAX);
        info.set_nguildcoin(0), info.set_nguildwarcoin(0), info.set_type(NormalMember), info.set_notice(words);
        push(info);
        // The list is pushed when the client asks, which the next line makes it do. The half
        // second that follows has to cover the answer.
        answerNext(LEAGUE_CTS_LEAGUE_MEMBERINFO, [&](server::Session& asking) { asking.push(members); });
        ::guilds().onGuildMember_Req();
        run(0.5f);
        // The place in the array, from the difference of two addresses; it works because the loop
        // takes its texts by reference.
        const auto number = std::to_string(&words - kHostileTexts);
        shot(number + "-hall");
        // Each round drags 60 further, from 0 in the first to 360 in the seventh, so that the rows
        // are seen at different places.
        playScript("drag 560 60 560 " + std::to_string(60 + 60 * std::stoi(number)) +
                   " 0.5 \n wait 1 \n tap \"View\" \n wait 0.3");
        ASSERT_EQ(popup(), Index::guildMCheck);
        shot(number + "-panel");
        touch("Public_V2_Btn_GuanBi_N.png");
    }
    expel();
    run(1);
    shot("farewell");
    touch("OK");
    EXPECT_EQ(view(), Index::guildApply);
}

}  // namespace
