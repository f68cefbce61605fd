#pragma once
#include <string>
#include <vector>

#include "Classes/player/skills/SkillTemplates.h"
#include "Classes/player/units/KovUnitData.h"

namespace RuvEntity {
class CMD_CRT_STC_ABILITYINFO;
}

// A science skill of an opponent, with the seconds until it can be cast.
struct RCTempSSkill {
    const KovScienceTempSkill* skill;
    int cooldown;
};

// A commander: the player's own, an opponent's, or one that a screen shows.
class KovCommander : public KovUnitData, public KovUnitBaseData {
public:
    KovCommander() { bIsArms = false; }

    void setValue(const RuvEntity::CMD_CRT_STC_ABILITYINFO& info);  // the player's own
    void setValue(const RuvEntity::BattleInfo& info);               // an opponent's
    void setValue(const TableRow& row);  // of a tutorial battle, by the gender of the player's own

    const CmadBaseCommander* getpBaseData() override;  // the first use sets the form for every kind of battle, too
    void setpBaseData(const CmadBaseCommander* base);

    KOV_READONLY(int, nSpace)
    KOV_READONLY(int, nAttackSpace)
    KOV_READONLY(int, nSpaceArgu)
    KOV_READONLY(int, nArmorType, 1)
    KOV_READONLY(int, nEnergyWaveCount)
    KOV_READONLY(int, nMaxEnergy)
    KOV_PROPERTY(int, nTowerEnergy)
    KOV_PROPERTY(int, nEnergySecondUp)
    KOV_PROPERTY(std::string, sName, "undo")
    KOV_PROPERTY(std::string, sIcon)
    KOV_PROPERTY(std::vector<RCTempSSkill>, vRivalTempSkills)
    KOV_READONLY(std::vector<int>, vGSTempSkillIds)
    KOV_PROPERTY(int, nTemplateId_BAttack)
    KOV_PROPERTY(int, nTemplateId_BPvpTower)
    KOV_PROPERTY(int, nTemplateId_BPvpdef)
    KOV_PROPERTY(int, nTemplateId_BPvpMine)

private:
    void takeForm();

    const CmadBaseCommander* base_ = nullptr;
    bool hasAbilities_ = false;  // the server has told them
};
