#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

// What the tables say of units: rows that live as long as the manager that loaded them and are handed out as constants.
// Who shows another player's commander fills a blank template of its own.

// One trait of a unit or skill: an icon that explains itself.
class KovProperty {
public:
    explicit KovProperty(const TableRow& row);

    KOV_READONLY(int, nId)
    KOV_READONLY(std::string, sTitle)
    KOV_READONLY(std::string, sDesc)
    KOV_READONLY(int, nRow)  // lines that the description takes
};

// The traits that a row names, without those that no table holds.
std::vector<const KovProperty*> propertiesIn(const TableRow& row);

// How a unit's values grow with its level, in 1/10000.
class KovUnitBaseData {
public:
    KovUnitBaseData() = default;
    explicit KovUnitBaseData(const TableRow& row);

    // From any message that tells a unit's growth.
    template <class Message>
    void setGrowth(const Message& message) {
        nHpQf = message.hpq();
        ArmorPentQf = message.dfq();
        nAttackQf = message.attq();
        nCritQf = message.crtq();
        nDodgeQf = message.evdq();
        nHitsQf = message.hraq();
        nBloodUpQf = message.rhpq();
        nArmorPenetQf = message.bdfq();
    }

    KOV_READONLY(int, nId)
    KOV_READONLY(int, nHpQf)
    KOV_READONLY(int, ArmorPentQf)  // armour itself; nArmorPenetQf breaks that of others
    KOV_READONLY(int, nAttackQf)
    KOV_READONLY(int, nCritQf)
    KOV_READONLY(int, nDodgeQf)
    KOV_READONLY(int, nHitsQf)
    KOV_READONLY(int, nBloodUpQf)
    KOV_READONLY(int, nArmorPenetQf)
};

// What commanders and soldiers have in common.
class UnitTemplate {
public:
    UnitTemplate() = default;
    explicit UnitTemplate(const TableRow& row);

    static constexpr int kSky = 0, kGround = 1;  // the spaces

    KOV_READONLY(std::string, sName)
    KOV_READONLY(std::string, sIcon)  // a frame, for commanders without its ".png"
    KOV_READONLY(int, nAbilityId)
    KOV_READONLY(int, nSpace)
    KOV_READONLY(int, nAttackSpace)  // the one it attacks first
    KOV_READONLY(int, nSpaceArgu)    // units stand in this order
    KOV_READONLY(int, nArmorType, 1)
    KOV_READONLY(int, nSkeletonArgId)
    KOV_READONLY(std::string, sSkeletonId)
    KOV_READONLY(int, nAttackAxisId)
    KOV_READONLY(std::vector<const KovProperty*>, vProperties)
};

enum class KovGender { female, male, both };  // only skills are for both

class CmadBaseCommander : public UnitTemplate {
public:
    CmadBaseCommander() = default;
    explicit CmadBaseCommander(const TableRow& row);

    KOV_READONLY(int, nCmadId)
    KOV_READONLY(int, nSkillId)
    KOV_READONLY(int, nMaxEnergy)
    KOV_READONLY(int, nRBoEnergy)
    KOV_READONLY(int, nREnergy)
    KOV_READONLY(int, nChangeAreaId)  // the same commander in the other space
    KOV_READONLY(int, nChangeAttrId)  // with or without armour
    KOV_READONLY(KovGender, nGender)
};

class SolrBaseSoldier : public UnitTemplate {
public:
    explicit SolrBaseSoldier(const TableRow& row);

    KOV_READONLY(int, nSoldierId)
    KOV_READONLY(int, nType)  // 1 can be recruited
    KOV_READONLY(int, nLevel)
    KOV_READONLY(int, nSrcQuality)
    KOV_READONLY(int, nMaxQuality)
    KOV_READONLY(int, nSrcStar)
    KOV_READONLY(std::vector<int>, sSkillId)  // the ids of its cell, slot 1 first
    KOV_READONLY(std::string, sIntroduction)
    KOV_READONLY(std::string, sJoke)
    KOV_READONLY(std::string, sRetired)
    KOV_READONLY(int, nHide)  // not offered to recruits before the player holds a fragment of it
};
