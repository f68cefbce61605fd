/*
 * Lets stamina, skill points and rations grow back with time. Nothing ticks: a supply keeps its
 * points and the moment from which the next one grows, and refill works out what has come since.
 * The kinds differ only in their rule, a limit and an interval in seconds.
 */
#include "server/player/Supplies.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "server/machinery/Limits.h"
#include "server/machinery/Tables.h"

using engine::wallClock;

namespace server {

SupplyRule staminaRule(const Player& player) {
    return {table("Stamina_EachLevelConfig").find("Level", player.level).i("MaxStamina"),
            setting("AutoAddStaminaTime")};
}

SupplyRule skillPointRule() { return {kMostSkillPoints, setting("Cmad_GetSkillPointTime") * 60}; }

SupplyRule rationRule() { return {setting("Mining_RationsLimit"), setting("Mining_RationsRestorePeriod")}; }

static bool grows(const Supply& supply, SupplyRule rule) { return supply.points < rule.limit && rule.interval > 0; }

static void refill(Supply& supply, SupplyRule rule) {
    const int64_t now = wallClock().seconds();
    if (grows(supply, rule)) {
        // With an interval of 360, 1000 seconds bring 2 points, and since moves by 720, so the
        // other 280 still count. A clock set back brings 0.
        const int64_t came = std::clamp<int64_t>((now - supply.since) / rule.interval, 0, rule.limit - supply.points);
        supply.points += static_cast<int>(came);
        supply.since += came * rule.interval;
    }
    // A full supply gathers no time, so the wait starts only when something is spent.
    if (!grows(supply, rule)) supply.since = now;
}

void refill(Player& player) {
    refill(player.stamina, staminaRule(player));
    refill(player.skillPoints, skillPointRule());
    refill(player.rations, rationRule());
}

int secondsToNext(const Supply& supply, SupplyRule rule) {
    if (!grows(supply, rule)) return 0;
    // Expects a refill just before; otherwise the moment may have passed and the result be
    // negative.
    const int64_t left = supply.since + rule.interval - wallClock().seconds();
    return static_cast<int>(std::min<int64_t>(left, rule.interval));  // the clock may be years behind
}

}  // namespace server
