#pragma once
#include "Classes/battle/rules/UnitValues.h"

class BattleGrid;
class KovBaseSkill;

// A released skill on its way to one cell. When its time is up it bursts there and leaves its buffs on whoever it
// reaches then, which need not be the unit that it was aimed at.
class KovSEWorkData {
public:
    KovSEWorkData(BattleGrid& target, const KovBaseSkill& skill, float seconds, const KovAttackAttr& attacker)
        : pTargetGrid(&target), pBaseSkill(&skill), fActiveTime(seconds), str_Attr(attacker) {}

    void Update(float seconds);

    const KovBaseSkill& getpBaseSkill() const { return *pBaseSkill; }
    const KovAttackAttr& getstr_Attr() const { return str_Attr; }
    bool isFinished() const { return bIsFinished; }

private:
    void land() const;
    void burstOn(const BattleGrid& cell, bool isFlipped) const;

    BattleGrid* pTargetGrid;
    const KovBaseSkill* pBaseSkill;
    float fFrameIndex = 0, fActiveTime;  // real seconds
    KovAttackAttr str_Attr;
    bool bIsFinished = false;
};
