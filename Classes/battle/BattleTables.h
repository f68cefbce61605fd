#pragma once
#include <map>
#include <string>

#include "Classes/battle/rules/AttackAxis.h"
#include "Classes/framework/data/Table.h"

constexpr int kArmorSkill = 960020000, kSpaceSkill = 960010000;  // that change a commander's form

// What a bullet looks like. Either part may be 0, for none.
class KovBulletTempData {
public:
    explicit KovBulletTempData(const TableRow& row);

    KOV_READONLY(int, nTempleteId)
    KOV_PROPERTY(int, nBulletId)   // its picture
    KOV_READONLY(int, nFireAniId)  // the flame behind it
    KOV_READONLY(engine::Point, tBulletAchP)
    KOV_READONLY(engine::Point, tFireAchP)
    KOV_READONLY(int, nSoundEffectId)
};

// Advice for a player who has lost.
class KOVFailureData {
public:
    explicit KOVFailureData(const TableRow& row);

    KOV_READONLY(int, nId)
    KOV_READONLY(std::string, sTitle)
    KOV_READONLY(std::string, sPNG)  // a file
    KOV_READONLY(std::string, sContent)
};

// What the commander explains in the tech tutorial, in colours; "0" leaves a line out.
class KovTechStepData {
public:
    explicit KovTechStepData(const TableRow& row);

    KOV_READONLY(int, nId)
    KOV_PROPERTY(std::string, sText1)
    KOV_PROPERTY(std::string, sText2)
    KOV_PROPERTY(std::string, sText3)
    KOV_READONLY(std::string, sClickText)
};

// The tables and settings that all battles share. Look-ups answer null for what no table holds.
class BattleTables {
public:
    const KovAttackAxis* GetAttackAxisFromId(int id) const;
    const KovBulletTempData* GetBulletDataFromId(int id) const;
    const KovTechStepData* GetTechDataFromId(int id) const;
    const KOVFailureData* getFailureDataById(int id) const;  // they count from 1
    int getnFailureDataCount() const { return static_cast<int>(failures_.size()); }

    KOV_READONLY(int, nEnergyGrowSpeed)          // along an attack axis, each tick
    KOV_READONLY(float, fEnergyReducePreHpHurt)  // a blow of so many percent of a unit's health
    KOV_READONLY(int, nEnergyReducePoint)        // sets it back by so much
    KOV_READONLY(int, nPvpEnergySecondUp)        // for both commanders of the arena
    KOV_READONLY(int, nCKResumeEnergy)           // for a commander's kill
    KOV_READONLY(int, nBAOpenLevel)              // either level opens the automatic battle
    KOV_READONLY(int, nBAOpenVIPLevel)
    KOV_READONLY(int, nCanSetSpeedLv)
    KOV_READONLY(float, fBattleInitSpeed, 1)
    KOV_READONLY(float, fBattleAddSpeed, 1)

protected:
    void loadTables();

private:
    void readSettings();

    std::map<int, KovAttackAxis> axes_;
    std::map<int, KovBulletTempData> bullets_;
    std::map<int, KOVFailureData> failures_;
    std::map<int, KovTechStepData> techSteps_;
};
