/*
 * Keeps a player's log of mine fights, shows it to the game and pays out the rewards of its
 * entries. logFight appends, so the newest stands last, and isFetched marks the entries whose
 * reward has been taken. fetch marks what was asked for and pays it as one sum.
 */
#include "server/pvp/MineLog.h"

#include <algorithm>
#include <utility>

#include "Classes/framework/data/Bounded.h"
#include "engine/base/Clock.h"
#include "mining.pb.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/pvp/MineOutput.h"

using namespace RuvEntity;

namespace server {

// A full log gives up a reward that is waiting only when all of them are.
void logFight(Player& player, MineFight fight) {
    constexpr size_t kMostEntries = 30;
    std::vector<MineFight>& log = player.mining.log;
    // The next id follows that of the last entry; 1LL makes the sum 64 bits wide, so it can't
    // overflow before bounded takes it.
    fight.id = log.empty() ? 1 : bounded(log.back().id + 1LL);
    if (log.size() >= kMostEntries) {
        const auto done = std::find_if(log.begin(), log.end(), [](const MineFight& old) { return old.isFetched; });
        log.erase(done == log.end() ? log.begin() : done);
    }
    log.push_back(std::move(fight));
}

void sendMineLog(Session& session, const Player& player) {
    CMD_MINING_STC_MININGLOGS list;
    for (const MineFight& fight : player.mining.log) {
        MineLog& entry = *list.add_minelogs();
        entry.set_id(static_cast<uint32_t>(fight.id));
        entry.set_type(fight.isWon ? Win : Lose);
        entry.set_time(std::max(0, bounded(engine::wallClock().seconds() - fight.time)));
        entry.set_hasfetched(fight.isFetched);
        entry.set_enemyname(fight.name);
        if (fight.lost > 0) *entry.add_enemyreward() = toShow(yieldOf(fight.kind, fight.lost));
    }
    session.push(list);
}

static CMD_MINING_STC_FETCHREWARDINLOGS fetch(Session& session, Player& player,
                                              const CMD_MINING_CTS_FETCHREWARDINLOGS& request) {
    CMD_MINING_STC_FETCHREWARDINLOGS reply;
    reply.set_all(request.all());
    reply.set_id(request.id());
    // The answer when no entry matches; the loop replaces it as soon as one does.
    reply.set_code(request.all() ? Mining_NoLogCanFetch : Mining_CantFetchAnyLog);
    Good sum{Coin, 0};
    for (MineFight& fight : player.mining.log) {
        if (request.all() ? fight.isFetched : fight.id != bounded(request.id())) continue;
        // exchange marks the entry and tells whether it was marked before. A single entry asked
        // for again still adds to sum, but its code leads to the return below before anything is
        // paid.
        reply.set_code(std::exchange(fight.isFetched, true) ? Mining_LogHasFetched : Success);
        sum.amount += setting(fight.isWon ? "Mining_LogWinDollars" : "Mining_LogLoseDollars");
    }
    if (reply.code() != Success) return reply;
    // Sent after the marking, so that the list shows these entries as fetched.
    sendMineLog(session, player);
    give(session, player, {sum});
    *reply.add_rewards() = toShow(sum);
    return reply;
}

void addMineLog(Handlers& handlers) { handlers.add(fetch); }

}  // namespace server
