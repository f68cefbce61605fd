/*
 * Moves a unit along its round: each tick adds energy and may reach a point, passing that point
 * leads to the next or to a new round, and blows take energy back.
 */
#include "Classes/battle/rules/AttackAxis.h"

#include "Classes/battle/rules/Numbers.h"

const KovAxisPoint* KovAttackAxis::GetAxisPointFromIndex(int index) const {
    // A negative index turns into a huge one and gives null as well.
    const auto place = static_cast<size_t>(index);
    return place < vAxisPoints.size() ? &vAxisPoints[place] : nullptr;
}

const KovAxisPoint* climbAxis(AxisProgress& progress, const KovAttackAxis& axis, int energy) {
    progress.nAttackEnergy = whole(static_cast<double>(progress.nAttackEnergy) + energy);
    const KovAxisPoint* const point = axis.GetAxisPointFromIndex(progress.nAxisIndex);
    return point && progress.nAttackEnergy >= point->nEnergyPoint ? point : nullptr;
}

void passAxisPoint(AxisProgress& progress, const KovAttackAxis& axis, bool hasAttacked) {
    if (hasAttacked) progress.nLowestEnergy = axis.GetAxisPointFromIndex(progress.nAxisIndex)->nEnergyPoint;
    // Past the last point all starts from 0, surplus energy included.
    if (!axis.GetAxisPointFromIndex(++progress.nAxisIndex)) progress = {};
}

void knockBack(AxisProgress& progress, int energy) {
    progress.nAttackEnergy = std::max(progress.nAttackEnergy - energy, progress.nLowestEnergy);
}

int startEnergy(int place, int units) {
    // Five units: 2640 / 52 = 50, so they start at 25, 75, 125, 175 and 225.
    const int step = 2640 / (10 * units + 2);
    return (2 * place + 1) * step / 2;
}
