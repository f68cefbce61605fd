#include "server/Time.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/campaign/Chapters.h"
#include "server/campaign/Dungeons.h"
#include "server/economy/Draws.h"
#include "server/economy/Events.h"
#include "server/economy/Shops.h"
#include "server/economy/SignIn.h"
#include "server/economy/Tasks.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Guides.h"
#include "server/player/Recharge.h"
#include "server/player/Supplies.h"
#include "server/pvp/Arena.h"
#include "server/pvp/MineOutput.h"
#include "server/pvp/Monsters.h"
#include "server/pvp/Robbing.h"
#include "server/social/Chat.h"
#include "server/social/Diligence.h"
#include "server/social/MadeGuilds.h"
#include "server/social/Mail.h"
#include "system.pb.h"

using namespace RuvEntity;
using engine::wallClock;

namespace server {

int today() { return static_cast<int>((wallClock().seconds() + wallClock().local().tm_gmtoff) / 86400); }

int64_t timeAt(int day, int hour) {
    const int64_t then = (int64_t{day} * 24 + hour) * 3600;
    const auto shifted = [then](int64_t near) { return then - wallClock().local(near).tm_gmtoff; };
    const int64_t found = shifted(shifted(then));  // twice, for the day on which summer time begins or ends
    return std::max(found, shifted(found));        // an hour that this skips comes late, not on the day before
}

bool isClockSet() {
    constexpr int kYear = 2026 - 1900;
    return wallClock().local().tm_year >= kYear;
}

void correct(int64_t& time, int64_t longest) {
    const int64_t now = wallClock().seconds();
    if (time > now + longest && isClockSet()) time = now;
}

void correctTimes(Player& player) {
    constexpr int kHour = 3600, kDay = 24 * kHour;
    for (Supply* const supply : {&player.stamina, &player.skillPoints, &player.rations}) correct(supply->since);
    for (auto& [type, draws] : player.freeDraws) {
        const TableRow lottery = table("CardLottery_LotteryConfig").find("LotteryType", type);
        correct(draws.nextAt, lottery.i("FreeWait"));
    }
    for (auto& [id, shelf] : player.shops.open)
        correct(shelf.until, isTrader(id) ? setting("TraderStayTime") : kDay + kHour);
    for (auto& [slot, mine] : player.mining.mines) correct(mine.begunAt), correct(mine.raidAt, diggingTime(mine.kind));
    for (Prey& prey : player.mining.prey) correct(prey.mine.begunAt);
    correct(player.arena.coolDownEnd, setting("ArenaCoolTime"));
    correct(player.arena.nextAttack, setting("ArenaAttackInterval") * 3 / 2);
    correct(player.monsters.nextAt, setting("RandomMonsterPause"));
    correct(player.company.guildWait, setting("League_LeaveCoolHour") * kHour);
    correct(player.company.seenAt);
    for (Letter& letter : player.company.mail) correct(letter.time);
}

// After days that were still to come: what they have brought isn't had again today.
static void returnToToday(Player& player) {
    for (int* const day : {&player.events.firstDay, &player.events.giftDay, &player.signIns.last,
                           &player.monthCardFetched, &player.company.worldLinesDay})
        *day = std::min(*day, player.day);
    std::map<int, int>& liveness = player.company.liveness;
    for (auto later = liveness.upper_bound(player.day); later != liveness.end(); later = liveness.erase(later))
        liveness[player.day] += later->second;
    resumeTasks(player);
}

bool beginDay(Player& player) {
    if (!isClockSet()) return false;
    correctTimes(player);
    if (player.events.firstDay == 0) player.events.firstDay = today();
    const int before = std::exchange(player.day, today());
    if (before == player.day) return false;
    if (before > player.day) return returnToToday(player), true;
    player.stamina.bought = player.skillPoints.bought = player.talentResets = 0;
    for (auto& [id, field] : player.passed) field.tries = field.purchases = 0;
    player.dungeonTries.clear();
    player.monsters.today = 0;
    player.exchanges = 0;
    player.arena.coolDownEnd = player.arena.fights = player.arena.purchases = 0;
    player.mining.emptyRefreshes = player.mining.preyRefreshes = 0;
    player.tower.resets = 0;
    forgetOldDeeds(player);
    forgetRenewals(player);
    renewFreeDraws(player);
    return true;
}

// A new day clears counts, here and in the game, which must hear of it before any answer of that day.
static void turnDay(Session& session, Player& player) {
    const int before = player.day;
    if (player.guid.empty() || !beginDay(player)) return;
    refill(player);
    if (player.day < before) return sendPlayerData(session, player);  // the game waits for the same dates
    CMD_GLOB_STC_NEWDAY day;
    day.set_servertime(static_cast<uint32_t>(wallClock().seconds()));
    session.push(day);
    // The purchases and tries in these the game doesn't clear by itself.
    session.push(stamina(player));
    session.push(chapters(player));
    session.push(dungeons(player));
    session.push(arenaInfo(session.server.players, player));  // for its price
    session.push(signIns(player));  // a game that has slept through the first of a month misses the new calendar
    sendMonster(session, player);
    updateShops(session, player);
    sendEvents(session, player);
    sendTasks(session, player);  // after the events
    turnChat(session, player);
    sendRecharge(session, player);  // the month card may be over
    updateGuides(session, player);  // a reward that a lesson leads to may have gone with its day
}

void passTime(Session& session, Player& player) {
    noteSeen(player);
    turnDay(session, player);
    turnHour(session, player);
    turnArena(session, player);
    turnMail(session, player);
    if (session.server.bringsGuilds) turnMadeGuilds(session, player);
    watchMines(session, player);
    if (session.server.bringsMonsters) mayBringMonster(session, player);
}

}  // namespace server
