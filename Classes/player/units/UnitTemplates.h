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

    KOV_PROPERTY(int, nId)
    KOV_PROPERTY(std::string, sTitle)
    KOV_PROPERTY(std::string, sDesc)
    KOV_PROPERTY(int, nRow)  // lines that the description takes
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

    KOV_PROPERTY(int, nId)
    KOV_PROPERTY(int, nHpQf)
    KOV_PROPERTY(int, ArmorPentQf)  // armour itself; nArmorPenetQf breaks that of others
    KOV_PROPERTY(int, nAttackQf)
    KOV_PROPERTY(int, nCritQf)
    KOV_PROPERTY(int, nDodgeQf)
    KOV_PROPERTY(int, nHitsQf)
    KOV_PROPERTY(int, nBloodUpQf)
    KOV_PROPERTY(int, nArmorPenetQf)
};

// What commanders and soldiers have in common.
class UnitTemplate {
public:
    UnitTemplate() = default;
    explicit UnitTemplate(const TableRow& row);

    static constexpr int kSky = 0, kGround = 1;  // the spaces

    KOV_PROPERTY(std::string, sName)
    KOV_PROPERTY(std::string, sIcon)  // a frame, for commanders without its ".png"
    KOV_PROPERTY(int, nAbilityId)
    KOV_PROPERTY(int, nSpace)
    KOV_PROPERTY(int, nAttackSpace)  // the one it attacks first
    KOV_PROPERTY(int, nSpaceArgu)    // units stand in this order
    KOV_PROPERTY(int, nArmorType, 1)
    KOV_PROPERTY(int, nSkeletonArgId)
    KOV_PROPERTY(std::string, sSkeletonId)
    KOV_PROPERTY(int, nAttackAxisId)
    KOV_PROPERTY(std::vector<const KovProperty*>, vProperties)
};

enum class KovGender { female, male, both };  // only skills are for both

class CmadBaseCommander : public UnitTemplate {
public:
    CmadBaseCommander() = default;
    explicit CmadBaseCommander(const TableRow& row);

    KOV_PROPERTY(int, nCmadId)
    KOV_PROPERTY(int, nSkillId)
    KOV_PROPERTY(int, nMaxEnergy)
    KOV_PROPERTY(int, nRBoEnergy)
    KOV_PROPERTY(int, nREnergy)
    KOV_PROPERTY(int, nChangeAreaId)  // the same commander in the other space
    KOV_PROPERTY(int, nChangeAttrId)  // with or without armour
    KOV_PROPERTY(KovGender, nGender)
};

class SolrBaseSoldier : public UnitTemplate {
public:
    explicit SolrBaseSoldier(const TableRow& row);

    KOV_PROPERTY(int, nSoldierId)
    KOV_PROPERTY(int, nType)  // 1 can be recruited
    KOV_PROPERTY(int, nLevel)
    KOV_PROPERTY(int, nSrcQuality)
    KOV_PROPERTY(int, nMaxQuality)
    KOV_PROPERTY(int, nSrcStar)
    KOV_PROPERTY(std::vector<int>, sSkillId)  // the ids of its cell, slot 1 first
    KOV_PROPERTY(std::string, sIntroduction)
    KOV_PROPERTY(std::string, sJoke)
    KOV_PROPERTY(std::string, sRetired)
    KOV_PROPERTY(int, nHide)  // not offered to recruits before the player holds a fragment of it
};
