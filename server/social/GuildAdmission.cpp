/*
 * Brings commanders into guilds, either at once or through an application that the guild's leader
 * or a vice answers. A request first passes checkApplication, which adds the guild's own
 * conditions to those of checkNewcomer; apply then admits the commander to an open guild, or
 * stores the application and pushes the new list to the officers present. An accepted application
 * ends in admit, which runs checkNewcomer again, since the guild may have filled up or the
 * commander joined another in the meantime. Applications are kept in the guilds themselves, so one
 * commander's may be spread over several of them.
 */
#include "server/social/GuildAdmission.h"

#include <algorithm>

#include "Classes/framework/data/Lookup.h"
#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/pvp/Rivals.h"
#include "server/social/Chat.h"
#include "server/social/Guilds.h"

using namespace RuvEntity;

namespace server {

// Gives the end iterator when there is no application, so the result must be tested before it is
// used.
static auto applicationOf(const Guild& guild, const std::string& commander) {
    return std::find_if(guild.applications.begin(), guild.applications.end(),
                        [&](const Application& application) { return application.guid == commander; });
}

static bool hasApplied(const Guild& guild, const std::string& commander) {
    return applicationOf(guild, commander) != guild.applications.end();
}

// Erasing one entry is enough, because checkApplication refuses a second application to the same
// guild. Does nothing if there is none.
static void withdraw(Guild& guild, const std::string& commander) {
    if (hasApplied(guild, commander)) guild.applications.erase(applicationOf(guild, commander));
}

void withdrawApplications(World& world, const std::string& commander) {
    for (auto& [guid, guild] : world.guilds) withdraw(guild, commander);
}

// Applications made before a guild was opened to anyone stay stored, but are not reported as
// waiting while it is open.
bool isWaitingFor(const Guild& guild, const std::string& commander) {
    return guild.admission != LeagueType_Any && hasApplied(guild, commander);
}

// What holds whoever decides.
static ErrorCode checkNewcomer(Players& players, const Guild* guild, const Player* newcomer) {
    // Callers use the result as a condition, so Success has to be the zero value of ErrorCode.
    // Guild and newcomer may both be null here; once this returns Success, neither is.
    if (!guild) return League_Nonexistent;
    if (!newcomer) return Fail;
    if (!guidOfGuild(players.world, newcomer->guid).empty()) return League_MemberInLeague;
    if (guildWaitOf(*newcomer) > 0) return League_MemberInCoolTime;
    // The limit itself counts as full: with a setting of 30, the thirtieth member still gets in
    // and the next is refused.
    const bool isFull = static_cast<int>(guild->members.size()) >= setting("League_MaxMember_Count");
    return isFull ? League_HasMaxMemnerCount : Success;
}

static ErrorCode checkApplication(PracticeServer& server, const std::string& guid, const std::string& commander) {
    constexpr int kMostApplications = 3;
    const std::map<std::string, Guild>& guilds = server.players.world.guilds;
    const Guild* const guild = lookUp(guilds, guid);
    const Player* const applicant = findRival(server.players, commander);
    if (const ErrorCode fault = checkNewcomer(server.players, guild, applicant)) return fault;
    // The higher of the two levels counts: if guilds open at level 10 and this one asks for 15, a
    // commander of level 14 is refused.
    if (applicant->level < std::max(setting("UnionOpenLevel"), guild->minLevel)) return League_LessApplyLevel;
    if (guild->admission == LeagueType_No) return League_RefuseApply;
    // Returns before the applications are counted, so a commander who already has three of them
    // can still enter an open guild.
    if (guild->admission == LeagueType_Any) return Success;
    if (hasApplied(*guild, commander)) return League_AlreadyApply;
    // Counts guilds that hold an application of his, this one not among them, as the line above
    // has ruled that out. With two elsewhere he may make a third; with three he is refused.
    const auto open = std::count_if(guilds.begin(), guilds.end(),
                                    [&](const auto& entry) { return hasApplied(entry.second, commander); });
    return open >= kMostApplications ? League_MaxApplyCount : Success;
}

// The oldest; the others follow when these are answered.
static CMD_LEAGUE_STC_LEAGUE_APPLYLIST applicationsTo(Players& players, const Guild& guild) {
    constexpr int kListed = 50;  // a frame has room for many more
    CMD_LEAGUE_STC_LEAGUE_APPLYLIST list;
    for (const Application& application : guild.applications) {
        const Player* const applicant = findRival(players, application.guid);
        // An applicant who can't be found takes up none of the fifty places, and his application
        // stays stored.
        if (!applicant || list.member_size() == kListed) continue;
        M_LeagueApply& entry = *list.add_member();
        entry.set_sguid(applicant->guid);
        entry.set_sname(applicant->name);
        entry.set_sicon(applicant->icon);
        entry.set_nlevel(applicant->level);
        entry.set_nviplevel(vip(*applicant).viplevel());
        // An age in seconds, not a point in time: applied at 1000 and asked for at 1600 gives 600.
        // A clock that was set back gives 0 rather than a negative age.
        entry.set_napplytime(static_cast<int>(std::max<int64_t>(0, engine::wallClock().seconds() - application.time)));
    }
    return list;
}

ErrorCode apply(PracticeServer& server, const std::string& guid, const std::string& commander) {
    if (const ErrorCode fault = checkApplication(server, guid, commander)) return fault;
    // The check above has found this guild, so at() does not throw.
    Guild& guild = server.players.world.guilds.at(guid);
    if (guild.admission == LeagueType_Any) return admit(server, guid, commander);
    // Appended at the end, which keeps the applications ordered from oldest to newest, as
    // applicationsTo needs.
    guild.applications.push_back({commander, engine::wallClock().seconds()});
    const CMD_LEAGUE_STC_LEAGUE_APPLYLIST list = applicationsTo(server.players, guild);
    for (Session* const session : present(server, guild)) {
        // Officers get the whole list again, not just the new entry. Ordinary members are passed
        // over.
        if (checkRank(&guild, *session->player, Leader_Vice) == Success) session->push(list);
    }
    return Success;
}

// Looks neither at the level, nor at the kind of admission, nor at whether he has applied: apply
// and answer settle that before they call this.
ErrorCode admit(PracticeServer& server, const std::string& guid, const std::string& commander) {
    Players& players = server.players;
    Guild* const guild = lookUp(players.world.guilds, guid);
    const Player* const newcomer = findRival(players, commander);
    if (const ErrorCode fault = checkNewcomer(players, guild, newcomer)) return fault;

    // As a member he would be refused by checkNewcomer everywhere else, so applications left in
    // other guilds could no longer be accepted.
    withdrawApplications(players.world, commander);
    // Must come before the messages: present finds the newcomer's session through the member map,
    // and infoOf reads his position there with at(), which would throw.
    guild->members[commander] = NormalMember;
    note(*guild, Add, {newcomer->name});
    // Reaches the newcomer too, now that he is a member, and so brings his game the guild's own
    // data.
    tellGuild(server, guid);
    CMD_LEAGUE_STC_ADD_LEAGUE_MEMBER addition;
    *addition.add_member() = infoOf(server, *guild, *newcomer);
    for (Session* const session : present(server, *guild)) {
        if (session->player == newcomer)
            sendGuildChannel(*session, *session->player);  // his game asks for all members when it needs them
        else
            session->push(addition);
    }
    return Success;
}

// --- requests ---

static CMD_LEAGUE_STC_LEAGUE_APPLYLIST list(Session& session, Player& player, const CMD_LEAGUE_CTS_LEAGUE_APPLYLIST&) {
    Players& players = session.server.players;
    const Guild* const guild = guildOf(players.world, player.guid);
    // checkRank also refuses a null guild, so the guild can be dereferenced below.
    if (checkRank(guild, player, Leader_Vice) != Success) return {};
    return applicationsTo(players, *guild);
}

// The game takes the guild's own data for its player's admission, and expects them only after this answer.
static void ask(Session& session, Player& player, const CMD_LEAGUE_CTS_LEAGUE_APPLY& request) {
    // Checked here without changing anything, so that the answer can be pushed before apply sends
    // its own messages. apply makes the same check again, and nothing has changed in between.
    const ErrorCode result = checkApplication(session.server, request.league_guid(), player.guid);
    CMD_LEAGUE_STC_LEAGUE_APPLY reply;
    reply.set_result(result);
    reply.set_cooltime(guildWaitOf(player));
    session.push(reply);
    if (result == Success) apply(session.server, request.league_guid(), player.guid);
}

// Refusing one who is gone succeeds, so that his row goes too.
static ErrorCode answer(PracticeServer& server, const Player& officer, const std::string& applicant, int kind) {
    // The numbers that the request carries: 0 accepts, 1 refuses, and others end in Fail.
    enum { accept, refuse };
    World& world = server.players.world;
    Guild* const guild = guildOf(world, officer.guid);
    if (const ErrorCode fault = checkRank(guild, officer, Leader_Vice)) return fault;
    if (kind == refuse) {
        withdraw(*guild, applicant);
        return Success;
    }
    if (kind != accept) return Fail;
    // Tested before hasApplied to give the better reason: one who has joined another guild had his
    // applications withdrawn by admit, and would otherwise get a bare Fail.
    if (!guidOfGuild(world, applicant).empty()) return League_MemberInLeague;
    return hasApplied(*guild, applicant) ? admit(server, guidOfGuild(world, officer.guid), applicant) : Fail;
}

static CMD_LEAGUE_STC_RESPONSE_LEAGUE_APPLY respond(Session& session, Player& player,
                                                    const CMD_LEAGUE_CTS_RESPONSE_LEAGUE_APPLY& request) {
    CMD_LEAGUE_STC_RESPONSE_LEAGUE_APPLY reply;
    reply.set_result(answer(session.server, player, request.member_guid(), request.ntype()));
    // The applicant is named on failure as well, so that the answer can be matched to his row.
    reply.set_member_guid(request.member_guid());
    return reply;
}

void addGuildAdmission(Handlers& handlers) {
    handlers.add(list);
    handlers.add(ask);
    handlers.add(respond);
}

}  // namespace server
