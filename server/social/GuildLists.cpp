// What the guild screens ask to see. None of the replies has a result: who may see nothing gets an empty list.
#include <algorithm>
#include <cctype>

#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/player/Lessons.h"
#include "server/pvp/Rivals.h"
#include "server/social/GuildAdmission.h"
#include "server/social/Guilds.h"

using namespace RuvEntity;

namespace server {

namespace {

constexpr int kListed = 50;  // a frame has room for many more

// One without a guild gets nothing here, whereas members lets sendGuild tell him that he is in
// none.
void sendOwn(Session& session, Player& player, const CMD_LEAGUE_CTS_LEAGUEBASEINFO&) {
    if (guildOf(session.server.players.world, player.guid)) sendGuild(session, player);
}

CMD_LEAGUE_STC_LEAGUE_MEMBERINFO members(Session& session, Player& player, const CMD_LEAGUE_CTS_LEAGUE_MEMBERINFO&) {
    CMD_LEAGUE_STC_LEAGUE_MEMBERINFO reply;
    const Guild* const guild = guildOf(session.server.players.world, player.guid);
    if (!guild) {
        // Without a guild, sendGuild pushes the removal of the player himself, so a game that
        // still believes in a guild is corrected before the empty reply is returned.
        sendGuild(session, player);
        return reply;
    }
    for (const auto& [guid, position] : guild->members) {
        // A member who can't be found is left out, so this list can be shorter than the member
        // count that the guild's info gives.
        if (const Player* const member = findRival(session.server.players, guid))
            *reply.add_member() = infoOf(session.server, *guild, *member);
    }
    return reply;
}

// Finds the words anywhere in the name, whatever the case of their letters. Empty words match at
// the start of a name, which is how list gets guilds without a filter.
bool contains(const std::string& name, const std::string& words) {
    // The bytes are taken as unsigned because std::tolower is undefined for negative values other
    // than EOF, which bytes of non-English letters could be.
    const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    return std::search(name.begin(), name.end(), words.begin(), words.end(), isSame) != name.end();
}

// The liveliest whose name has these words.
CMD_LEAGUE_STC_LEAGUELIST guildsNamed(Players& players, const Player& asker, const std::string& words) {
    CMD_LEAGUE_STC_LEAGUELIST reply;
    for (M_LeagueInfo& info : liveliestGuilds(players)) {
        // The guilds come sorted with the liveliest first, so the limit cuts off the least lively
        // of those that match.
        if (!contains(info.name(), words) || reply.leagueinfos_size() == kListed) continue;
        // infoOf leaves the status at 0, since it knows nothing of the asker; whether his
        // application waits is filled in here.
        info.set_status(isWaitingFor(players.world.guilds.at(info.sguid()), asker.guid));
        *reply.add_leagueinfos() = info;
    }
    return reply;
}

CMD_LEAGUE_STC_LEAGUELIST list(Session& session, Player& player, const CMD_LEAGUE_CTS_LEAGUELIST&) {
    player.lessons.insert(kGuildLesson);  // which leads here
    return guildsNamed(session.server.players, player, "");
}

CMD_LEAGUE_STC_LEAGUELIST search(Session& session, Player& player, const CMD_LEAGUE_CTS_SEARCH_LEAGUE& request) {
    // Empty words are not refused: they give the same guilds as list does.
    return guildsNamed(session.server.players, player, request.league_name());
}

CMD_LEAGUE_STC_LEAGUE_LOG log(Session& session, Player& player, const CMD_LEAGUE_CTS_LEAGUE_LOG&) {
    CMD_LEAGUE_STC_LEAGUE_LOG reply;
    const Guild* const guild = guildOf(session.server.players.world, player.guid);
    if (!guild) return reply;
    // note appends at the end, so walking backwards puts the newest event first.
    for (auto event = guild->log.rbegin(); event != guild->log.rend(); ++event) {
        M_LeagueLog& entry = *reply.add_logs();
        entry.set_nlasttime(static_cast<int>(event->time));
        entry.set_nlogtype(static_cast<LeagueLogType>(event->kind));
        for (const std::string& name : event->names) entry.add_scontent(name);
    }
    return reply;
}

}  // namespace

void addGuildLists(Handlers& handlers) {
    handlers.add(sendOwn);
    handlers.add(members);
    handlers.add(list);
    handlers.add(search);
    handlers.add(log);
}

}  // namespace server
