#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

// A cell that an effect reaches, counted from the cell it aims at.
struct KovBombArea {
    int column, row;
};

// What a skill does in a battle, whoever casts it: whom it aims at, when it fires, how it travels and which buffs it
// leaves. Times are seconds of the battle.
class KovBaseSkill {
public:
    explicit KovBaseSkill(const TableRow& row);

    KOV_PROPERTY(int, nBaseSkillId)
    KOV_PROPERTY(int, nBaseSkillType)  // 1 takes the place of what its caster is doing
    KOV_PROPERTY(bool, bGainType)      // for the caster's own side
    KOV_PROPERTY(int, nAreaTarget)     // 1 the ground, 0 the sky, 2 both
    KOV_PROPERTY(int, nTargetAttr)     // armour type, 2 any
    KOV_PROPERTY(int, nSpecialRule)
    KOV_PROPERTY(int, nFreeCount)
    KOV_PROPERTY(int, nTargerCount)
    KOV_PROPERTY(std::vector<KovBombArea>, vBombAreas)
    KOV_PROPERTY(bool, bBombArea_All)  // instead of cells: the whole side
    KOV_PROPERTY(float, fSkillActiveTime)
    KOV_PROPERTY(float, fFreeDisTime)
    KOV_PROPERTY(float, fActiveBuffTime)
    KOV_PROPERTY(std::vector<int>, vTargetGrids)
    KOV_PROPERTY(int, nTrajectoryType)
    KOV_PROPERTY(int, nBulletId)
    KOV_PROPERTY(int, nTrajectoryArg1)
    KOV_PROPERTY(int, nTrajectoryArg2)
    KOV_PROPERTY(int, nBulletISpeed)
    KOV_PROPERTY(int, nBulletASpeed)
    KOV_PROPERTY(std::vector<int>, vBufferIdList)
    KOV_PROPERTY(std::string, sBombEffectName)  // "0" is none
    KOV_PROPERTY(int, nButtetType)
    KOV_PROPERTY(float, fBombEffectScale, 1)
    KOV_PROPERTY(engine::Point, tBEAchPoint, 0.5f, 0.5f)
    KOV_PROPERTY(int, nBombSoundEffectId)
    KOV_PROPERTY(int, nFreeSoundEffectId)
};

// A buff as skills leave it on a unit, good or bad.
class KovSkillBaseBuff {
public:
    explicit KovSkillBaseBuff(const TableRow& row);

    KOV_PROPERTY(int, nBaseBufferID)
    KOV_PROPERTY(int, nBufferType)
    KOV_PROPERTY(float, fBuffDurTime)
    KOV_PROPERTY(float, fActiveDisTime)
    KOV_PROPERTY(float, fBuffArg1)
    KOV_PROPERTY(float, fBuffArg2)
    KOV_PROPERTY(int, nActiveCount)
    KOV_PROPERTY(bool, bGainType)
    KOV_PROPERTY(std::string, sEffectName)  // empty for none
    KOV_PROPERTY(engine::Point, tEAchPoint, 0.5f, 0.5f)
    KOV_PROPERTY(std::string, sIconName)  // empty for none
};

// What players call a kind of buff.
class KovBufferConfig {
public:
    explicit KovBufferConfig(const TableRow& row);

    KOV_PROPERTY(int, nBufferType)
    KOV_PROPERTY(std::string, sBufferName)
};
