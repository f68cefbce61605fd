// Skills and buffs in real fights.
#include <set>

#include "Classes/battle/rules/Flight.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kThunderbolt = 102012, kDuke = 102101;      // the last soldier and the first boss
constexpr int kRifleShot = 108011, kRifleBurst = 108012;  // skills, and the buffs that they leave
constexpr float kSkillFrame = 0.02f;                      // no buff comes and goes within one

KovSkillManager& tables() { return *KovSkillManager::sharedInstance(); }

// Includes the last number: upTo(2) is {0, 1, 2}.
std::set<int> upTo(int last) {
    std::set<int> all;
    for (int i = 0; i <= last; ++i) all.insert(i);
    return all;
}

// Drives the fight by hand at three levels: the director steps everything, BattleTickFrame() works
// the buffs, and FrameUpdate() moves the skills alone. Most tests hold the battle in a talk, so
// that nothing but what they cast or put changes the units.
class SkillsInBattleTest : public BattleTest {
protected:
    // The first buff of the tables of this type that acts so often.
    static const KovSkillBaseBuff& buffOf(BuffType type, bool actsOnce = true) {
        for (const TableRow& row : Table("Skill_BaseBuffer")) {
            const KovSkillBaseBuff& buff = *tables().GetBaseSkillBuffFromId(row.i("Id"));
            // A count of 0 in the table means one action as well. The reference returned is to the
            // manager's record, not to the row, whose table ends with the loop.
            if (typeOf(buff) == type && (buff.getnActiveCount() <= 1) == actsOnce) return buff;
        }
        // There is no buff to refer to, and the exception fails the test with its reason.
        throw std::runtime_error("the tables have no such buff");
    }

    // A rival who stands there while the battle waits in a talk: only buffs go on.
    KovBattleUnit& dummy(int kind) {
        startBattle(pveStart(BST_Random, {{{kind, kTough}}}));
        battle().setnBattleProgress(BattleProgressType::story);
        // The wave holds a single unit, so the front one is the dummy.
        return *battle().getvAllRivalUnits().front();
    }

    static void put(const KovSkillBaseBuff& buff, KovBattleUnit& unit) {
        unit.AddSkillBuffer(buff.getnBaseBufferID(), {0, 0, 0, 100, 1, 0});
    }

    // Steps the skills alone, so that what they leave stays on the units.
    static void flySkills(float seconds) {
        // Four seconds are about 200 calls of 0.02 each.
        for (; seconds > 0; seconds -= kSkillFrame) battle().skills().FrameUpdate(kSkillFrame);
    }
    static void cast(const SkillTemplate& skill, const KovBattleUnit& caster) {
        battle().skills().AddSkillActionToRunning(skill, caster.getnDBId(), CastKind::animated);
    }
    static const SkillTemplate& soldierSkill(int id) { return *tables().GetSoldierTempSkillFromId(id); }

    // The ids of the buffs on that side, unit after unit.
    static std::vector<int> buffsOn(bool isOwn) {
        std::vector<int> ids;
        for (const KovBattleUnit* unit : battle().unitsOf(isOwn)) {
            // An id appears once for every buff, so three equal ids mean three buffs and not one
            // that was renewed.
            for (const KovSkillBuff& buff : unit->buffs()) ids.push_back(buff.pBaseBuff->getnBaseBufferID());
        }
        return ids;
    }

    // How many ticks leave it true.
    static int ticksWhile(const std::function<bool()>& holds) {
        // The tick that ends the condition is not counted: if it turns false in the third tick,
        // the result is 2, and 0 means that the very first ended it. The limit of 1000 stops a
        // condition that never ends.
        int ticks = 0;
        do {
            battle().BattleTickFrame(0.1f);
        } while (holds() && ++ticks < 1000);
        return ticks;
    }
};

}  // namespace

TEST_F(SkillsInBattleTest, TheShippedUnitsUseEveryRule) {
    getReady();
    Wave everybody;
    for (const TableRow& row : Table("Solr_Soldier")) {
        // Whoever joins the army later would push one of these nine on land out of the field.
        if (const int id = row.i("Id"); id <= kThunderbolt || id >= kDuke) everybody.push_back({id, kTough, 10});
    }
    // The player's own units must last as long as the rivals do. Health and its maximum are raised
    // together, before the battle starts.
    for (const auto* guids : {&battle().getvSelfLandDatas(), &battle().getvSelfSkyDatas()}) {
        for (const std::string& guid : *guids) {
            KovUnitData& own = *KovProtagonistManager::sharedInstance()->GetUnitDataByInstanceId(guid);
            own.setnHp(kTough), own.setnMaxHp(kTough);
        }
    }
    startBattle(pveStart(BST_Random, {everybody}));
    awaitFight();

    std::set<int> arrived, types;
    // Steps in frames too short for a buff to come and go unseen, and notes what it finds on both
    // sides after each.
    const auto watch = [&](float seconds) {
        for (; seconds > 0; seconds -= kSkillFrame) {
            director().step(kSkillFrame);
            for (const bool isOwn : {true, false}) {
                for (const KovBattleUnit* unit : battle().unitsOf(isOwn)) {
                    for (const KovSkillBuff& buff : unit->buffs()) {
                        // A buff that passes over this kind of armour can lie on the unit without
                        // acting, and does not count as arrived.
                        if (spares(typeOf(*buff.pBaseBuff), unit->kind().getnArmorType())) continue;
                        arrived.insert(buff.pBaseBuff->getnBaseBufferID());
                        types.insert(buff.pBaseBuff->getnBufferType());
                    }
                }
            }
        }
    };
    // The rivals may silence him, or a shot may be interrupted: he tries each of his skills until it has landed.
    for (const int id : tables().getvTempSkillIdList()) {
        const KovScienceTempSkill& skill = *tables().GetScienceTempSkillFromId(id);
        // Up to four tries of three seconds each. The first buff of the skill stands for its
        // having landed.
        for (int tries = 0; tries < 4 && !arrived.count(skill.getpBaseSkill()->getvBufferIdList().front()); ++tries) {
            skill.getnSkillType() == 1 ? commander().castScienceSkill(skill) : commander().castFormSkill(skill);
            watch(3);
        }
    }

    std::set<int> trajectories, rules, easings, firings;
    for (const TableRow& row : Table("Skill_BaseSkill")) {
        const KovBaseSkill& skill = *tables().GetBaseSkillFromId(row.i("Id"));
        const std::vector<int>& buffs = skill.getvBufferIdList();
        // A skill counts if each buff it leaves has been seen, since a buff's arrival is the proof
        // that the skill ran. One that leaves none passes too.
        if (!std::all_of(buffs.begin(), buffs.end(), [&](int id) { return arrived.count(id); })) continue;
        trajectories.insert(skill.getnTrajectoryType());
        rules.insert(skill.getnSpecialRule());
        // Just the sign matters: -300 becomes 0, 0 becomes 1 and 250 becomes 2, which fits
        // upTo(2).
        easings.insert(1 + std::clamp(skill.getnBulletASpeed(), -1, 1));
        // The bool goes into the set as 0 for a single shot and 1 for several.
        firings.insert(skill.getnFreeCount() > 1);
    }
    // Equality works both ways: no number may be missing, and none may turn up beyond the last.
    EXPECT_EQ(types, upTo(31));
    EXPECT_EQ(trajectories, upTo(12));
    EXPECT_EQ(rules, upTo(7));
    EXPECT_EQ(easings, upTo(2));
    EXPECT_EQ(firings, upTo(1));
}

TEST_F(SkillsInBattleTest, AStunLastsItsTicksAndASecondOneStartsItAnew) {
    KovBattleUnit& unit = dummy(kRifleman);
    const KovSkillBaseBuff& stun = buffOf(BuffType::stun);
    // Rounded, because a duration held as a float and multiplied by ten can land just below the
    // whole number.
    const int ticks = static_cast<int>(std::lround(stun.getfBuffDurTime() * 10));
    const auto isStunned = [&] { return unit.values().bIsVertigo; };
    put(stun, unit);
    EXPECT_EQ(ticksWhile(isStunned), ticks);

    put(stun, unit);  // in the tick that has ended the last
    battle().BattleTickFrame(0.1f);
    battle().BattleTickFrame(0.1f);
    // Two ticks of the running stun are over. Renewed, it lasts its full count from here on; had
    // it been ignored, the count would come out too short.
    put(stun, unit);
    EXPECT_EQ(unit.buffs().size(), 1u);
    EXPECT_EQ(ticksWhile(isStunned), ticks);
}

TEST_F(SkillsInBattleTest, ALastingHarmActsSoOftenAndFirstAfterOneInterval) {
    KovBattleUnit& unit = dummy(kRifleman);
    const KovSkillBaseBuff& fire = buffOf(BuffType::bulletOnUnarmoured, false);
    put(fire, unit);
    for (int i = 0; i < fire.getnActiveCount(); ++i) {
        // Read anew in each round, so that the next loss is measured against the health after the
        // last one.
        const int before = unit.values().nHp;
        // ticksWhile() leaves out the tick that does the harm. With an interval of one second, the
        // first round has ten ticks without harm, as the tick that takes the buff in comes on top.
        // Later rounds have nine and the harmful one, hence the 1 added.
        EXPECT_EQ(ticksWhile([&] { return unit.values().nHp == before; }) + (i > 0),
                  std::lround(fire.getfActiveDisTime() * 10));
    }
    // The buff goes with its last action, so the next tick already finds none.
    EXPECT_EQ(ticksWhile([&] { return !unit.buffs().empty(); }), 0);
}

TEST_F(SkillsInBattleTest, WhomABuffPassesOver) {
    KovBattleUnit& giant = dummy(kDuke);
    // All of these go to one unit, and neither the buffs nor their effects may be left after a
    // tick, including the last one, which would have acted several times.
    for (const BuffType type : {BuffType::stun, BuffType::silence, BuffType::stunOnArmoured}) put(buffOf(type), giant);
    put(buffOf(BuffType::bulletOnUnarmoured, false), giant);
    battle().BattleTickFrame(0.1f);
    EXPECT_TRUE(giant.buffs().empty());
    EXPECT_FALSE(giant.values().bIsVertigo || giant.values().bIsSilence);

    put(buffOf(BuffType::invincible), giant);
    // The buff takes hold in a tick of its own, before the shell arrives.
    battle().BattleTickFrame(0.1f);
    put(buffOf(BuffType::shell), giant);
    battle().BattleTickFrame(0.1f);
    EXPECT_EQ(giant.values().nHp, kTough);
}

TEST_F(SkillsInBattleTest, ASpecialTakesThePlaceOfACastAndANormalOneIsDropped) {
    KovBattleUnit& unit = dummy(kRifleman);
    // The burst leaves one buff for each of its shots, under the same number as the skill.
    const std::vector<int> burst(static_cast<size_t>(soldierSkill(kRifleBurst).getpBaseSkill()->getnFreeCount()),
                                 kRifleBurst);
    // The first shot is under way when the burst takes its place, and the second comes while the
    // burst runs and is dropped. Either of them would put a foreign id among the buffs.
    for (const int id : {kRifleShot, kRifleBurst, kRifleShot}) cast(soldierSkill(id), unit);
    flySkills(4);
    EXPECT_EQ(buffsOn(true), burst);
}

TEST_F(SkillsInBattleTest, ASilenceInterruptsACastButNoScienceSkill) {
    KovBattleUnit& unit = dummy(kRifleman);
    cast(soldierSkill(kRifleShot), unit);
    // Long enough for the cast to begin, too short for its shot to land.
    flySkills(2 * kSkillFrame);
    put(buffOf(BuffType::silence), unit);
    // The silence acts from this tick on. The remaining four seconds would have been ample for the
    // shot.
    battle().BattleTickFrame(0.1f);
    flySkills(4);
    EXPECT_TRUE(buffsOn(true).empty());

    battle().skills().AddSkillActionToRunning(soldierSkill(kRifleBurst), unit.getnDBId(), CastKind::instant);
    flySkills(4);
    // The same skill fires several times when it is cast with its animation. Cast instantly, it
    // leaves a single buff.
    EXPECT_EQ(buffsOn(true), std::vector<int>{kRifleBurst}) << "and it fires once";
}

TEST_F(SkillsInBattleTest, OnlyTheSecondRuleDrawsItsTargetsAnew) {
    getReady();
    // Counts up instead of drawing, so that draws made one after another fall on different rivals.
    battle().setRandomSource([next = 0u]() mutable { return next++; });
    const Rival wall{kRifleman, kTough};
    startBattle(pveStart(BST_Random, {{wall, wall, wall}}));
    for (const auto& [rule, struck] : {std::pair(2, 3), std::pair(6, 1)}) {
        // Changed on copies, since the tables are shared with the other tests. The template points
        // to the local base, which therefore has to live until the skill has flown, as it does
        // within this pass.
        KovBaseSkill base = *soldierSkill(kRifleBurst).getpBaseSkill();
        base.setnSpecialRule(rule), base.setnFreeCount(3), base.setnTargerCount(1);
        SkillTemplate skill = soldierSkill(kRifleBurst);
        skill.setpBaseSkill(&base);
        battle().setnBattleProgress(BattleProgressType::story);
        // Works off the buffs that the pass before has left, which would otherwise be counted
        // again below.
        battle().BattleTickFrame(0.1f);
        cast(skill, commander());
        flySkills(4);
        const auto& rivals = battle().getvAllRivalUnits();
        // Three shots at one target each leave three buffs under either rule. What differs is
        // whether three rivals share them or one has them all.
        EXPECT_EQ(buffsOn(false).size(), 3u);
        EXPECT_EQ(std::count_if(rivals.begin(), rivals.end(), [](auto& unit) { return !unit->buffs().empty(); }),
                  struck);
    }
}

TEST_F(SkillsInBattleTest, AShieldThatIsUsedUpEndsAndAKillPaysOnlyACommander) {
    startBattle(pveStart(BST_Random, {{{kRifleman, kTough}, {}, {}}}));
    battle().setnBattleProgress(BattleProgressType::story);
    const auto hit = [](KovBattleUnit& unit, const KovBattleUnit& attacker) {
        unit.AddSkillBuffer(kRifleShot, {0, 0, 0, 10'000, 1, attacker.getnDBId()});
        battle().BattleTickFrame(0.1f);
    };
    // A sorted copy leaves the roster's order alone and keeps the units at hand by index after
    // they fall. The tough one comes first.
    BattleRoster::Units rivals = battle().getvAllRivalUnits();
    std::sort(rivals.begin(), rivals.end(), [](auto& a, auto& b) { return a->values().nHp > b->values().nHp; });
    const KovSkillBaseBuff& shield = buffOf(BuffType::shield);
    put(shield, *rivals[0]);
    const int before = commander().record().getnBattleHurt();
    hit(*rivals[0], commander());
    // The commander is credited with the whole hit, while the rival loses what the shield lets
    // through: if 1000 were dealt to a shield of 300, the health would drop by 700.
    EXPECT_EQ(kTough - rivals[0]->values().nHp,
              commander().record().getnBattleHurt() - before - whole(shield.getfBuffArg2()));
    // The empty shield is taken off in the tick after the one that used it up.
    battle().BattleTickFrame(0.1f);
    EXPECT_TRUE(rivals[0]->buffs().empty());

    const auto& own = battle().getvAllSelfUnits();
    hit(*rivals[1], **std::find_if(own.begin(), own.end(), [](auto& unit) { return !unit->isCommander(); }));
    EXPECT_TRUE(rivals[1]->getbIsDead());
    // Still 0 after a kill by a soldier and after a hit by the commander that killed nobody, so
    // the energy gained next comes from his kill alone.
    EXPECT_EQ(commander().getnCurEnergy(), 0);
    hit(*rivals[2], commander());
    EXPECT_EQ(commander().getnCurEnergy(), battle().getnCKResumeEnergy());
}

TEST_F(SkillsInBattleTest, ARivalsSkillWaitsForItsEnergyAndTheCheaperOneBehindIt) {
    getReady();
    const KovScienceTempSkill &dear = *tables().GetScienceTempSkillFromId(960206001),
                              &cheap = *tables().GetScienceTempSkillFromId(960203001);
    // The test means something only while the first skill costs more than the second.
    ASSERT_GT(dear.getnConEnergy(), cheap.getnConEnergy());
    startBattle(pvpStart(BST_Tower, {kBoy, kTough}, {}, {dear.getnTempSkillId(), cheap.getnTempSkillId()}));
    awaitFight();
    // The rival has no soldiers, so the front unit is the commander and the cast holds.
    auto& rival = static_cast<KovCommanderUnit&>(*battle().getvAllRivalUnits().front());
    const auto castsWith = [&](int energy) {
        // Gains the difference, which may be negative, so that he has exactly the energy asked
        // for.
        rival.gainEnergy(energy - rival.getnCurEnergy());
        run(0.25f);
        // A running cool-down tells that the skill was cast. The order is that in which the skills
        // were given: first the dear one, then the cheap.
        return std::pair(rival.coolDowns()[0].seconds > 0, rival.coolDowns()[1].seconds > 0);
    };
    // The energy would do for the cheap skill, but the dear one stands before it and is waited
    // for.
    EXPECT_EQ(castsWith(cheap.getnConEnergy()), std::pair(false, false));
    EXPECT_EQ(castsWith(rival.getnMaxEnergy()), std::pair(true, false));
    until([&] { return rival.coolDowns()[1].seconds > 0; }, 5);
}

TEST_F(SkillsInBattleTest, AStunEndsAlsoInAnArmourThatItWouldHaveSpared) {
    dummy(kRifleman);
    // The order matters: he is put into armour by the first buff, and the second is one that
    // spares the armoured.
    put(buffOf(BuffType::changeArmor), commander());
    put(buffOf(BuffType::stunOnUnarmoured), commander());
    // Runs until both buffs are gone. The armour stays after that, so the stun ends on a unit that
    // it would no longer touch, and its mark has to be lifted all the same.
    ticksWhile([] { return !commander().buffs().empty(); });
    EXPECT_EQ(commander().kind().getnArmorType(), kArmoured);
    EXPECT_FALSE(commander().values().bIsVertigo);
}

TEST_F(SkillsInBattleTest, AChangeOfArmourThatIsCastBetweenTheLayersFindsHim) {
    dummy(kRifleman);
    put(buffOf(BuffType::changeLayer), commander());
    // His kind changes first and his place on the grid later. The time between the two is what
    // this test is after.
    until([] { return commander().kind().getnSpace() == UnitTemplate::kSky; });
    run(0.7f);
    // Makes sure that he is still on his way. Had he arrived, the rest would pass without testing
    // anything.
    ASSERT_EQ(commander().getnGridsAreaIndex(), Area::ownLand);
    commander().castFormSkill(*tables().GetScienceTempSkillFromId(kArmorSkill));
    run(2);
    // The new armour must not cost him the move: he arrives in the sky and is armoured.
    EXPECT_EQ(commander().getnGridsAreaIndex(), Area::ownSky);
    EXPECT_EQ(commander().kind().getnArmorType(), kArmoured);
}

TEST_F(SkillsInBattleTest, ACommanderWhoFallsBetweenTheLayersKeepsNoCell) {
    dummy(kRifleman);
    // Keeps the unit alive after the battle has let go of it, so that it can still be asked below.
    const Ref<KovCommanderUnit> him(&commander());
    put(buffOf(BuffType::changeLayer), *him);
    until([&] { return him->kind().getnSpace() == UnitTemplate::kSky; });
    him->AddSkillBuffer(kRifleShot, {0, kTough, 0, kTough, 1, 0});
    run(2);
    EXPECT_TRUE(him->getbIsDead());
    EXPECT_FALSE(him->isOnStage());
    // Both the layer he left and the one he was bound for are searched, as a cell that still
    // pointed to him would stay taken by a dead unit.
    for (const int area : {Area::ownLand, Area::ownSky}) {
        for (int cell = 0; cell < kCellsInArea; ++cell)
            EXPECT_NE(grid().GetGridFromIndex(area, cell)->getpBattleUnit(), him.get());
    }
}
