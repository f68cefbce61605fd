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

    KOV_READONLY(int, nBaseSkillId)
    KOV_READONLY(int, nBaseSkillType)  // 1 takes the place of what its caster is doing
    KOV_READONLY(bool, bGainType)      // for the caster's own side
    KOV_READONLY(int, nAreaTarget)     // 1 the ground, 0 the sky, 2 both
    KOV_READONLY(int, nTargetAttr)     // armour type, 2 any
    KOV_PROPERTY(int, nSpecialRule)
    KOV_PROPERTY(int, nFreeCount)
    KOV_PROPERTY(int, nTargerCount)
    KOV_READONLY(std::vector<KovBombArea>, vBombAreas)
    KOV_READONLY(bool, bBombArea_All)  // instead of cells: the whole side
    KOV_READONLY(float, fSkillActiveTime)
    KOV_READONLY(float, fFreeDisTime)
    KOV_READONLY(float, fActiveBuffTime)
    KOV_READONLY(std::vector<int>, vTargetGrids)
    KOV_READONLY(int, nTrajectoryType)
    KOV_PROPERTY(int, nBulletId)
    KOV_READONLY(int, nTrajectoryArg1)
    KOV_READONLY(int, nTrajectoryArg2)
    KOV_READONLY(int, nBulletISpeed)
    KOV_PROPERTY(int, nBulletASpeed)
    KOV_READONLY(std::vector<int>, vBufferIdList)
    KOV_READONLY(std::string, sBombEffectName)  // "0" is none
    KOV_READONLY(int, nButtetType)
    KOV_READONLY(float, fBombEffectScale, 1)
    KOV_READONLY(engine::Point, tBEAchPoint, 0.5f, 0.5f)
    KOV_READONLY(int, nBombSoundEffectId)
    KOV_READONLY(int, nFreeSoundEffectId)
};

// A buff as skills leave it on a unit, good or bad.
class KovSkillBaseBuff {
public:
    explicit KovSkillBaseBuff(const TableRow& row);

    KOV_READONLY(int, nBaseBufferID)
    KOV_READONLY(int, nBufferType)
    KOV_READONLY(float, fBuffDurTime)
    KOV_READONLY(float, fActiveDisTime)
    KOV_READONLY(float, fBuffArg1)
    KOV_READONLY(float, fBuffArg2)
    KOV_READONLY(int, nActiveCount)
    KOV_READONLY(bool, bGainType)
    KOV_READONLY(std::string, sEffectName)  // empty for none
    KOV_READONLY(engine::Point, tEAchPoint, 0.5f, 0.5f)
    KOV_READONLY(std::string, sIconName)  // empty for none
};

// What players call a kind of buff.
class KovBufferConfig {
public:
    explicit KovBufferConfig(const TableRow& row);

    KOV_READONLY(int, nBufferType)
    KOV_READONLY(std::string, sBufferName)
};
