/*
 * Holds what the other guild code shares: finding a commander's guild, describing guilds and
 * members in messages, pushing those to the members present, and the rules on rank and waiting
 * time. Membership is read from the guilds' member maps and not from the player, so a change there
 * must be made before messages are built or sent. sendGuild informs one player and tellGuild those
 * present, both through baseInfo. addGuilds registers the requests of the four groups that build
 * on this.
 */
#include "server/social/Guilds.h"

#include <algorithm>

#include "Classes/framework/data/Lookup.h"
#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/social/Diligence.h"

using namespace RuvEntity;
using engine::wallClock;

namespace server {

// Searches guild after guild and stops at the first that has him. The checks on founding and
// admission keep a commander in one guild at most. Empty for one without a guild.
std::string guidOfGuild(const World& world, const std::string& commander) {
    for (const auto& [guid, guild] : world.guilds) {
        if (guild.members.count(commander) > 0) return guid;
    }
    return {};
}

// Null for one without a guild, so test it or pass it to checkRank, which does.
Guild* guildOf(World& world, const std::string& commander) {
    return lookUp(world.guilds, guidOfGuild(world, commander));
}

// The pointers lead into the server's own sessions, so use them at once and don't keep them.
// Sessions without a player yet and dismissed ones are left out.
std::vector<Session*> present(PracticeServer& server, const Guild& guild) {
    std::vector<Session*> all;
    for (Session& session : server.sessions) {
        if (session.player && !session.isDismissed && guild.members.count(session.player->guid) > 0)
            all.push_back(&session);
    }
    return all;
}

// The guid must be that of an existing guild, or at() throws.
M_LeagueInfo infoOf(Players& players, const std::string& guid) {
    constexpr int kWeek = 7, kShort = 3;  // days
    const Guild& guild = players.world.guilds.at(guid);
    M_LeagueInfo info;
    info.set_name(guild.name);
    info.set_sguid(guid);
    info.set_slogan(guild.slogan);
    info.set_number(static_cast<int>(guild.members.size()));
    info.set_iconinfo(guild.emblem);
    info.set_liveness(livenessOf(players, guild, kWeek));
    info.set_applytype(static_cast<LeagueType>(guild.admission));
    info.set_levellimit(guild.minLevel);
    info.set_liveness_3(livenessOf(players, guild, kShort));
    // Depends on who asks, so guildsNamed sets it afterwards.
    info.set_status(0);
    return info;
}

std::vector<M_LeagueInfo> liveliestGuilds(Players& players) {
    std::vector<M_LeagueInfo> all;
    // Liveness walks through a guild's members, so it is worked out once for each guild before
    // sorting and not in the comparison. Guilds with equal liveness over three days keep the order
    // of the map.
    for (const auto& [guid, guild] : players.world.guilds) all.push_back(infoOf(players, guid));
    std::stable_sort(all.begin(), all.end(),
                     [](const auto& a, const auto& b) { return a.liveness_3() > b.liveness_3(); });
    return all;
}

M_LeagueMember infoOf(PracticeServer& server, const Guild& guild, const Player& member) {
    M_LeagueMember info;
    info.set_sguid(member.guid);
    info.set_sname(member.name);
    info.set_sicon(member.icon);
    info.set_nlevel(member.level);
    info.set_nviplevel(vip(member).viplevel());
    // Throws for one who is not in this guild, so a new member has to be entered first.
    info.set_type(static_cast<LeagueMemberType>(guild.members.at(member.guid)));
    info.set_nlasttime(absenceOf(server, member));
    info.set_nliveness_7(livenessOf(member, 7));
    info.set_nliveness(livenessOf(member, 1));
    info.set_nchallengecount(battlesToday(member));
    return info;
}

// The guild's part is passed in ready-made; the coins and the position are the receiver's own, so
// each member needs his own message.
static CMD_LEAGUE_STC_LEAGUEBASEINFO baseInfo(const M_LeagueInfo& info, const Guild& guild, const Player& member) {
    CMD_LEAGUE_STC_LEAGUEBASEINFO message;
    *message.mutable_leagueinfo() = info;
    message.set_nguildcoin(lookUp(member.purse, LeagueCoin, 0));
    message.set_nguildwarcoin(lookUp(member.purse, LeagueWarCoin, 0));
    message.set_type(static_cast<LeagueMemberType>(guild.members.at(member.guid)));
    message.set_notice(guild.notice);
    return message;
}

// A game that only comes back may still believe in a guild that its player has lost.
void sendGuild(Session& session, Player& player) {
    const std::string guid = guidOfGuild(session.server.players.world, player.guid);
    if (guid.empty()) {
        CMD_LEAGUE_STC_REMOVE_LEAGUE_MEMBER removal;
        removal.add_member_guid(player.guid);
        return session.push(removal);
    }
    Players& players = session.server.players;
    session.push(baseInfo(infoOf(players, guid), players.world.guilds.at(guid), player));
}

void tellGuild(PracticeServer& server, const std::string& guid) {
    const Guild& guild = server.players.world.guilds.at(guid);
    // Built once for all receivers, since its liveness figures go through all the members.
    const M_LeagueInfo info = infoOf(server.players, guid);
    for (Session* const session : present(server, guild)) session->push(baseInfo(info, guild, *session->player));
}

void note(Guild& guild, LeagueLogType kind, std::vector<std::string> names) {
    constexpr size_t kKept = 100;
    guild.log.push_back({kind, std::move(names), wallClock().seconds()});
    // Each call adds one event, so dropping one keeps the limit: the 101st pushes out the oldest.
    if (guild.log.size() > kKept) guild.log.erase(guild.log.begin());
}

ErrorCode checkRank(const Guild* guild, const Player& sender, LeagueMemberType lowest) {
    if (!guild) return League_HasNoLeague;
    // A lower number is a higher rank: Leader comes before Leader_Vice, and that before
    // NormalMember. With Leader_Vice as the lowest, leader and vices pass. The sender must be a
    // member of this guild, or at() throws.
    return guild->members.at(sender.guid) > lowest ? League_HasNoPermission : Success;
}

void beginGuildWait(Player& player) {
    constexpr int kHour = 3600;
    // Stores the moment when the wait ends, not its length: a setting of 24 puts it 86400 seconds
    // from now.
    player.company.guildWait = wallClock().seconds() + setting("League_LeaveCoolHour") * kHour;
}

int guildWaitOf(const Player& player) {
    // The seconds that are left; a moment already past gives 0, which the checks take as free to
    // join.
    return static_cast<int>(std::max<int64_t>(0, player.company.guildWait - wallClock().seconds()));
}

// The requests, each in the file of its name.
void addGuildLists(Handlers&);
void addGuildAdmission(Handlers&);
void addGuildMembers(Handlers&);
void addGuildManagement(Handlers&);

void addGuilds(Handlers& handlers) {
    for (const auto add : {addGuildLists, addGuildAdmission, addGuildMembers, addGuildManagement}) add(handlers);
}

}  // namespace server
