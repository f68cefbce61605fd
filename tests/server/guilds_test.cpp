// What guilds allow and refuse, and who hears of what in which order.
#include "server/social/Guilds.h"

#include <functional>
#include <map>
#include <memory>

#include "chat.pb.h"
#include "engine/base/Clock.h"
#include "server/Veteran.h"
#include "server/machinery/Json.h"
#include "server/machinery/Tables.h"
#include "server/pvp/Rivals.h"
#include "server/social/GuildAdmission.h"
#include "tests/support/Guest.h"
#include "tests/support/ServerTest.h"

using namespace RuvEntity;
using namespace server;

namespace {

constexpr int kDay = 86400;
// Four numbers between bars. The cases below show the limits: each part starts at 1, and 13 is too
// high for the third, so this emblem uses the highest value allowed there.
constexpr char kEmblem[] = "1|4|12|3";

// Each player acts through a line of his own, found by name, and the request methods return the
// result code of the server's answer. Guilds and players are mostly set up directly in the
// server's data, so a test can begin in states that would take many requests to reach.
class GuildRulesTest : public ServerTest {
protected:
    World& world() { return server->players.world; }

    Player& veteran(const std::string& name) {
        Player& one = player(name);
        // A player who has a guid is left as he is. A level or purse that a test has set thus
        // survives the later call from as().
        if (one.guid.empty()) {
            one.name = name;
            makeVeteran(one);
        }
        return one;
    }
    // The line is opened at the first use and kept, so messages gather on it between calls. The
    // player is made a veteran before he logs in.
    Guest& as(const std::string& name) {
        std::unique_ptr<Guest>& line = lines_[name];
        if (!line) {
            veteran(name);
            line = std::make_unique<Guest>(*server, name);
        }
        return *line;
    }

    Guild& guild(const std::string& guid, const std::map<std::string, int>& members = {{"made-1", Leader}}) {
        Guild& one = world().guilds[guid];
        // Name and guid are the same, so a test can use one word for requests that take a guid and
        // for those that take a name.
        one.name = guid;
        one.emblem = kEmblem;
        one.admission = LeagueType_Verify;
        one.minLevel = setting("UnionOpenLevel");
        one.members = members;
        for (const auto& [member, position] : members) {
            // Members such as made-1 have a number and need no player of their own; a name without
            // a number gets a veteran.
            if (numberOf(member) == 0) veteran(member);
        }
        return one;
    }

    // What the guild's requests answer.
    int found(const std::string& by, const std::string& name, const std::string& emblem = kEmblem) {
        CMD_LEAGUE_CTS_CREATE_LEAGUE request;
        request.set_league_name(name);
        request.set_league_icon(emblem);
        return as(by).ask<CMD_LEAGUE_STC_CRAETE_LEAGUE>(request).result();
    }
    int disband(const std::string& by, const std::string& guid) {
        CMD_LEAGUE_CTS_CLOSE_LEAGUE request;
        request.set_league_guid(guid);
        return as(by).ask<CMD_LEAGUE_STC_CLOSE_LEAGUE>(request).result();
    }
    int change(const std::string& by, const std::string& guid, const std::string& emblem, int type, int level,
               const std::string& slogan) {
        CMD_LEAGUE_CTS_SETING_LEAGUE request;
        request.set_league_guid(guid);
        request.set_league_icon(emblem);
        request.set_allow_type(type);
        request.set_allow_level(level);
        request.set_league_slogan(slogan);
        return as(by).ask<CMD_LEAGUE_STC_SETING_LEAGUE>(request).result();
    }
    int setNotice(const std::string& by, const std::string& words) {
        CMD_LEAGUE_CTS_LEAGUE_NOTICE request;
        request.set_league_notice(words);
        return as(by).ask<CMD_LEAGUE_STC_LEAGUE_NOTICE>(request).result();
    }
    int setName(const std::string& by, const std::string& name) {
        CMD_LEAGUE_CTS_CHANGE_LEAGUE_NAME request;
        request.set_league_name(name);
        return as(by).ask<CMD_LEAGUE_STC_CHANGE_LEAGUE_NAME>(request).result();
    }
    int apply(const std::string& by, const std::string& guid) {
        CMD_LEAGUE_CTS_LEAGUE_APPLY request;
        request.set_league_guid(guid);
        return as(by).ask<CMD_LEAGUE_STC_LEAGUE_APPLY>(request).result();
    }
    // These values go into the request as they are, accept as 0 and refuse as 1. The test of
    // refusals sends 2 as an unknown kind.
    enum { accept, refuse };
    int answer(const std::string& by, const std::string& applicant, int kind) {
        CMD_LEAGUE_CTS_RESPONSE_LEAGUE_APPLY request;
        request.set_member_guid(applicant);
        request.set_ntype(kind);
        const auto reply = as(by).ask<CMD_LEAGUE_STC_RESPONSE_LEAGUE_APPLY>(request);
        // The reply must name the applicant even when the request is refused.
        EXPECT_EQ(reply.member_guid(), applicant);
        return reply.result();
    }
    int leave(const std::string& by) {
        return as(by).ask<CMD_LEAGUE_STC_LEAVE_LEAGUE>(CMD_LEAGUE_CTS_LEAVE_LEAGUE()).result();
    }
    int appoint(const std::string& by, const std::string& target, int position) {
        CMD_LEAGUE_CTS_EXCHANGE_LEAGUE_POSITION request;
        request.set_member_guid(target);
        request.set_position(position);
        return as(by).ask<CMD_LEAGUE_STC_EXCHANGE_LEAGUE_POSITION>(request).result();
    }
    // Serves the requests that carry nothing but a member's guid. Neither type can be deduced from
    // the arguments, so callers name both, the reply first.
    template <class Reply, class Request>
    int doTo(const std::string& by, const std::string& target) {
        Request request;
        request.set_member_guid(target);
        return as(by).ask<Reply>(request).result();
    }
    int expel(const std::string& by, const std::string& target) {
        return doTo<CMD_LEAGUE_STC_DROPPED_LEAGUE, CMD_LEAGUE_CTS_DROPPED_LEAGUE>(by, target);
    }
    int handOver(const std::string& by, const std::string& target) {
        return doTo<CMD_LEAGUE_STC_EXCHANGE_LEAGUE_LEADER, CMD_LEAGUE_CTS_EXCHANGE_LEAGUE_LEADER>(by, target);
    }
    int impeach(const std::string& by, const std::string& target) {
        return doTo<CMD_LEAGUE_STC_IMPEACH_LEAGUE_LEADER, CMD_LEAGUE_CTS_IMPEACH_LEAGUE_LEADER>(by, target);
    }

    std::vector<M_LeagueInfo> search(const std::string& by, const std::string& words) {
        CMD_LEAGUE_CTS_SEARCH_LEAGUE request;
        request.set_league_name(words);
        const auto reply = as(by).ask<CMD_LEAGUE_STC_LEAGUELIST>(request);
        // Copied out of the reply, which ends with this function.
        return {reply.leagueinfos().begin(), reply.leagueinfos().end()};
    }
    std::vector<std::string> applicants(const std::string& by) {
        const auto reply = as(by).ask<CMD_LEAGUE_STC_LEAGUE_APPLYLIST>(CMD_LEAGUE_CTS_LEAGUE_APPLYLIST());
        std::vector<std::string> guids;
        for (const M_LeagueApply& entry : reply.member()) guids.push_back(entry.sguid());
        return guids;
    }

    // The messages of guild and guild channel that he has heard since the last call.
    std::vector<int32_t> heard(const std::string& name) {
        // The mask drops the low 16 bits of a code, which tell messages of one module apart.
        // 0x0170005, for example, becomes 0x0170000 and counts as a guild message.
        constexpr int kModule = 0xFFF0000, kGuilds = 0x0170000;
        // Takes in what is still waiting on the line before the list is read.
        as(name).listen();
        std::vector<int32_t> codes;
        // The exchange leaves an empty list behind. Tests use this: a call whose result is dropped
        // clears the line, and the next one shows just what came in between, in order.
        for (const Frame& frame : std::exchange(as(name).heard, {})) {
            if ((frame.code & kModule) == kGuilds || frame.code == CHAT_STC_SENDLEAGUERECORDS)
                codes.push_back(frame.code);
        }
        return codes;
    }
    using Codes = std::vector<int32_t>;

    // Each line was made with the present server, so a test that starts another one drops the
    // lines first. The next as() logs the player in again.
    void forget() { lines_.clear(); }  // everybody's line

private:
    std::map<std::string, std::unique_ptr<Guest>> lines_;
};

TEST_F(GuildRulesTest, WhatIsRefusedGetsItsCodeAndChangesNothing) {
    // Two vices fill that position, so that Max cannot be made a third.
    guild("own", {{"Lea", Leader}, {"Vic", Leader_Vice}, {"Val", Leader_Vice}, {"Max", NormalMember}});
    guild("other", {{"Ann", Leader}});
    guild("closed").admission = LeagueType_No;
    // One level more than Solo has, so the guild's own limit refuses him and not the general one.
    guild("high").minLevel = veteran("Solo").level + 1;
    // Three guilds for Busy to apply to, which uses up the applications he may have at a time.
    guild("a"), guild("b"), guild("c");
    Guild& full = guild("full", {{"Flo", Leader}});
    // The size is read anew each round, so the filling stops exactly at the limit, with Flo
    // counted.
    for (int n = 1; static_cast<int>(full.members.size()) < setting("League_MaxMember_Count"); ++n)
        full.members["made-" + std::to_string(n)] = NormalMember;
    // Written directly, since a full guild refuses applications. Ann is a member elsewhere, and
    // accepting her must name that reason although the guild is full too.
    full.applications = {{"Solo", 0}, {"Ann", 0}};
    veteran("New").level = setting("UnionOpenLevel") - 1;
    veteran("Poor").purse[Gold] = 0;
    // Puts him in the waiting time that follows leaving a guild, without his having had one.
    beginGuildWait(veteran("Late"));
    // Everyone logs in before the snapshots are taken, because a login may itself change a
    // player's data.
    for (const char* const name : {"Lea", "Vic", "Max", "Ann", "Flo", "Solo", "New", "Poor", "Late", "Busy"}) as(name);
    for (const char* const guid : {"a", "b", "c"}) ASSERT_EQ(apply("Busy", guid), Success);

    // The level table has a row a level, so its size serves as the highest level, and one more
    // must be refused as a guild's limit.
    const int level = setting("UnionOpenLevel"), highest = static_cast<int>(table("Cmad_LevelUpConfig").size());
    // Builds a text from a length limit of the settings: with 1 for more it is a single character
    // too long, so the case fails on the length alone.
    const auto text = [](const char* lengthSetting, int more) {
        return std::string(static_cast<size_t>(setting(lengthSetting) + more), 'W');
    };
    // The requests are kept as functions and run later, one by one, against the same snapshot. The
    // line number tells which row failed, as all rows share one loop. Among the names, "\xC3(" is
    // broken UTF-8: a lead byte without its second byte. Among the emblems are a number too large
    // for an int and one with a blank before it.
    const struct {
        int line;
        std::function<int()> request;
        int code;
    } cases[] = {
        {__LINE__, [&] { return found("Max", "New one"); }, League_MemberInLeague},
        {__LINE__, [&] { return found("New", "New one"); }, League_LessApplyLevel},
        {__LINE__, [&] { return found("Late", "New one"); }, League_MemberInCoolTime},
        {__LINE__, [&] { return found("Poor", "New one"); }, Character_LessGold},
        {__LINE__, [&] { return found("Solo", "other"); }, League_Name_Repeat},
        {__LINE__, [&] { return found("Solo", " "); }, League_Name_Illegal},
        {__LINE__, [&] { return found("Solo", text("League_Name_Length", 1)); }, League_Name_Illegal},
        {__LINE__, [&] { return found("Solo", "a\nb"); }, League_Name_Illegal},
        {__LINE__, [&] { return found("Solo", "\xC3("); }, League_Name_Illegal},
        {__LINE__, [&] { return found("Solo", "New one", ""); }, League_Icon_Illegal},
        {__LINE__, [&] { return found("Solo", "New one", "1|1|1"); }, League_Icon_Illegal},
        {__LINE__, [&] { return found("Solo", "New one", "1|1|1|1|1"); }, League_Icon_Illegal},
        {__LINE__, [&] { return found("Solo", "New one", "1|0|1|1"); }, League_Icon_Illegal},
        {__LINE__, [&] { return found("Solo", "New one", "1|1|13|1"); }, League_Icon_Illegal},
        {__LINE__, [&] { return found("Solo", "New one", "1|1|1|99999999999999999999"); }, League_Icon_Illegal},
        {__LINE__, [&] { return found("Solo", "New one", "1|1|1| 1"); }, League_Icon_Illegal},

        {__LINE__, [&] { return apply("Max", "other"); }, League_MemberInLeague},
        {__LINE__, [&] { return apply("Late", "other"); }, League_MemberInCoolTime},
        {__LINE__, [&] { return apply("Solo", "none"); }, League_Nonexistent},
        {__LINE__, [&] { return apply("Solo", "full"); }, League_HasMaxMemnerCount},
        {__LINE__, [&] { return apply("New", "other"); }, League_LessApplyLevel},
        {__LINE__, [&] { return apply("Solo", "high"); }, League_LessApplyLevel},
        {__LINE__, [&] { return apply("Solo", "closed"); }, League_RefuseApply},
        {__LINE__, [&] { return apply("Busy", "a"); }, League_AlreadyApply},
        {__LINE__, [&] { return apply("Busy", "other"); }, League_MaxApplyCount},

        {__LINE__, [&] { return answer("Solo", "Busy", accept); }, League_HasNoLeague},
        {__LINE__, [&] { return answer("Max", "Busy", refuse); }, League_HasNoPermission},
        {__LINE__, [&] { return answer("Flo", "Solo", accept); }, League_HasMaxMemnerCount},
        {__LINE__, [&] { return answer("Flo", "Ann", accept); }, League_MemberInLeague},
        {__LINE__, [&] { return answer("Flo", "Busy", accept); }, Fail},
        {__LINE__, [&] { return answer("Flo", "Busy", refuse); }, Success},  // he is gone, and so may his row
        {__LINE__, [&] { return answer("Flo", "Solo", 2); }, Fail},

        {__LINE__, [&] { return leave("Solo"); }, League_HasNoLeague},
        {__LINE__, [&] { return leave("Lea"); }, League_LeaderCanNotLeave},
        {__LINE__, [&] { return expel("Solo", "Max"); }, League_HasNoLeague},
        {__LINE__, [&] { return expel("Vic", "Max"); }, League_HasNoPermission},
        {__LINE__, [&] { return expel("Lea", "Lea"); }, League_IsSelf},
        {__LINE__, [&] { return expel("Lea", "Ann"); }, League_IsNotMember},
        {__LINE__, [&] { return handOver("Vic", "Max"); }, League_HasNoPermission},
        {__LINE__, [&] { return handOver("Lea", "Lea"); }, League_IsSelf},
        {__LINE__, [&] { return handOver("Lea", "nobody"); }, League_IsNotMember},
        {__LINE__, [&] { return appoint("Vic", "Max", Leader_Vice); }, League_HasNoPermission},
        {__LINE__, [&] { return appoint("Lea", "Lea", NormalMember); }, League_IsSelf},
        {__LINE__, [&] { return appoint("Lea", "Ann", Leader_Vice); }, League_IsNotMember},
        {__LINE__, [&] { return appoint("Lea", "Max", Leader); }, Fail},
        {__LINE__, [&] { return appoint("Lea", "Max", 4); }, Fail},
        {__LINE__, [&] { return appoint("Lea", "Max", NormalMember); }, League_SamePosition},
        {__LINE__, [&] { return appoint("Lea", "Max", Leader_Vice); }, League_HasMaxPositionCount},
        {__LINE__, [&] { return impeach("Solo", "Lea"); }, League_HasNoLeague},
        {__LINE__, [&] { return impeach("Lea", "Vic"); }, League_HasNoPermission},
        {__LINE__, [&] { return impeach("Max", "Max"); }, League_IsSelf},
        {__LINE__, [&] { return impeach("Max", "Ann"); }, League_IsNotMember},
        {__LINE__, [&] { return impeach("Max", "Lea"); }, League_HasNoImpeachCondition},
        {__LINE__, [&] { return impeach("Max", "Val"); }, League_HasNoImpeachCondition},  // long away, but no leader

        {__LINE__, [&] { return disband("Solo", "own"); }, League_HasNoLeague},
        {__LINE__, [&] { return disband("Vic", "own"); }, League_HasNoPermission},
        {__LINE__, [&] { return disband("Lea", "other"); }, League_HasNoPermission},
        {__LINE__, [&] { return disband("Lea", "none"); }, League_Nonexistent},
        {__LINE__, [&] { return disband("Lea", "own"); }, League_NotOneMember},
        {__LINE__, [&] { return change("Vic", "own", kEmblem, 0, level, ""); }, League_HasNoPermission},
        {__LINE__, [&] { return change("Lea", "other", kEmblem, 0, level, ""); }, League_HasNoPermission},
        {__LINE__, [&] { return change("Lea", "own", "1|1", 0, level, ""); }, League_Icon_Illegal},
        {__LINE__, [&] { return change("Lea", "own", kEmblem, 3, level, ""); }, Fail},
        {__LINE__, [&] { return change("Lea", "own", kEmblem, 0, level - 1, ""); }, Fail},
        {__LINE__, [&] { return change("Lea", "own", kEmblem, 0, highest + 1, ""); }, Fail},
        {__LINE__, [&] { return change("Lea", "own", kEmblem, 0, level, "a\tb"); }, League_Logan_Illegal},
        {__LINE__, [&] { return change("Lea", "own", kEmblem, 0, level, text("League_Logan_Count", 1)); },
         League_Logan_Illegal},
        {__LINE__, [&] { return setNotice("Max", "Hello"); }, League_HasNoPermission},
        {__LINE__, [&] { return setNotice("Vic", " "); }, League_Notice_Illegal},
        {__LINE__, [&] { return setNotice("Vic", "a\nb"); }, League_Notice_Illegal},
        {__LINE__, [&] { return setNotice("Vic", text("League_Notice_Length", 1)); }, League_NoticeMaxLength},
        {__LINE__, [&] { return setName("Vic", "New one"); }, League_HasNoPermission},
        {__LINE__, [&] { return setName("Lea", "own"); }, League_Name_Repeat},
        {__LINE__, [&] { return setName("Lea", ""); }, League_Name_Illegal},
    };
    // Two snapshots: the guilds are compared after every request, everything the server stores
    // about its players once at the end. The latter also catches gold taken or a waiting time
    // begun by a refused request.
    const std::string everything = JsonWriter::write(server->players), guilds = JsonWriter::write(world());
    for (const auto& [line, request, code] : cases) {
        EXPECT_EQ(request(), code) << "line " << line;
        // ASSERT stops at the first change, since later rows would start from a different state
        // and fail for the wrong reason.
        ASSERT_EQ(JsonWriter::write(world()), guilds) << "line " << line;
    }
    EXPECT_EQ(JsonWriter::write(server->players), everything);
}

TEST_F(GuildRulesTest, AFounderPaysAndGetsHisGuildAfterTheAnswer) {
    guild("other");
    // Applied before founding, to show below that the founder's open applications are withdrawn.
    ASSERT_EQ(apply("Ada", "other"), Success);
    // Bob has to be logged in before the founding to hear the banner that goes to everybody.
    as("Bob");
    // Clears what the login and the application brought, so the order checked below starts with
    // the founding.
    heard("Ada");
    const int gold = player("Ada").purse[Gold];
    ASSERT_EQ(found("Ada", "Tigers"), Success);
    EXPECT_EQ(player("Ada").purse[Gold], gold - setting("League_Create_Gold"));
    EXPECT_TRUE(world().guilds.at("other").applications.empty());

    const auto info = as("Ada").last<CMD_LEAGUE_STC_LEAGUEBASEINFO>();
    EXPECT_EQ(info.type(), Leader);
    EXPECT_EQ(info.leagueinfo().name(), "Tigers");
    EXPECT_EQ(info.leagueinfo().iconinfo(), kEmblem);
    EXPECT_EQ(info.leagueinfo().applytype(), LeagueType_Verify);
    EXPECT_EQ(info.leagueinfo().number(), 1);
    // The answer comes first, then the guild's data, then the records of its channel.
    EXPECT_EQ(heard("Ada"), (Codes{LEAGUE_STC_CRAETE_LEAGUE, LEAGUE_STC_LEAGUEBASEINFO, CHAT_STC_SENDLEAGUERECORDS}));
    as("Bob").listen();
    const auto banner = as("Bob").last<CMD_CHAT_STC_SENDMARQUEERECORD>();
    EXPECT_EQ(banner.id(), 4u);
    // The banner carries only the two names to fill in: the founder's, then the guild's.
    EXPECT_EQ(std::vector(banner.paramlist().begin(), banner.paramlist().end()),
              (std::vector<std::string>{"Ada", "Tigers"}));

    const std::string guid = info.leagueinfo().sguid();
    ASSERT_EQ(disband("Ada", guid), Success);
    EXPECT_EQ(world().guilds.count(guid), 0u);
    // The other way round from founding: the channel's records arrive before the answer to the
    // request.
    EXPECT_EQ(heard("Ada"), (Codes{CHAT_STC_SENDLEAGUERECORDS, LEAGUE_STC_CLOSE_LEAGUE}));
    EXPECT_EQ(found("Ada", "Tigers"), League_MemberInCoolTime);
    // No time has passed since, so the reply gives the whole wait, in seconds.
    EXPECT_EQ(as("Ada").last<CMD_LEAGUE_STC_CRAETE_LEAGUE>().cooltime(), setting("League_LeaveCoolHour") * 3600);
    // Exactly the wait and not a second more: at its last moment founding is allowed again.
    engine::wallClock().advance(setting("League_LeaveCoolHour") * 3600);
    EXPECT_EQ(found("Ada", "Tigers"), Success);
}

TEST_F(GuildRulesTest, AnApplicantWaitsForAnOfficerAndBothHearOfTheAdmission) {
    guild("own", {{"Lea", Leader}, {"Max", NormalMember}}), guild("other");
    ASSERT_EQ(apply("Ada", "own"), Success);
    ASSERT_EQ(apply("Ada", "other"), Success);
    // Part of the name is enough and case does not matter, so OW finds own. Status 1 marks a guild
    // where the searcher's application is waiting.
    EXPECT_EQ(search("Ada", "OW").at(0).status(), 1);
    engine::wallClock().advance(90);
    EXPECT_EQ(applicants("Lea"), (std::vector<std::string>{"Ada"}));
    // The list gives the time since the application, here the 90 seconds the clock was moved, and
    // not the moment it was made.
    EXPECT_EQ(as("Lea").last<CMD_LEAGUE_STC_LEAGUE_APPLYLIST>().member(0).napplytime(), 90);
    // An ordinary member gets an empty list and no error.
    EXPECT_TRUE(applicants("Max").empty());

    ASSERT_EQ(answer("Lea", "Ada", refuse), Success);
    // The refusal takes the row away, which is why Ada may apply again at once below.
    EXPECT_EQ(search("Ada", "own").at(0).status(), 0);
    for (const char* const name : {"Lea", "Max"}) heard(name);
    ASSERT_EQ(apply("Ada", "own"), Success);
    EXPECT_EQ(heard("Lea"), Codes{LEAGUE_STC_LEAGUE_APPLYLIST}) << "without asking";
    EXPECT_EQ(heard("Max"), Codes());
    heard("Ada");
    ASSERT_EQ(answer("Lea", "Ada", accept), Success);
    EXPECT_EQ(as("Lea").last<CMD_LEAGUE_STC_ADD_LEAGUE_MEMBER>().member(0).sname(), "Ada");
    // The officer's own answer comes last, after the news that all members get. Max hears the same
    // two messages without it.
    EXPECT_EQ(heard("Lea"),
              (Codes{LEAGUE_STC_LEAGUEBASEINFO, LEAGUE_STC_ADD_LEAGUE_MEMBER, LEAGUE_STC_RESPONSE_LEAGUE_APPLY}));
    EXPECT_EQ(heard("Max"), (Codes{LEAGUE_STC_LEAGUEBASEINFO, LEAGUE_STC_ADD_LEAGUE_MEMBER}));
    EXPECT_EQ(heard("Ada"), (Codes{LEAGUE_STC_LEAGUEBASEINFO, CHAT_STC_SENDLEAGUERECORDS}));
    // Joining one guild withdraws the application that was still open at the other.
    EXPECT_TRUE(world().guilds.at("other").applications.empty());
    // Her row is gone by now, but being a member is reported before the missing application.
    EXPECT_EQ(answer("Lea", "Ada", accept), League_MemberInLeague);
}

TEST_F(GuildRulesTest, AnOpenGuildTakesWhoeverAsksEvenOneWhoWaited) {
    Guild& open = guild("own");
    ASSERT_EQ(apply("Ada", "own"), Success);
    // The guild opens while Ada is still waiting. Her old row no longer shows as status 1, and a
    // second request is not refused as a repeated one.
    open.admission = LeagueType_Any;
    EXPECT_EQ(search("Ada", "own").at(0).status(), 0);
    heard("Ada");
    ASSERT_EQ(apply("Ada", "own"), Success);
    // Her answer is sent before the news of her own admission.
    EXPECT_EQ(heard("Ada"), (Codes{LEAGUE_STC_LEAGUE_APPLY, LEAGUE_STC_LEAGUEBASEINFO, CHAT_STC_SENDLEAGUERECORDS}));
    EXPECT_EQ(open.members.at("Ada"), NormalMember);
    EXPECT_TRUE(open.applications.empty());
    // Admission must work for a player who is not connected; those who are still hear of it.
    ASSERT_EQ(admit(*server, "own", "made-7"), Success);  // he has no line
    EXPECT_EQ(heard("Ada"), (Codes{LEAGUE_STC_LEAGUEBASEINFO, LEAGUE_STC_ADD_LEAGUE_MEMBER}));
}

TEST_F(GuildRulesTest, MembersRiseFallAndGoAndAllOthersSeeItAtOnce) {
    Guild& own = guild("own", {{"Lea", Leader}, {"Max", NormalMember}, {"Ada", NormalMember}, {"Bob", NormalMember}});
    for (const char* const name : {"Lea", "Max", "Ada", "Bob"}) heard(name);

    EXPECT_EQ(as("Lea").ask<CMD_LEAGUE_STC_LEAGUEBASEINFO>(CMD_LEAGUE_CTS_LEAGUEBASEINFO()).leagueinfo().number(), 4);
    EXPECT_EQ(as("Lea").ask<CMD_LEAGUE_STC_LEAGUE_MEMBERINFO>(CMD_LEAGUE_CTS_LEAGUE_MEMBERINFO()).member_size(), 4);

    ASSERT_EQ(appoint("Lea", "Max", Leader_Vice), Success);
    const auto update = as("Lea").last<CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER>();
    // Just the changed member is sent, not the whole list.
    ASSERT_EQ(update.member_size(), 1);
    EXPECT_EQ(update.member(0).type(), Leader_Vice);
    EXPECT_EQ(heard("Max"), (Codes{LEAGUE_STC_UPDATE_LEAGUE_MEMBER}));
    ASSERT_EQ(handOver("Lea", "Max"), Success);
    // A handover changes two positions: the old leader becomes an ordinary member and loses the
    // right to appoint with it.
    EXPECT_EQ(own.members.at("Lea"), NormalMember);
    EXPECT_EQ(appoint("Lea", "Ada", Leader_Vice), League_HasNoPermission);
    // Clears the messages of the two changes, so the next checks see the expulsion alone.
    for (const char* const name : {"Max", "Ada", "Bob"}) heard(name);

    ASSERT_EQ(expel("Max", "Ada"), Success);
    EXPECT_EQ(heard("Ada"), (Codes{LEAGUE_STC_REMOVE_LEAGUE_MEMBER, CHAT_STC_SENDLEAGUERECORDS}));
    EXPECT_EQ(heard("Bob"), (Codes{LEAGUE_STC_LEAGUEBASEINFO, LEAGUE_STC_REMOVE_LEAGUE_MEMBER}));
    // Being expelled starts no waiting time, while leaving by one's own will, as Bob does next,
    // starts one.
    EXPECT_EQ(apply("Ada", "own"), Success);  // at once again

    ASSERT_EQ(leave("Bob"), Success);
    EXPECT_EQ(heard("Bob"), (Codes{CHAT_STC_SENDLEAGUERECORDS, LEAGUE_STC_LEAVE_LEAGUE}));
    EXPECT_EQ(apply("Bob", "own"), League_MemberInCoolTime);
    // Max's line also holds the answer to his expulsion and Ada's new application, so only the
    // latest message is compared.
    EXPECT_EQ(heard("Max").back(), LEAGUE_STC_REMOVE_LEAGUE_MEMBER);

    const auto log = as("Max").ask<CMD_LEAGUE_STC_LEAGUE_LOG>(CMD_LEAGUE_CTS_LEAGUE_LOG());
    std::vector<std::pair<int, std::string>> events;
    for (const M_LeagueLog& event : log.logs()) {
        std::string names;
        // Each name is followed by a blank, the last one too, as the expected strings show.
        for (const std::string& name : event.scontent()) names += name + ' ';
        events.emplace_back(event.nlogtype(), names);
    }
    // Newest first. The handover wrote two entries, and an expulsion names the member and then the
    // one who expelled him. Ada's new application leaves no entry.
    EXPECT_EQ(
        events,
        (std::vector<std::pair<int, std::string>>{
            {Leave, "Bob "}, {Delete, "Ada Max "}, {ToBeLeader, "Max "}, {ToBeMember, "Lea "}, {ToBeVice, "Max "}}));
}

TEST_F(GuildRulesTest, ALeaderWhoIsLongAwayCanBeImpeached) {
    Guild& own = guild("own", {{"Lea", Leader}, {"Max", NormalMember}});
    const int days = setting("League_ImpeachLeader_Day");
    // One minute short of the days required. If the setting were 3, she would have been away 3 *
    // 86400 - 60 = 259140 seconds. The minute added below reaches the limit exactly, and that is
    // enough.
    player("Lea").company.seenAt = engine::wallClock().seconds() - days * kDay + 60;
    EXPECT_EQ(impeach("Max", "Lea"), League_HasNoImpeachCondition);
    engine::wallClock().advance(60);
    ASSERT_EQ(impeach("Max", "Lea"), Success);
    // The one who impeaches takes the leader's place, and the old leader stays as an ordinary
    // member.
    EXPECT_EQ(own.members, (std::map<std::string, int>{{"Lea", NormalMember}, {"Max", Leader}}));
    // Both changes come in one message, so no member sees a guild with two leaders or none.
    EXPECT_EQ(as("Max").last<CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER>().member_size(), 2);
}

TEST_F(GuildRulesTest, WhatLeadersWriteReachesTheMembersAndTheNextDay) {
    guild("own", {{"Lea", Leader}, {"Max", NormalMember}});
    heard("Lea"), heard("Max");
    // Markup, an entity and percent signs have to arrive letter for letter, as do characters of
    // several bytes in the notice.
    const std::string slogan = "<b>&amp; %s%n</b>", notice = "Ünïcödé 🐯";
    ASSERT_EQ(change("Lea", "own", "2|2|2|2", LeagueType_Any, 20, slogan), Success);
    EXPECT_EQ(heard("Lea"), (Codes{LEAGUE_STC_LEAGUEBASEINFO, LEAGUE_STC_SETING_LEAGUE}));
    ASSERT_EQ(setNotice("Lea", notice), Success);
    // Each of the two changes sends the whole of the guild's data to the members.
    EXPECT_EQ(heard("Max"), (Codes{LEAGUE_STC_LEAGUEBASEINFO, LEAGUE_STC_LEAGUEBASEINFO})) << "settings and notice";
    const int gold = player("Lea").purse[Gold];
    ASSERT_EQ(setName("Lea", "Tigers"), Success);
    EXPECT_EQ(as("Lea").last<CMD_LEAGUE_STC_CHANGE_LEAGUE_NAME>().league_name(), "Tigers");
    EXPECT_EQ(player("Lea").purse[Gold], gold - setting("League_ChangeNameCost"));

    // Used twice, on what Max holds now and on what he gets after the restart. The type is his own
    // position and not that of the leader who wrote.
    const auto check = [&](const CMD_LEAGUE_STC_LEAGUEBASEINFO& info) {
        EXPECT_EQ(info.leagueinfo().name(), "Tigers");
        EXPECT_EQ(info.leagueinfo().iconinfo(), "2|2|2|2");
        EXPECT_EQ(info.leagueinfo().applytype(), LeagueType_Any);
        EXPECT_EQ(info.leagueinfo().levellimit(), 20);
        EXPECT_EQ(info.leagueinfo().slogan(), slogan);
        EXPECT_EQ(info.notice(), notice);
        EXPECT_EQ(info.type(), NormalMember);
    };
    as("Max").listen();
    check(as("Max").last<CMD_LEAGUE_STC_LEAGUEBASEINFO>());
    // Has to come before the restart. Max then logs in on a new line and gets the guild's data
    // without asking, from what the server has stored.
    forget();
    startServer();
    check(as("Max").last<CMD_LEAGUE_STC_LEAGUEBASEINFO>());
}

TEST_F(GuildRulesTest, WhoHasNoGuildIsToldSoAndSeesNothingOfOne) {
    // Sent at login: a removal that names the player himself is how the client learns that he has
    // no guild.
    EXPECT_EQ(as("Solo").last<CMD_LEAGUE_STC_REMOVE_LEAGUE_MEMBER>().member_guid(0), "Solo");
    heard("Solo");
    EXPECT_EQ(as("Solo").ask<CMD_LEAGUE_STC_LEAGUE_MEMBERINFO>(CMD_LEAGUE_CTS_LEAGUE_MEMBERINFO()).member_size(), 0);
    // The request repeats that removal before the empty list.
    EXPECT_EQ(heard("Solo"), (Codes{LEAGUE_STC_REMOVE_LEAGUE_MEMBER, LEAGUE_STC_LEAGUE_MEMBERINFO}));
    EXPECT_EQ(as("Solo").ask<CMD_LEAGUE_STC_LEAGUE_LOG>(CMD_LEAGUE_CTS_LEAGUE_LOG()).logs_size(), 0);
    EXPECT_TRUE(applicants("Solo").empty());
    EXPECT_EQ(as("Solo").count<CMD_LEAGUE_STC_LEAGUEBASEINFO>(), 0u);
}

TEST_F(GuildRulesTest, NoListOutgrowsItsFrame) {
    // The sign takes four bytes in UTF-8, so a text of n characters is 4n bytes long, the most
    // that a limit counted in characters lets through.
    const auto widest = [](int characters) {
        std::string text;
        while (characters-- > 0) text += "🐯";
        return text;
    };
    const std::string name = widest(setting("League_Name_Length"));
    Guild& own = guild("own", {{"Lea", Leader}});
    // A thousand applications, log entries and guilds, written past the requests, which would
    // refuse the repeated names.
    for (int n = 1; n <= 1000; ++n) {
        const std::string guid = "made-" + std::to_string(n);
        own.applications.push_back({guid, 0});
        note(own, Delete, {name, name});
        Guild& other = guild("guild-" + std::to_string(n));
        other.name = name;
        other.slogan = widest(setting("League_Logan_Count"));
    }
    // The first fifty in order of application, so those who have waited longest are shown.
    EXPECT_EQ(applicants("Lea").size(), 50u);
    EXPECT_EQ(applicants("Lea").front(), "made-1");
    // The log is cut at a hundred entries of the thousand noted.
    EXPECT_EQ(as("Lea").ask<CMD_LEAGUE_STC_LEAGUE_LOG>(CMD_LEAGUE_CTS_LEAGUE_LOG()).logs_size(), 100);
    EXPECT_EQ(as("Lea").ask<CMD_LEAGUE_STC_LEAGUELIST>(CMD_LEAGUE_CTS_LEAGUELIST()).leagueinfos_size(), 50);
    // A search goes through all 1001 guilds and not just the fifty that the plain list shows.
    EXPECT_EQ(search("Lea", "OWN").size(), 1u);
}

}  // namespace
