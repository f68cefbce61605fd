#pragma once
#include <vector>

#include "Classes/framework/data/Property.h"

class KovSoldierTempSkill;

// One attack of a unit's round: when it comes, and what the unit would rather cast than its normal attack.
struct KovAxisPoint {
    int nEnergyPoint = 0;
    std::vector<const KovSoldierTempSkill*> vSpecialSkills;  // only the first is ever tried
};

// A unit's round of attacks, which it repeats for as long as it fights.
class KovAttackAxis {
public:
    const KovAxisPoint* GetAxisPointFromIndex(int index) const;  // null beyond the last

    KOV_PROPERTY(int, nTempleteId)
    KOV_PROPERTY(const KovSoldierTempSkill*, pNorLandSkill)  // null where the table lacks it
    KOV_PROPERTY(const KovSoldierTempSkill*, pNorSkySkill)
    KOV_PROPERTY(std::vector<KovAxisPoint>, vAxisPoints)
};

// How far a unit is in its round. The energy counts from the round's start.
struct AxisProgress {
    int nAttackEnergy = 0;
    int nLowestEnergy = 0;  // of its last attack, which no blow takes back
    int nAxisIndex = 0;
};

// One tick. Answers the point whose time has come, if any; `passAxisPoint` has to follow then.
const KovAxisPoint* climbAxis(AxisProgress& progress, const KovAttackAxis& axis, int energy);
// A point is spent, whether or not the unit found something to attack.
void passAxisPoint(AxisProgress& progress, const KovAttackAxis& axis, bool hasAttacked);
void knockBack(AxisProgress& progress, int energy);

// Spreads a side's units over the round, so that they don't all fire at once.
int startEnergy(int place, int units);
