// Fields whose descriptions say whom to bring: he wins there what others lose, who are trained as well.
#include <algorithm>
#include <random>

#include "server/battle/Battles.h"
#include "server/campaign/Fields.h"
#include "server/player/Training.h"
#include "tests/battle/BattleTest.h"

using namespace RuvEntity;

namespace {

// Lets two armies of equal training fight the same field by themselves, so that the choice of
// soldiers, and of the commander's form where it differs, decides.
class TacticsTest : public BattleTest {
protected:
    static constexpr int kSniper = 102008, kHowitzer = 102009;

    struct Army {
        std::vector<int> soldiers;
        CommanderFormType commander = LIFE_GROUND;
    };

    // As far as a free player has come when the field opens.
    void train(const Army& army, int level) {
        constexpr int kStar = 2, kSkills = 4;
        // A field for level 19 gets quality 4, one for level 20 quality 5. Soldiers who come with
        // a higher quality keep it through the max below.
        const int quality = level < 20 ? 4 : 5;
        // Must come first: it sets up the soldiers that the loop then raises.
        prepare(level, army.soldiers);
        for (server::Soldier& soldier : player().soldiers) {
            soldier.level = level;
            soldier.quality = std::max(soldier.quality, quality);
            soldier.star = kStar;
            soldier.worn = {1, 2, 3, 4};
        }
        server::equipUpTo(player(), level);
        server::teachUpTo(player(), level);
        // Read only after teachUpTo, since the skills for battle come from what the player has
        // learned. The list is then cut to four.
        player().formation.skills = server::battleSkills(player());
        player().formation.skills.resize(kSkills);
        player().formation.form = army.commander;
    }

    // Trains and enters the city anew each time, so no battle inherits losses or gains from the
    // one before. The seed is set before the battle opens and makes its chances repeatable.
    bool wins(const Army& army, int field, uint32_t seed) {
        train(army, server::fieldOf(field).i("LevelLimit"));
        enterCity();
        battle().setbIsAutoBattle(true);
        battle().setRandomSource(std::mt19937(seed));
        server::openPveBattle(session(), player(), BST_Chapter, server::encounterOn(field));
        awaitResult();
        return reports().back().result() == Report::AttackerWin;
    }

    // Two of three: chance may decide one.
    bool winsMost(const Army& army, int field) {
        // The third battle is fought only at one win each. Two wins give true and two losses false
        // at once.
        const int won = wins(army, field, 1) + wins(army, field, 2);
        return won == 1 ? wins(army, field, 3) : won == 2;
    }
};

TEST_F(TacticsTest, WhomTheDescriptionAsksForWinsWhatOthersLose) {
    const Army first{{kRifleman, kRocketeer, kDrone, kMedic, kGunner}},  // who come to every player, and stay
        armour{{kRocketeer, kMedic, kTank, kHowitzer, kDrone}}, onFoot{{kRifleman, kGunner, kSniper, kMedic, kDrone}},
        inTheSky{{kRocketeer, kMedic, kTank, kDrone, kHelicopter, kGunship}, MACHINE_SKY};
    const Army strongest{{kTank, kHowitzer, kSniper, kRocketeer, kDrone}},
        strongestOfAll{{kTank, kHowitzer, kSniper, kGunner, kHelicopter, kGunship}};
    // The rows refer to the armies declared above and do not copy them, so those must outlive the
    // table.
    const struct {
        const char* name;
        int field;
        const Army &loser, &winner;
    } cases[] = {
        {"Suburbs", 1410201, first, armour},
        {"Night shift", 1410203, first, armour},
        {"Control room", 1410205, strongest, onFoot},
        {"Landslide", 1420101, first, armour},
        {"Eye of the storm", 1420102, first, armour},
        {"Sky Baron", 1420103, first, armour},
        {"No-fly zone", 1441003, strongestOfAll, inTheSky},
    };
    // Both directions matter: a field that everyone wins, or nobody, would make its description
    // untrue. Seven fields with two armies and two or three battles each come to between 28 and 42
    // battles.
    for (const auto& [name, field, loser, winner] : cases) {
        EXPECT_FALSE(winsMost(loser, field)) << name;
        EXPECT_TRUE(winsMost(winner, field)) << name;
    }
}

}  // namespace
