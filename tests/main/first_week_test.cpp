// One player's first week, with nothing given by the test: what the tables are tuned by.
#include <cstdio>
#include <set>

#include "engine/base/Clock.h"
#include "server/machinery/Tables.h"
#include "tests/main/FreePlayerTest.h"

using server::setting;

namespace {

// Plays seven days of two visits each and compares every day with the one before it: something new
// to see, a victory, an upgrade, and not too much money left over. The learning, resting, visiting
// and counting come from the base class, whose tally runs on through the week. Each visit prints a
// row, so the tables can be tuned by the course of the numbers.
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

    // What he can look at: fields, dungeons, features, soldiers and skills.
    size_t sights() {
        // A set, so a second soldier of a kind already owned is nothing new.
        std::set<int> kinds;
        for (const server::Soldier& soldier : player().soldiers) kinds.insert(soldier.id);
        size_t open = 0;
        // Adds 1 for each row whose level the player has reached, and 0 for the others.
        for (const TableRow& hint : server::table("CMD_LevelOpenHint")) open += hint.i("Level") <= level();
        for (const TableRow& dungeon : server::table("Duplicate_Resources")) open += dungeon.i("LimitLevel") <= level();
        return player().passed.size() + open + kinds.size() + player().skills.size();
    }

    int days = 0;
};

TEST_F(FirstWeekTest, BringsAFreePlayerSomethingNewEachDay) {
    constexpr int kLunch = 12, kDinner = 19;
    constexpr int kToGuilds = 6, kWeek = 7;  // days
    constexpr int kSuburbs = 1410201;        // chapter 3's first field
    std::printf("  day   until level   won  lost swept  upgrades  dollars   gold  power\n");
    learn();
    int firstPower = 0;
    // The expectations don't end the test by themselves, so a failed day stops the week here.
    while (days < kWeek && !HasFailure()) {
        ++days;
        // A copy, since the visits go on counting in the same tally.
        const Tally before = tally;
        const size_t known = sights();
        for (const int hour : {kLunch, kDinner}) {
            rest(hour);
            visit();
            write();
        }
        if (days == 1) firstPower = power();
        EXPECT_GT(sights(), known) << "a day without anything new";
        EXPECT_GT(tally.won + tally.swept, before.won + before.swept) << "a day without a victory";
        EXPECT_GT(tally.upgrades, before.upgrades) << "a day on which he could afford nothing";
        // With 50000 earned today he must hold less than 100000 in the evening.
        EXPECT_LT(dollars(), 2 * (tally.earned - before.earned)) << "he has more than he knows to spend";
        if (days == kToGuilds) {
            EXPECT_GE(level(), setting("UnionOpenLevel"));
        }
    }
    EXPECT_TRUE(player().passed.count(kSuburbs)) << "who heeds what the field asks for needn't wait there";
    // Whole numbers: from 1001 on the first day he must get beyond 1501.
    EXPECT_GT(power(), firstPower * 3 / 2);
    EXPECT_GT(tally.lost, 0) << "nobody was too strong for him";
}

}  // namespace
