#include "server/social/Diligence.h"

#include <algorithm>
#include <limits>
#include <random>

#include "engine/base/Clock.h"
#include "server/Time.h"
#include "server/machinery/Tables.h"
#include "server/pvp/Rivals.h"

using engine::wallClock;

namespace server {

namespace {

constexpr int kDaysKept = 7;  // the most that a guild looks back
constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

// --- the made commanders, of whom nothing is stored ---

constexpr int kStaminaForBattle = 6;

// The same for the same commander and day, whoever else has been asked about.
std::minstd_rand diceOf(int number, int day = 0) {
    std::minstd_rand dice(static_cast<unsigned>(number + kMadeCommanders * day));
    dice.discard(3);  // neighbours begin alike
    return dice;
}

// Half of them have been here within three hours, and a few are here now. The leader of a guild may be long gone.
int64_t madeAbsence(int number) {
    if (const TableRow guild = table("Guild_MadeConfig").find("Leader", number))
        return guild.i("LeaderAwayDays") * kDay;
    std::minstd_rand dice = diceOf(number);
    constexpr int kKinds = 8, kPresent = 1, kRecent = 4, kToday = 6;
    const int kind = static_cast<int>(dice() % kKinds);
    const auto share = static_cast<int64_t>(dice() % 100);
    if (kind < kPresent) return 0;
    if (kind < kRecent) return kMinute + share * (3 * kHour) / 100;
    if (kind < kToday) return 3 * kHour + share * (20 * kHour) / 100;
    return kDay + share * (4 * kDay) / 100;
}

// Between a quarter and all of the stamina that comes back in a day, evenly over it.
int madeLiveness(int number, int days) {
    const auto most = static_cast<unsigned>(kDay / std::max(1, setting("AutoAddStaminaTime")));
    const int64_t secondsToday = (wallClock().seconds() + wallClock().local().tm_gmtoff) % kDay;
    const int64_t away = madeAbsence(number);
    int sum = 0;
    for (int back = 0; back < days; ++back) {
        const int64_t begin = secondsToday + back * kDay;  // of that day, seconds ago
        if (begin <= away) continue;
        const int64_t spent = most / 4 + diceOf(number, today() - back)() % (most * 3 / 4 + 1);
        sum += static_cast<int>(spent * (begin - std::max(away, begin - kDay)) / kDay);
    }
    return sum;
}

}  // namespace

int livenessOf(const Player& commander, int days) {
    if (const int number = numberOf(commander.guid)) return madeLiveness(number, days);
    int sum = 0;
    for (const auto& [day, spent] : commander.company.liveness) {
        if (day > today() - days) sum += spent;
    }
    return sum;
}

int livenessOf(Players& players, const Guild& guild, int days) {
    int64_t sum = 0;
    for (const auto& [guid, position] : guild.members) {
        const int number = numberOf(guid);  // spares making him, with all his soldiers
        const Player* const player = number != 0 ? nullptr : players.byGuid(guid);
        sum += number != 0 ? madeLiveness(number, days) : player ? livenessOf(*player, days) : 0;
    }
    return static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max()));
}

int battlesToday(const Player& commander) {
    if (const int number = numberOf(commander.guid)) return madeLiveness(number, 1) / kStaminaForBattle;
    return commander.day == today() ? commander.company.battles : 0;
}

int absenceOf(PracticeServer& server, const Player& commander) {
    if (server.sessionOf(commander)) return 0;
    const int number = numberOf(commander.guid);
    const int64_t away = number != 0 ? madeAbsence(number) : wallClock().seconds() - commander.company.seenAt;
    return static_cast<int>(std::clamp<int64_t>(away, 0, std::numeric_limits<int>::max()));
}

void countStamina(Player& player, int spent) { player.company.liveness[player.day] += spent; }

void countBattle(Player& player) { ++player.company.battles; }

void forgetOldDeeds(Player& player) {
    std::map<int, int>& days = player.company.liveness;
    days.erase(days.begin(), days.upper_bound(player.day - kDaysKept));
    player.company.battles = 0;
}

void noteSeen(Player& player) {
    const int64_t now = wallClock().seconds();
    if (now - player.company.seenAt >= kMinute) player.company.seenAt = now;
}

}  // namespace server
