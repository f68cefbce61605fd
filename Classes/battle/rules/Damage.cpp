/*
 * Works out what a shot does to a unit. weaponHit and energyHit first roll for a dodge, then scale
 * the power by the target's armour, and pierce adds penetration and the critical roll.
 * healthLostTo turns a damage number into lost health, after the shield. A dodge skips the
 * critical roll, so adding or moving a draw shifts the random numbers for the rest of the fight.
 */
#include "Classes/battle/rules/Damage.h"

#include <cmath>

static int percentRoll(const BattleRandom& random) { return randomBelow(random, 100) + 1; }

static bool isDodged(const Strike& strike, const UnitValues& target, const BattleRandom& random) {
    // With a dodge of 50 against hits of 10 the chance is 8 percent. A roll is at least 1, so a
    // chance of 0 or less can't succeed.
    return whole((static_cast<double>(target.nDodge) - strike.attacker.nHits) * 0.2) >= percentRoll(random);
}

static float shareThroughArmor(int armor) {
    constexpr int kLeast = -99;
    // At -100 the divisor below would be 0, hence the floor of -99. Armour of 100 lets half
    // through, and -50 doubles the damage.
    const float strength = static_cast<float>(std::max(armor, kLeast)) * 0.01f;
    return 1 - strength / (strength + 1);
}

static Hit pierce(float base, NumberKind kind, const KovAttackAttr& attacker, const BattleRandom& random) {
    const int damage = whole(base * (attacker.nArmorPenet * 0.01 + 1.0));
    // A crit of 50 at level 25 gives 50 / 5 + 2 = 12 percent. Level 0 counts as 1, which keeps the
    // root from being 0.
    const int chance = whole(attacker.nCrit / std::sqrt(std::max(attacker.nLevel, 1)) + 2.0);
    const bool isCritical = chance >= percentRoll(random);
    return {isCritical ? damage * 2 : damage, kind, isCritical};
}

static float powerOf(const Strike& strike, int attack) {
    return static_cast<float>(attack) * strike.rate + static_cast<float>(strike.add);
}

Hit weaponHit(Weapon weapon, const Strike& strike, const UnitValues& target, int armorType,
              const BattleRandom& random) {
    if (isDodged(strike, target, random)) return {};
    const bool isShell = weapon == Weapon::shell, fits = isShell == (armorType == kArmoured);
    const float base = powerOf(strike, strike.attacker.nAttack) * (fits ? 1 : 0.5f) * shareThroughArmor(target.nArmor);
    Hit hit = pierce(base, fits ? NumberKind::fullHurt : NumberKind::halfHurt, strike.attacker, random);

    const float share = isShell ? target.fSHSArg1 : target.fBHSArg1;
    const int amount = isShell ? target.nSHSArg2 : target.nBHSArg2;
    // A hit costs at least 1, however much the reductions take, because 0 stands for a miss.
    hit.damage = std::max(whole(static_cast<float>(hit.damage) * (1 - share) - static_cast<float>(amount)), 1);
    return hit;
}

// It turns the target's own attack against it, and a critical one doesn't show.
Hit energyHit(const Strike& strike, const UnitValues& target, const BattleRandom& random) {
    if (isDodged(strike, target, random)) return {};
    const float base = powerOf(strike, target.nAttack) * shareThroughArmor(target.nArmor);
    const int damage = pierce(base, NumberKind::energyHurt, strike.attacker, random).damage;
    return {std::max(damage, 0), NumberKind::energyHurt, false};
}

int healthLostTo(int damage, UnitValues& target) {
    const float raised = static_cast<float>(damage) * (target.fHBAArg1 + 1) + static_cast<float>(target.nHBAArg2);
    // 100 damage with a share of 0.5 and an amount of 5 is a loss of 155; a shield of 50 takes its
    // part and 105 is left. The loss must not be negative, since clamp needs its upper bound at or
    // above 0.
    const int loss = std::max(whole(raised), 0), absorbed = std::clamp(target.nAbsorbHurtValue, 0, loss);
    target.nAbsorbHurtValue -= absorbed;
    return loss - absorbed;
}

bool knocksBack(int loss, int maxHp, float percentNeeded) {
    return static_cast<float>(loss) >= percentNeeded * static_cast<float>(maxHp) / 100;
}

int healingOf(float share, int flat, int maxHp) {
    return std::max(whole(static_cast<float>(maxHp) * share + static_cast<float>(flat)), 0);
}
