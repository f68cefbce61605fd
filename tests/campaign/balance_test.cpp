// What the shipped tables promise, in real fights over a few seeds.
#include <random>

#include "Classes/battle/WayBack.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "server/campaign/Chapters.h"
#include "server/player/Levels.h"
#include "server/player/Training.h"
#include "tests/battle/BattleTest.h"

using namespace RuvEntity;

namespace {

constexpr int kFirstField = 1410001, kInChapterThree = 1410204;
constexpr uint32_t kSeeds[] = {1, 2, 3};

class BalanceTest : public BattleTest {
protected:
    // As the first battle leaves her: three recruits, and the two of the cards.
    void beNew() {
        prepare(1, {kRifleman, kRocketeer, kDrone, kMedic, kGunner});
        player().stamina.points = 1000;
    }

    // Fights the battle that has begun, and goes back to the city. Answers whether it was won.
    bool fight() {
        awaitResult();
        leaveBattle(BattleType::chapter, true);
        awaitScene(KovLayerIndex::mainScene);
        return reports().back().result() == Report::AttackerWin;
    }
};

TEST_F(BalanceTest, ANewArmyWinsTheFirstThreeFieldsWithoutATap) {
    for (const uint32_t seed : kSeeds) {
        beNew();
        auto& formation = player().formation.soldiers;
        if (seed == kSeeds[0]) formation.erase(formation.begin(), formation.end() - 2);  // those of the cards will do
        enterCity();
        for (int field = kFirstField; field < kFirstField + 3; ++field) {
            battle().setRandomSource(std::mt19937(seed));
            challenge(field);
            EXPECT_TRUE(fight()) << field << " with seed " << seed;
        }
    }
}

// She gains experience and nothing else on the way. Her commander casts by himself as soon as he may.
TEST_F(BalanceTest, ANewArmyWinsAllOfTheFirstChapterInARowWithItsSkills) {
    for (const uint32_t seed : kSeeds) {
        beNew();
        server::learnSkills(player());
        player().formation.skills = server::battleSkills(player());
        enterCity();
        battle().setbIsAutoBattle(true);
        for (const KovBattleField* field : campaign().chaptersOf(KovChapterType::normal).at(0)->fields) {
            battle().setRandomSource(std::mt19937(seed));
            challenge(field->getnId());
            ASSERT_TRUE(fight()) << field->getsName() << " with seed " << seed;
            run(2);
            closeLevelNews();
        }
    }
}

TEST_F(BalanceTest, AnArmyThatHasOnlyGatheredExperienceLosesInChapterThree) {
    beNew();
    enterCity();
    const KovBattleField& goal = *KovDungeonsManager::sharedInstance()->getBattleFieldById(kInChapterThree);
    server::advanceTo(player(), kInChapterThree);
    server::OpenBattle before{"", BST_Chapter, goal.getnRequiredBFId(), {}, player().formation.soldiers, {}};
    while (player().level < goal.getnRequiredLevel())
        server::settleChapter(session(), player(), before, {true, 3, {}, {}});
    player().stamina.points = 100;
    player().formation.skills = {960201001, 960202001, 960203001, 960204001};  // that her levels have brought
    enterCity();

    battle().setbIsAutoBattle(true);
    for (const uint32_t seed : kSeeds) {
        battle().setRandomSource(std::mt19937(seed));
        challenge(kInChapterThree);
        EXPECT_FALSE(fight()) << "seed " << seed;
    }
}

TEST_F(BalanceTest, AnEvenWaveLastsFifteenToFortySeconds) {
    for (const uint32_t seed : kSeeds) {
        const int level = static_cast<int>(10 * seed - 9);
        prepare(level, {kRifleman, kRocketeer, kDrone, kTank});
        for (server::Soldier& soldier : player().soldiers) soldier.level = level;
        enterCity();
        battle().setRandomSource(std::mt19937(seed));
        const std::vector<int> mirror{kRifleman, kRocketeer, kDrone, kTank, kGunner};  // the last for her commander
        server::openPveBattle(session(), player(), BST_DupRes, {0, {mirror}, level, 1, 0, {}});
        awaitScene(KovLayerIndex::battleScene);
        awaitFight();
        run(15);
        EXPECT_TRUE(battle().isFighting()) << "level " << level;
        until([] { return !battle().isFighting(); }, 25);
    }
}

}  // namespace
