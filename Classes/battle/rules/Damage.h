#pragma once
#include "Classes/battle/rules/Numbers.h"
#include "Classes/battle/rules/UnitValues.h"

// The numbers that rise from units.
enum class NumberKind { fullHurt = 1, halfHurt, energyHurt, heal, miss, energyGain, killEnergy };

// So much of the attacker's attack, and so much more.
struct Strike {
    float rate;
    int add;
    KovAttackAttr attacker;
};

struct Hit {
    int damage = 0;  // 0 is a miss
    NumberKind kind = NumberKind::miss;
    bool isCritical = false;
};

// Shells are for the armoured and bullets for the others; the wrong one does half.
enum class Weapon { bullet, shell };

Hit weaponHit(Weapon weapon, const Strike& strike, const UnitValues& target, int armorType, const BattleRandom& random);
Hit energyHit(const Strike& strike, const UnitValues& target, const BattleRandom& random);

// What damage costs a unit: first its shield, which this lowers, then so much health.
int healthLostTo(int damage, UnitValues& target);

bool knocksBack(int loss, int maxHp, float percentNeeded);
int healingOf(float share, int flat, int maxHp);
