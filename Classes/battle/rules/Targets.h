#pragma once
#include <vector>

#include "Classes/battle/rules/Numbers.h"

// A unit as those who aim at it see it.
struct Target {
    int id, area, cell;
    int space, armorType;  // of its template
    float health;          // 0 to 1
    bool isDead;           // since this tick
};
using Targets = std::vector<Target>;

constexpr int kAny = 2;  // space or armour type

// Each picks from the units of one side, which are in the order in which they entered.
Targets frontTarget(Targets side, bool prefersSky);  // one, or none of an empty side
Targets weakestTarget(Targets side, int armorType);  // likewise
Targets randomTargets(Targets side, int space, int armorType, int count, const BattleRandom& random);
Targets targetsByCell(Targets side, int space, int armorType, int count, bool fromFront);

// Whether a special skill would be worth casting.
bool hasTargetIn(const Targets& side, int space, int armorType);
