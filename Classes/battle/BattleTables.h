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

    KOV_PROPERTY(int, nTempleteId)
    KOV_PROPERTY(int, nBulletId)   // its picture
    KOV_PROPERTY(int, nFireAniId)  // the flame behind it
    KOV_PROPERTY(engine::Point, tBulletAchP)
    KOV_PROPERTY(engine::Point, tFireAchP)
    KOV_PROPERTY(int, nSoundEffectId)
};

// Advice for a player who has lost.
class KOVFailureData {
public:
    explicit KOVFailureData(const TableRow& row);

    KOV_PROPERTY(int, nId)
    KOV_PROPERTY(std::string, sTitle)
    KOV_PROPERTY(std::string, sPNG)  // a file
    KOV_PROPERTY(std::string, sContent)
};

// What the commander explains in the tech tutorial, in colours; "0" leaves a line out.
class KovTechStepData {
public:
    explicit KovTechStepData(const TableRow& row);

    KOV_PROPERTY(int, nId)
    KOV_PROPERTY(std::string, sText1)
    KOV_PROPERTY(std::string, sText2)
    KOV_PROPERTY(std::string, sText3)
    KOV_PROPERTY(std::string, sClickText)
};

// The tables and settings that all battles share. Look-ups answer null for what no table holds.
class BattleTables {
public:
    const KovAttackAxis* GetAttackAxisFromId(int id) const;
    const KovBulletTempData* GetBulletDataFromId(int id) const;
    const KovTechStepData* GetTechDataFromId(int id) const;
    const KOVFailureData* getFailureDataById(int id) const;  // they count from 1
    int getnFailureDataCount() const { return static_cast<int>(failures_.size()); }

    KOV_PROPERTY(int, nEnergyGrowSpeed)          // along an attack axis, each tick
    KOV_PROPERTY(float, fEnergyReducePreHpHurt)  // a blow of so many percent of a unit's health
    KOV_PROPERTY(int, nEnergyReducePoint)        // sets it back by so much
    KOV_PROPERTY(int, nPvpEnergySecondUp)        // for both commanders of the arena
    KOV_PROPERTY(int, nCKResumeEnergy)           // for a commander's kill
    KOV_PROPERTY(int, nBAOpenLevel)              // either level opens the automatic battle
    KOV_PROPERTY(int, nBAOpenVIPLevel)
    KOV_PROPERTY(int, nCanSetSpeedLv)
    KOV_PROPERTY(float, fBattleInitSpeed, 1)
    KOV_PROPERTY(float, fBattleAddSpeed, 1)

protected:
    void loadTables();

private:
    void readSettings();

    std::map<int, KovAttackAxis> axes_;
    std::map<int, KovBulletTempData> bullets_;
    std::map<int, KOVFailureData> failures_;
    std::map<int, KovTechStepData> techSteps_;
};
