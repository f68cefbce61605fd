// The arithmetic that game and server share for the mines.
#include <gtest/gtest.h>

#include <climits>
#include <tuple>

#include "Classes/pvp/mining/MineRules.h"

TEST(MineRules, OutputFollowsTheFightValueAndTheBonusKeepsItsFraction) {
    // The bonus counts in hundred-thousandths: 10000 of them on 8547 make 854.7, which comes out
    // as 855. A fight value of zero or below yields nothing.
    const struct {
        MineYield yield;
        int fight, perHour, bonus;
    } cases[] = {
        {{false, 10000}, 10000, 8547, 855}, {{false, 0}, 10000, 8547, 0}, {{true, 25000}, 10000, 3, 1},
        {{false, 25000}, 0, 0, 0},          {{true, 0}, 0, 0, 0},         {{false, 0}, -5, 0, 0},
    };
    for (const auto& [yield, fight, perHour, bonus] : cases) {
        EXPECT_EQ(yield.perHour(fight), perHour) << fight;
        EXPECT_EQ(yield.bonusPerHour(fight), bonus) << fight;
    }
    // A fifth of 4 is 0.8 and drops to 0. INT_MAX * 20 would overflow an int, so the share must
    // not be computed that way.
    EXPECT_EQ(robShare(4, 20), 0);
    EXPECT_EQ(robShare(INT_MAX, 20), INT_MAX / 5);
}

TEST(MineRules, RefreshesAreFreeThenCostDollarsThenGold) {
    using Price = std::tuple<int, int, int>;
    RefreshPrices prices{2, {10, 20}, {50, 100}};
    const auto after = [&](int used) {
        const RefreshPrice next = prices.after(used);
        return Price{next.freeLeft, next.dollars, next.gold};
    };
    // Past the end of the gold prices the last one stays. With no gold prices there is none to
    // repeat, and zeros come back.
    const Price day[] = {{2, 0, 0}, {1, 0, 0}, {0, 10, 0}, {0, 20, 0}, {0, 0, 50}, {0, 0, 100}, {0, 0, 100}};
    for (int used = 0; used < 7; ++used) EXPECT_EQ(after(used), day[used]) << used;
    prices.gold.clear();
    EXPECT_EQ(after(4), Price(0, 0, 0));
}
