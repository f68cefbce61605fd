// One player's way from the first start to the guilds, with nothing given by the test: what the tables are tuned by.
#include <cstdio>

#include "engine/base/Clock.h"
#include "server/machinery/Tables.h"
#include "tests/main/FreePlayerTest.h"

using server::setting;

namespace {

class FirstWeekTest : public FreePlayerTest {
protected:
    void SetUp() override {
        FreePlayerTest::SetUp();
        server->bringsMonsters = true;
    }

    void write() {
        const std::tm now = engine::wallClock().local();
        std::printf("%5d %5d:%02d %5d %5d %5d %5d %9d %8d %6d %6d\n", days, now.tm_hour, now.tm_min, level(), tally.won,
                    tally.lost, tally.swept, tally.upgrades, dollars(), gold(), power());
    }

    int days = 0;
};

TEST_F(FirstWeekTest, BringsAFreePlayerToTheGuilds) {
    constexpr int kLunch = 12, kDinner = 19;
    constexpr int kLongest = 9;  // days
    std::printf("  day   until level   won  lost swept  upgrades  dollars   gold  power\n");
    learn();
    while (level() < setting("UnionOpenLevel") && !HasFailure()) {
        ASSERT_LT(++days, kLongest);
        const Tally before = tally;
        for (const int hour : {kLunch, kDinner}) {
            rest(hour);
            visit();
            write();
        }
        EXPECT_GT(tally.won + tally.swept, before.won + before.swept) << "a day without a victory";
        EXPECT_GT(tally.upgrades, before.upgrades) << "a day on which he could afford nothing";
        EXPECT_LT(dollars(), tally.earned / 2) << "he has more than he knows to spend";
    }
}

}  // namespace
