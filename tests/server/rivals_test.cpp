/*
 * Checks the commanders that the server makes up as opponents: lawful formations, names that
 * players can't take, and a strength that falls as the number rises. The helpers ask madeCommander
 * of the running server for each one, so a restart between two calls shows whether the same number
 * gives the same commander again.
 */
#include "server/pvp/Rivals.h"

#include <set>

#include "server/battle/Formation.h"
#include "server/machinery/Json.h"
#include "server/machinery/Limits.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"
#include "tests/server/ServerBattleTest.h"

using namespace server;

class RivalsTest : public ServerBattleTest {
protected:
    const Player& made(int number) { return madeCommander(server->players, number); }
    int fightOfMade(int number) { return fightOf(made(number), made(number).formation); }
};

TEST_F(RivalsTest, AllAreLawfulAndNobodyCanTakeTheirNames) {
    std::set<std::string> names;
    std::set<int> forms;
    for (int number = 1; number <= kMadeCommanders; ++number) {
        const Player& rival = made(number);
        ASSERT_TRUE(isAllowed(rival, rival.formation)) << number;
        ASSERT_FALSE(rival.formation.soldiers.empty() || rival.formation.skills.empty()) << number;
        ASSERT_GT(rival.name.size(), kNameLength);
        ASSERT_EQ(findRival(server->players, rival.guid), &rival);
        names.insert(rival.name);
        forms.insert(formId(rival, rival.formation.form));
    }
    EXPECT_EQ(names.size(), size_t{kMadeCommanders});
    EXPECT_EQ(forms.size(), 8u) << "both genders in all four forms";
    // Only the exact spelling of a number in range counts: no leading zero, no letter behind it,
    // neither 0 nor 1001.
    for (const char* guid : {"", "made-", "made-0", "made-01", "made-1001", "made-7x"})
        EXPECT_EQ(findRival(server->players, guid), nullptr) << guid;
}

TEST_F(RivalsTest, TheyRunFromTheHighestLevelToBelowANewcomer) {
    EXPECT_EQ(made(1).level, 40);
    // Compares the ends of each block of 200, such as 1 with 200 and 201 with 400, so neighbours
    // may be out of order.
    for (int number = 1; number + 200 <= kMadeCommanders; number += 200)
        EXPECT_GT(fightOfMade(number), fightOfMade(number + 199)) << number;

    player().level = setting("ArenaOpenLevel");  // and has trained nothing
    EXPECT_LT(fightOfMade(kMadeCommanders), fightOf(player(), player().formation));
    EXPECT_NEAR(fightOfMade(numberAsStrongAs(server->players, fightOfMade(300))), fightOfMade(300),
                fightOfMade(300) / 4);
}

TEST_F(RivalsTest, TheFileHoldsOnlyTheirSeed) {
    // This is a copy, because startServer replaces the server that a reference would point into.
    Player before = made(17);
    startServer();
    // Nobody has been made since the restart, so the name would show up here only if the save had
    // stored it.
    EXPECT_EQ(JsonWriter::write(server->players).find(before.name), std::string::npos);
    made(3);  // whoever was made before him
    Player after = made(17);
    EXPECT_EQ(JsonWriter::write(after), JsonWriter::write(before));
}
