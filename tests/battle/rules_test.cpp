// The rules of a fight on plain numbers, and the clock that they run by.
#include <gtest/gtest.h>

#include <deque>

#include "Classes/battle/rules/AttackAxis.h"
#include "Classes/battle/rules/BattleClock.h"
#include "Classes/battle/rules/Buffs.h"
#include "Classes/battle/rules/Cells.h"
#include "Classes/battle/rules/Damage.h"
#include "Classes/battle/rules/Flight.h"
#include "Classes/battle/rules/Outcome.h"
#include "Classes/battle/rules/Targets.h"
#include "engine/nodes/Node.h"

using namespace engine;

namespace {

// Percent rolls, from 1; after them only hundreds, which neither dodge nor are critical.
BattleRandom rolling(std::deque<uint32_t> rolls) {
    // The lambda is mutable and owns its copy of the rolls, so each generator uses up its own
    // list. The rules count from 0, hence a listed 20 is handed out as 19.
    return [rolls]() mutable -> uint32_t {
        if (rolls.empty()) return 99;
        // Copied before pop_front() destroys the element.
        const uint32_t roll = rolls.front();
        return rolls.pop_front(), roll - 1;
    };
}

template <class Record>
Record recordOf(const std::string& cells) {
    // Makes a table of one row out of JSON pairs, so a test names just the cells that matter to
    // it. The caller writes them without a comma at either end.
    const Table table("made up", R"({"data":[{"TrajectoryArg":"0|0",)" + cells + "}]}");
    return Record(*table.begin());
}

KovSkillBaseBuff buffOf(BuffType type, float share, int flat) {
    // The tables hold numbers as text, so a share of 0.2 goes in as "0.200000".
    return recordOf<KovSkillBaseBuff>(R"("BufferType":")" + std::to_string(static_cast<int>(type)) +
                                      R"(","BuffArg1":")" + std::to_string(share) + R"(","BuffArg2":")" +
                                      std::to_string(flat) + '"');
}

// Keeps the order, which is part of what the tests on targets check.
std::vector<int> idsOf(const Targets& targets) {
    std::vector<int> ids;
    for (const Target& target : targets) ids.push_back(target.id);
    return ids;
}

}  // namespace

TEST(BattleRules, AHitGoesThroughDodgeArmourCritAndProtection) {
    using Change = void (*)(KovAttackAttr&, UnitValues&);
    const Change none = [](auto&, auto&) {};
    // The base case is 600: the shell does it in full and the bullet half of it. Protection takes
    // its share first and its flat part after that: 600 * 0.9 - 50 = 490, where the other order
    // would give 495. However strong it is, 1 point remains, and the largest hit stops at
    // 1'000'000'000.
    const struct {
        const char* what;
        Weapon weapon;
        Change change;
        // The first roll is for the dodge, the second for the crit. With {100, 2} the unit fails
        // to dodge and the hit is critical, doubling 600 to 1200. In the rows with one roll the
        // crit roll is the 100 that follows an empty list.
        std::deque<uint32_t> rolls;
        int damage;
        NumberKind kind = NumberKind::fullHurt;
    } cases[] = {
        {"a shell on armour", Weapon::shell, none, {}, 600},
        {"a bullet on armour", Weapon::bullet, none, {}, 300, NumberKind::halfHurt},
        {"protected", Weapon::shell, [](auto&, auto& t) { t.fSHSArg1 = 0.1f, t.nSHSArg2 = 50; }, {}, 490},
        {"protected from the other", Weapon::shell, [](auto&, auto& t) { t.fBHSArg1 = 1; }, {}, 600},
        {"never nothing", Weapon::shell, [](auto&, auto& t) { t.nSHSArg2 = 9999; }, {}, 1},
        {"just dodged", Weapon::shell, [](auto&, auto& t) { t.nDodge = 100; }, {20}, 0, NumberKind::miss},
        {"just not", Weapon::shell, [](auto&, auto& t) { t.nDodge = 100; }, {21}, 600},
        {"aim beats dodge", Weapon::shell, [](auto& a, auto& t) { t.nDodge = 100, a.nHits = 200; }, {1}, 600},
        {"anybody's 2 percent", Weapon::shell, none, {100, 2}, 1200},
        {"crit weighs less later", Weapon::shell, [](auto& a, auto&) { a.nCrit = 40, a.nLevel = 16; }, {100, 13}, 600},
        {"level 0 counts as 1", Weapon::shell, [](auto& a, auto&) { a.nCrit = 40, a.nLevel = 0; }, {100, 43}, 600},
        {"a server's extremes",
         Weapon::shell,
         [](auto& a, auto& t) { a.nAttack = INT32_MAX, t.nArmor = -100; },
         {100, 1},
         1'000'000'000},
    };
    for (const auto& one : cases) {
        // Made anew for each row, because the change writes into both.
        Strike strike{1, 0, {0, 0, 20, 1000, 1, 0}};
        UnitValues target;
        target.nArmor = 100;
        // Comes after the armour is set, so that a row can replace it, as the last one does.
        one.change(strike.attacker, target);
        const Hit hit = weaponHit(one.weapon, strike, target, kArmoured, rolling(one.rolls));
        EXPECT_EQ(hit.damage, one.damage) << one.what;
        EXPECT_EQ(hit.kind, one.kind) << one.what;
    }
}

TEST(BattleRules, AnEnergyHitUsesTheStruckUnitsAttackAndHidesItsCrit) {
    UnitValues target;
    target.nAttack = 200;
    // Half of the struck unit's 200 plus 10 is 110, and the roll of 1 doubles it to 220. The
    // attacker's own 9999 plays no part, and the hit is not marked critical although it was
    // doubled.
    const Hit hit = energyHit({0.5f, 10, {0, 0, 0, 9999, 1, 0}}, target, rolling({100, 1}));
    EXPECT_EQ(hit.damage, 220);
    EXPECT_FALSE(hit.isCritical);
}

TEST(BattleRules, AShieldGoesBeforeHealthAndNoHitHeals) {
    UnitValues unit;
    // healthLostTo() uses the shield up as it goes, so the order of the calls counts: 60 leave 40
    // of the shield, and of the next 70 it takes those 40 and lets 30 through.
    unit.nAbsorbHurtValue = 100;
    EXPECT_EQ(healthLostTo(60, unit), 0);
    EXPECT_EQ(healthLostTo(70, unit), 30);
    EXPECT_EQ(unit.nAbsorbHurtValue, 0);

    // 100 * 1.5 + 10 = 160.
    applyLastingBuff(buffOf(BuffType::hurtUp, 0.5f, 10), true, {}, unit);
    EXPECT_EQ(healthLostTo(100, unit), 160);
    // The 500 points taken off exceed what the raised hit still does. The loss stops at 0 instead
    // of turning into a gain.
    applyLastingBuff(buffOf(BuffType::hurtDown, 0.3f, 500), true, {}, unit);
    EXPECT_EQ(healthLostTo(100, unit), 0);
    // With both ended, a hit of 100 costs 100 again, so nothing of either is left behind.
    applyLastingBuff(buffOf(BuffType::hurtUp, 0.5f, 10), false, {}, unit);
    applyLastingBuff(buffOf(BuffType::hurtDown, 0.3f, 500), false, {}, unit);
    EXPECT_EQ(healthLostTo(100, unit), 100);
}

TEST(BattleRules, ABuffIsAShareOfTheRecordAndItsEndTakesJustThatBack) {
    const struct {
        int type;
        // A pointer to a member lets one loop body check each of the values.
        int UnitValues::*value;
        int sign;
    } cases[] = {{6, &UnitValues::nEnergyGrowSpeed, 1}, {7, &UnitValues::nEnergyGrowSpeed, -1},
                 {8, &UnitValues::nAttack, 1},          {9, &UnitValues::nAttack, -1},
                 {13, &UnitValues::nDodge, 1},          {14, &UnitValues::nDodge, -1},
                 {15, &UnitValues::nCrit, 1},           {16, &UnitValues::nMaxHp, 1},
                 {24, &UnitValues::nArmor, 1},          {25, &UnitValues::nArmor, -1},
                 {26, &UnitValues::nHits, 1},           {27, &UnitValues::nHits, -1}};
    for (const auto& [type, value, sign] : cases) {
        const KovSkillBaseBuff buff = buffOf(static_cast<BuffType>(type), 0.2f, 10);
        UnitValues record, unit;
        // Record and unit differ on purpose: 0.2 of the record's 500 plus 10 is 110, while a share
        // of the unit's 777 would give another sum. As the record does not change during the
        // fight, the end can take back exactly what the start gave.
        record.*value = 500;
        unit.*value = 777;
        applyLastingBuff(buff, true, record, unit);
        applyLastingBuff(buff, true, record, unit);
        // Two starts and one end leave a single change of 110.
        applyLastingBuff(buff, false, record, unit);
        EXPECT_EQ(unit.*value, 777 + sign * 110) << type;
    }

    UnitValues unit;
    applyLastingBuff(buffOf(BuffType::bulletProof, 0.2f, 5), true, {}, unit);
    // Protection does not add up as the values above do: the later buff replaces the earlier.
    applyLastingBuff(buffOf(BuffType::bulletProof, 0.4f, 7), true, {}, unit);
    EXPECT_EQ(unit.nBHSArg2, 7);
    // The end clears the protection even when it is called with the buff that had been replaced.
    applyLastingBuff(buffOf(BuffType::bulletProof, 0.2f, 5), false, {}, unit);
    EXPECT_EQ(unit.fBHSArg1, 0);
}

TEST(BattleRules, AUnitClimbsItsAxisAndABlowTakesNoAttackBack) {
    KovAttackAxis axis;
    // At 4 a tick the unit passes 10 in tick 3. The blow in tick 5 throws it back no further than
    // that point, so it goes on by 14, 18 and 22 and attacks in tick 7. Then it starts from 0 and
    // passes 10 once more in tick 10.
    axis.setvAxisPoints({{10, {}}, {20, {}}});
    AxisProgress progress;
    std::vector<int> attacks;
    for (int tick = 1; tick <= 10; ++tick) {
        if (tick == 5) knockBack(progress, 100);
        if (!climbAxis(progress, axis, 4)) continue;
        attacks.push_back(tick);
        passAxisPoint(progress, axis, true);
    }
    EXPECT_EQ(attacks, (std::vector{3, 7, 10}));
    EXPECT_EQ(startEnergy(0, 1), 110);
    EXPECT_EQ(startEnergy(4, 5), 225);
}

TEST(BattleRules, Targets) {
    // The first number is the id, the third the cell, the sixth the share of health. The fourth
    // has 3 in a layer of his own, and the fifth makes 2 and 3 the armoured ones.
    const Targets side{{1, 2, 7, 1, 0, 0.5f, false},
                       {2, 2, 0, 1, 1, 0.9f, false},
                       {3, 3, 2, 0, 1, 0.5f, false},
                       {4, 2, 4, 1, 0, 0, true}};
    const Targets land{side[0], side[1]};
    EXPECT_EQ(idsOf(frontTarget(side, false)), std::vector{2});
    EXPECT_EQ(idsOf(frontTarget(side, true)), std::vector{3});
    // Nobody of the preferred layer is there, so the choice falls back to the other.
    EXPECT_EQ(idsOf(frontTarget(land, true)), std::vector{2});
    EXPECT_TRUE(frontTarget({}, true).empty());
    // 1 and 3 are equally weak and the earlier wins. 4 has still less health, but its flag keeps
    // it out.
    EXPECT_EQ(idsOf(weakestTarget(side, kAny)), std::vector{1});
    EXPECT_EQ(idsOf(weakestTarget(side, kArmoured)), std::vector{3});
    // Cells 7, 0 and 4 are in question, and the two highest are taken, 7 before 4.
    EXPECT_EQ(idsOf(targetsByCell(side, 1, kAny, 2, false)), (std::vector{1, 4}));
    EXPECT_EQ(idsOf(targetsByCell(side, 1, kAny, 3, true)), (std::vector{1, 2, 4})) << "all of them stay unsorted";
    // A roll of 2 is index 1 of those not drawn yet: 2 out of 1, 2, 3, 4, then 3 out of 1, 3, 4,
    // then 4 out of 1, 4. So nobody is drawn twice.
    EXPECT_EQ(idsOf(randomTargets(side, kAny, kAny, 3, rolling({2, 2, 2}))), (std::vector{2, 3, 4}));
    EXPECT_FALSE(hasTargetIn(side, 0, kUnarmoured));
    EXPECT_TRUE(hasTargetIn(side, 0, kArmoured));
}

TEST(BattleRules, Cells) {
    EXPECT_EQ(pointOfCell(0, Area::ownLand, 0), (Point{355, 185}));
    EXPECT_EQ(pointOfCell(0, Area::ownSky, 8), (Point{173, 525}));
    EXPECT_EQ(pointOfCell(2, Area::rivalLand, 7), (Point{1022 + 1411, 235}));
    EXPECT_FLOAT_EQ(scaleOfCell(Area::ownSky, 8), 0.765f);
    EXPECT_EQ(cellsFor(3, true), (std::vector{0, 2, 6}));
    // The even cells fill up first and the odd ones after them. An area has nine, so of twelve
    // units three get none.
    EXPECT_EQ(cellsFor(7, false), (std::vector{0, 2, 4, 6, 8, 1, 3}));
    EXPECT_EQ(cellsFor(12, false).size(), 9u);
}

TEST(BattleRules, Flights) {
    const auto flying = recordOf<KovBaseSkill>(R"("BulletISpeed":"600")");
    const auto timed = recordOf<KovBaseSkill>(R"("BulletISpeed":"600","BufferActiveTime":"2")");
    const auto lame = recordOf<KovBaseSkill>(R"("BulletISpeed":"0")");
    // 180 and 240 make a way of 300, which takes half a second at 600. A time given in the table
    // goes before the speed.
    EXPECT_FLOAT_EQ(flightTime(flying, {0, 0}, {180, 240}), 0.5f);
    EXPECT_FLOAT_EQ(flightTime(timed, {0, 0}, {180, 240}), 2);
    // A speed of 0 gives a time of 0 and no division by it.
    EXPECT_EQ(flightTime(lame, {0, 0}, {180, 240}), 0);
    EXPECT_FLOAT_EQ(sweepTimeTo(timed, 320), 1);
    EXPECT_EQ(sweepTimeTo(lame, 320), 0);
}

TEST(BattleRules, TheEndAndItsStars) {
    // With both sides gone, the last wave counts as won. Before it the battle is lost, as nobody
    // is left to meet the next.
    EXPECT_EQ(verdictOf(0, 0, true), Verdict::won);
    EXPECT_EQ(verdictOf(0, 0, false), Verdict::lost);
    EXPECT_EQ(verdictOf(1, 0, false), Verdict::nextWave);
    EXPECT_EQ(verdictOf(1, 1, true), Verdict::goesOn);
    // Three stars need everyone alive, one loss costs a star, and a single survivor out of seven
    // still brings one.
    EXPECT_EQ(starsOf(BattleType::chapter, 7, 7), 3);
    EXPECT_EQ(starsOf(BattleType::arena, 6, 7), 2);
    EXPECT_EQ(starsOf(BattleType::chapter, 1, 7), 1);
    EXPECT_EQ(starsOf(BattleType::monster, 7, 7), 0);
}

TEST(BattleClockTest, RunsByDueTimeAndHoldsTheFieldInMidFrame) {
    // The same second in one, seven or 144 frames has to give the same calls in the same order.
    for (const int frames : {1, 7, 144}) {
        BattleClock clock;
        const Ref<Node> owner(new Node);
        std::string calls;
        clock.every(owner, BattleTimer::skills, 0.2f, [&](float) { calls += 's'; });
        clock.every(owner, BattleTimer::coolDown, 0.25f, [&](float) { calls += 'c'; });
        clock.every(owner, BattleTimer::tick, 0.3f, [&](float) { calls += 't'; });
        // At 0.4 the commander's call comes before the skills' second one and holds them and the
        // tick. Cool-downs go on, at 0.5 and 0.75. At 0.8 the field is released: the waiting
        // skills run at once, and the tick still has the 0.2 seconds that it lacked at 0.4, which
        // brings it to 1.0.
        clock.once(owner, BattleTimer::commander, 0.4f, [&] {
            calls += '[';
            clock.holdField(true);
            // Set from within a call, and counted from that call's due time, 0.4, not from the end
            // of the frame. Otherwise the single long frame would never reach the closing bracket.
            clock.once(owner, BattleTimer::closeUp, 0.4f, [&] { calls += ']', clock.holdField(false); });
        });
        for (int i = 0; i < frames; ++i) clock.advance(1.0f / static_cast<float>(frames));
        EXPECT_EQ(calls, "sct[cc]stsc") << frames;
    }
}

TEST(BattleClockTest, ANewIntervalKeepsWhatWasWaitedAndAnOwnerTakesItsTimersAlong) {
    BattleClock clock;
    Ref<Node> owner(new Node);
    int calls = 0;
    clock.every(owner, BattleTimer::second, 1, [&](float) { ++calls; });
    clock.advance(0.4f);
    // The same owner and timer, so this replaces the first. The 0.4 seconds already waited stay,
    // and 0.1 more complete the new interval; a fresh start would still have 0 calls here.
    clock.every(owner, BattleTimer::second, 0.5f, [&](float) { ++calls; });
    clock.advance(0.1f);
    EXPECT_EQ(calls, 1);
    // The last reference goes, which shows that the clock does not keep the owner alive, and its
    // timer dies with it.
    owner = nullptr;
    clock.advance(5);
    EXPECT_EQ(calls, 1);
}
