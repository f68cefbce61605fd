#pragma once
#include <string>
#include <vector>

#include "Classes/player/skills/BaseSkill.h"
#include "Classes/player/units/UnitTemplates.h"

// One level of a skill as the player sees it: a soldier's, a science skill of the commander, or one of his talents.
class SkillTemplate {
public:
    SkillTemplate(const TableRow& row, const char* iconColumn);

    KOV_PROPERTY(int, nTempSkillId)
    KOV_PROPERTY(int, nLevel)
    KOV_PROPERTY(std::string, sSkillTitle)
    KOV_PROPERTY(std::string, sSkillDesc)
    KOV_PROPERTY(std::string, sIconId)             // a frame without its ".png"
    KOV_PROPERTY(std::string, sSSAniName)          // the caster's animation against the sky
    KOV_PROPERTY(std::string, sSLAniName)          // and against the ground; a talent has neither
    KOV_PROPERTY(const KovBaseSkill*, pBaseSkill)  // what it does; null where the tables lack that
};

class KovSoldierTempSkill : public SkillTemplate {
public:
    explicit KovSoldierTempSkill(const TableRow& row);

    KOV_PROPERTY(std::vector<const KovProperty*>, vProperties)
};

// Its id is 1000 x skill + level.
class KovScienceTempSkill : public SkillTemplate {
public:
    explicit KovScienceTempSkill(const TableRow& row);

    KOV_PROPERTY(int, nSkillType)  // 1 can be chosen for a battle
    KOV_PROPERTY(int, nLvUpPoint)
    KOV_PROPERTY(int, nLvupCoin)
    KOV_PROPERTY(int, nActivateLevel)
    KOV_PROPERTY(int, nUpgradeLevel)
    KOV_PROPERTY(int, nConEnergy)
    KOV_PROPERTY(int, nCoolTime)
    KOV_PROPERTY(float, fPCoolTime, 1)  // that a cast puts on all others
    KOV_PROPERTY(std::string, sSkillDescEX)
    KOV_PROPERTY(int, nFight)
    KOV_PROPERTY(KovGender, nGender)  // of the commanders who have it
};

// Its id is 10 x talent + level.
class KovTalentTempSkill : public SkillTemplate {
public:
    explicit KovTalentTempSkill(const TableRow& row);

    KOV_PROPERTY(int, nTalentType)
    KOV_PROPERTY(int, nBSId)
    KOV_PROPERTY(int, nNeedAPoint)
    KOV_PROPERTY(int, nNeedASkillId)
    KOV_PROPERTY(int, nArrowLeft)
    KOV_PROPERTY(int, nArrowRight)
    KOV_PROPERTY(int, nArrowUp)
    KOV_PROPERTY(int, nArrowDown)
    KOV_PROPERTY(int, nSortId)
    KOV_PROPERTY(int, nTotalPoint)
};
