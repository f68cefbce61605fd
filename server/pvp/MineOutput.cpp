/*
 * Works out what a mine has yielded from its start time, the given time and the mine table, and
 * draws kinds for an offer. diggingTime gives the whole span, outputOf turns the part that has
 * passed into an amount, and yieldOf names the good. No progress is stored here.
 */
#include "server/pvp/MineOutput.h"

#include <algorithm>

#include "Classes/framework/data/Bounded.h"
#include "Classes/pvp/mining/MineRules.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "server/machinery/Tables.h"

using namespace RuvEntity;

namespace server {

TableRow mineKind(int kind) { return table("Mining_MineConfig").find("ID", kind); }

int diggingTime(int kind) { return std::max(0, mineKind(kind).i("TotalTime") * 60); }

Good yieldOf(int kind, int amount) {
    const TableRow row = mineKind(kind);
    const auto type = static_cast<RewardType>(row.i("RewardType"));
    return {type, amount, type == Item ? row.i("RewardPropId") : 0};
}

// It grows in steps, so that the game, which asks at each of them, always shows what is there.
Output outputOf(const Mine& mine, int64_t time) {
    constexpr int kHour = 3600;
    const int total = diggingTime(mine.kind), step = std::max(1, setting("Mining_GainPeriod"));
    const auto passed = static_cast<int>(std::clamp<int64_t>(time - mine.begunAt, 0, total));
    // Only full steps count until the end, which also brings the last broken one: with a total of
    // 1000 and a step of 300, 700 seconds count as 600, but 1000 as 1000.
    const int left = total - passed, counted = left == 0 ? total : passed - passed % step;
    const MineYield yield{yieldOf(mine.kind, 0).type == Item, mineKind(mine.kind).i("YieldBonus")};
    const int64_t perHour = int64_t{yield.perHour(mine.fight)} + yield.bonusPerHour(mine.fight);
    return {std::max(0, bounded(perHour * counted / kHour - mine.lost)), left, std::min(step - passed % step, left)};
}

Output outputOf(const Mine& mine) { return outputOf(mine, engine::wallClock().seconds()); }

int drawKind(std::vector<int>& kinds) {
    // A kind gets as many lots as its weight: weights 1 and 3 make four lots, so the second kind
    // comes three times in four.
    std::vector<int> lots;
    for (const int kind : kinds)
        lots.insert(lots.end(), static_cast<size_t>(std::max(0, mineKind(kind).i("Weight"))), kind);
    if (lots.empty()) return 0;
    const int drawn = lots[engine::randomNumber() % lots.size()];
    kinds.erase(std::find(kinds.begin(), kinds.end(), drawn));
    return drawn;
}

std::vector<int> allMineKinds() {
    std::vector<int> kinds;
    for (const TableRow& row : table("Mining_MineConfig")) kinds.push_back(row.i("ID"));
    return kinds;
}

}  // namespace server
