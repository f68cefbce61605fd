#pragma once
#include <string>
#include <vector>

#include "Classes/player/skills/BaseSkill.h"
#include "Classes/player/units/UnitTemplates.h"

// One level of a skill as the player sees it: a soldier's, a science skill of the commander, or one of his talents.
class SkillTemplate {
public:
    SkillTemplate(const TableRow& row, const char* iconColumn);

    KOV_READONLY(int, nTempSkillId)
    KOV_READONLY(int, nLevel)
    KOV_READONLY(std::string, sSkillTitle)
    KOV_READONLY(std::string, sSkillDesc)
    KOV_READONLY(std::string, sIconId)             // a frame without its ".png"
    KOV_READONLY(std::string, sSSAniName)          // the caster's animation against the sky
    KOV_READONLY(std::string, sSLAniName)          // and against the ground; a talent has neither
    KOV_PROPERTY(const KovBaseSkill*, pBaseSkill)  // what it does; null where the tables lack that
};

class KovSoldierTempSkill : public SkillTemplate {
public:
    explicit KovSoldierTempSkill(const TableRow& row);

    KOV_READONLY(std::vector<const KovProperty*>, vProperties)
};

// Its id is 1000 x skill + level.
class KovScienceTempSkill : public SkillTemplate {
public:
    explicit KovScienceTempSkill(const TableRow& row);

    KOV_READONLY(int, nSkillType)  // 1 can be chosen for a battle
    KOV_READONLY(int, nLvUpPoint)
    KOV_READONLY(int, nLvupCoin)
    KOV_READONLY(int, nActivateLevel)
    KOV_READONLY(int, nUpgradeLevel)
    KOV_READONLY(int, nConEnergy)
    KOV_READONLY(int, nCoolTime)
    KOV_READONLY(float, fPCoolTime, 1)  // that a cast puts on all others
    KOV_READONLY(std::string, sSkillDescEX)
    KOV_READONLY(int, nFight)
    KOV_READONLY(KovGender, nGender)  // of the commanders who have it
};

// Its id is 10 x talent + level.
class KovTalentTempSkill : public SkillTemplate {
public:
    explicit KovTalentTempSkill(const TableRow& row);

    KOV_READONLY(int, nTalentType)
    KOV_READONLY(int, nBSId)
    KOV_READONLY(int, nNeedAPoint)
    KOV_READONLY(int, nNeedASkillId)
    KOV_READONLY(int, nArrowLeft)
    KOV_READONLY(int, nArrowRight)
    KOV_READONLY(int, nArrowUp)
    KOV_READONLY(int, nArrowDown)
    KOV_READONLY(int, nSortId)
    KOV_READONLY(int, nTotalPoint)
};
