/*
 * Founds the computer's guilds from a table, each with an invented past, and lets made commanders
 * deal with one player by the clock. A founded guild goes into the same world map as the others.
 * Each turn of a settled session first looks for an application of his to answer, then, if he
 * leads a guild, may send it one caller. The pace of callers is kept in the guild, in nextCaller
 * and callers, and not in the session.
 */
#include "server/social/MadeGuilds.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Classes/framework/data/Lookup.h"
#include "engine/base/Clock.h"
#include "server/Time.h"
#include "server/machinery/Limits.h"
#include "server/machinery/Tables.h"
#include "server/pvp/Rivals.h"
#include "server/social/Diligence.h"
#include "server/social/GuildAdmission.h"
#include "server/social/Guilds.h"

using namespace RuvEntity;
using engine::wallClock;

namespace server {

// --- founding ---

// They came one after the other in the past weeks, the first two rose, and one more has left again.
static void remember(Guild& guild, Players& players, int leader, int every, int members) {
    constexpr int64_t kWeeks = 4 * 7 * 86400;
    // One share for each event: the founding, the joins, two promotions and one departure make
    // members + 4. With 20 members that is 2419200 / 24 = 100800 seconds, or 28 hours. The
    // division rounds down, so no event lies in the future.
    const int64_t pause = kWeeks / (members + 4);
    int64_t time = wallClock().seconds() - kWeeks;
    const auto happened = [&](LeagueLogType kind, int place) {
        guild.log.push_back({kind, {madeName(players, leader + place * every)}, time += pause});
    };
    happened(Create, 0);
    // Runs one place past the real members, who are 0 to members - 1: the last to join is the one
    // who leaves below.
    for (int place = 1; place <= members; ++place) {
        happened(Add, place);
        if (place == 2) happened(ToBeVice, 1), happened(ToBeVice, 2);
    }
    happened(Leave, members);
}

static Guild madeGuild(Players& players, const TableRow& row) {
    constexpr int kVices = 2;
    Guild guild;
    guild.name = row.s("Name");
    guild.emblem = row.s("Emblem");
    guild.slogan = row.s("Slogan");
    guild.notice = row.s("Notice");
    guild.admission = row.i("Admission");
    guild.minLevel = row.i("MinLevel");
    for (int place = 0; place < row.i("Members"); ++place) {
        // With Leader 10 and Every 3, places 0, 1 and 2 are the commanders 10, 13 and 16: the
        // leader and his two vices. The log counts by the same stride, so its names fit the
        // members.
        guild.members[madeGuid(row.i("Leader") + place * row.i("Every"))] = place == 0        ? Leader
                                                                            : place <= kVices ? Leader_Vice
                                                                                              : NormalMember;
    }
    remember(guild, players, row.i("Leader"), row.i("Every"), row.i("Members"));
    return guild;
}

void foundMadeGuilds(Players& players) {
    // Read and set in one step. Founding again would overwrite, under the same keys, guilds that
    // have changed since.
    if (std::exchange(players.world.hasMadeGuilds, true)) return;
    for (const TableRow& row : table("Guild_MadeConfig"))
        players.world.guilds["made-" + row.s("Leader")] = madeGuild(players, row);
}

// --- company for a player ---

// He waits only where a made commander leads.
static void answerApplications(PracticeServer& server, const Player& player) {
    constexpr int kConsideration = 8;  // seconds
    for (const auto& [guid, guild] : server.players.world.guilds) {
        const auto isHis = [&](const Application& one) {
            // The distance counts, not its sign: after the clock is set back an hour, he is
            // answered at once instead of waiting that hour.
            return one.guid == player.guid && std::abs(wallClock().seconds() - one.time) >= kConsideration;
        };
        const auto isMadeLeader = [](const auto& member) { return member.second == Leader && numberOf(member.first); };
        if (std::any_of(guild.applications.begin(), guild.applications.end(), isHis) &&
            std::any_of(guild.members.begin(), guild.members.end(), isMadeLeader) &&
            admit(server, guid, player.guid) == Success)
            return;  // his other applications are gone
    }
}

// A few who have no guild ask to join his, each once.
static void sendCallers(PracticeServer& server, const Player& player) {
    constexpr size_t kFew = 5;
    constexpr int kPause = 60, kHour = 3600;  // seconds before each, and since he was here
    constexpr int kFirst = 72, kEvery = 8, kCandidates = 46, kStride = 17;  // strong and weak ones by turns
    const std::string guid = guidOfGuild(server.players.world, player.guid);
    Guild* const guild = lookUp(server.players.world.guilds, guid);
    if (!guild || guild->members.at(player.guid) != Leader || guild->callers.size() >= kFew) return;
    const int64_t now = wallClock().seconds();
    if (guild->nextCaller == 0) guild->nextCaller = now + kPause;
    correct(guild->nextCaller, kPause);
    if (now < guild->nextCaller) return;
    // Set before the search, so that a search which finds nobody also waits a full pause before
    // the next.
    guild->nextCaller = now + kPause;
    for (int turn = 1; turn <= kCandidates; ++turn) {
        // 17 and 46 share no divisor, so the 46 turns meet each candidate once: turn 1 gives 72 +
        // 8 * 17 = 208, turn 2 gives 344, and turn 3 wraps round to 5 and gives 112.
        const int number = kFirst + kEvery * (turn * kStride % kCandidates);
        const Player& caller = madeCommander(server.players, number);
        if (guild->callers.count(number) > 0 || absenceOf(server, caller) >= kHour) continue;
        if (apply(server, guid, caller.guid) != Success) continue;
        guild->callers.insert(number);
        return;
    }
}

void turnMadeGuilds(Session& session, Player& player) {
    if (std::abs(wallClock().now() - session.enteredAt) < kArrival) return;  // his game wouldn't follow
    answerApplications(session.server, player);
    sendCallers(session.server, player);
}

}  // namespace server
