/*
 * Works out what a mine yields in an hour, what a robber gets of it and what the next refresh
 * costs. These are plain calculations without state outside their objects; yields and shares are
 * rounded down to whole numbers.
 */
#include "Classes/pvp/mining/MineRules.h"

#include <algorithm>
#include <cmath>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Table.h"

double MineYield::raw(int fight) const {
    // A negative fight value counts as 0, since a fractional power of a negative number is not a
    // number.
    const double strength = std::max(fight, 0);
    return isItem ? 0.033 * std::pow(strength, 0.4877) + 0.3 : 200 * std::pow(strength, 0.4077);
}

int MineYield::perHour(int fight) const { return static_cast<int>(raw(fight)); }

int MineYield::bonusPerHour(int fight) const {
    // The bonus is measured against the rounded base, so that both together are the rounded-down
    // total. A currency mine at fight 10,000 yields about 8547.3; with a bonus of 5000, which is 5
    // percent, the total is 8974.7, shown as 8547 and 427.
    return bounded(static_cast<int64_t>(std::floor(raw(fight) * (1 + bonus / 100000.0) - perHour(fight))));
}

// Multiplies in 64 bits, as 30,000,000 at 80 percent would already overflow an int before the
// division.
int robShare(int output, int percent) { return bounded(int64_t{output} * percent / 100); }

RefreshPrices RefreshPrices::of(int free, const Table& rows) {
    RefreshPrices prices;
    prices.free = free;
    for (const TableRow& row : rows) {
        // A row with both prices counts as dollars only, and a row with neither is left out.
        if (row.i("Cash") > 0)
            prices.dollars.push_back(row.i("Cash"));
        else if (row.i("Gold") > 0)
            prices.gold.push_back(row.i("Gold"));
    }
    return prices;
}

// With 2 free, dollars {100, 200} and gold {10, 20}, refreshes made so far of 0, 2, 4 and 9 give 2
// free left, 100 dollars, 10 gold and 20 gold.
RefreshPrice RefreshPrices::after(int refreshes) const {
    if (refreshes < free) return {free - refreshes};
    const auto paid = static_cast<size_t>(refreshes - free);
    if (paid < dollars.size()) return {0, dollars[paid]};
    // The test for empty comes first because size() - 1 would wrap around on an empty list.
    return {0, 0, gold.empty() ? 0 : gold[std::min(paid - dollars.size(), gold.size() - 1)]};
}
