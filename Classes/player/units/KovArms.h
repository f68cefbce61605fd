#pragma once
#include <map>
#include <string>
#include <vector>

#include "Classes/player/items/KovEquip.h"
#include "Classes/player/skills/OwnedSkills.h"
#include "Classes/player/units/KovUnitData.h"

class KovSolrSoldierQuality;
namespace RuvEntity {
class SoldierInfo;
}

// A soldier: one that the player owns, with its skills and equipment, or one that a battle or a screen needs.
class KovArms : public KovUnitData, public KovUnitBaseData {
public:
    KovArms() = default;
    // The values of a soldier before a change, to be compared with the new ones. No second soldier: it has neither
    // level nor skills nor equipment.
    KovArms(const KovArms& before);

    void setSoldierValue(const RuvEntity::SoldierInfo& info);  // the player's own
    void SetValue(const RuvEntity::BattleInfo& info);          // an opponent's
    void setValue(const TableRow& row);                        // of a tutorial battle

    const SolrBaseSoldier* getpBaseData() override;
    void setpBaseData(const SolrBaseSoldier* base);

    void clearMarks();                    // in battle, mining, retiring, new
    void updateEquip();                   // what the bag has for the free slots
    KovEquip* getEquipByIndex(int slot);  // 1 to 6, or null

    KOV_READONLY(bool, bIsInBattle)
    KOV_PROPERTY(bool, bIsInMining)
    KOV_PROPERTY(bool, bToBeRetire)  // until the server answers
    KOV_PROPERTY(bool, bShowNew)
    KOV_PROPERTY(std::vector<int>, vDropIdList)
    KOV_READONLY(const KovSolrSoldierQuality*, pSoldierQuality)
    KOV_READONLY(bool, bRedPointUsable)  // something can be put on, or the quality raised
    KOV_READONLY(std::vector<KovSoldierSkill>, vSoldierSkills)

private:
    void updateSoliderEquipAndSkill(const RuvEntity::SoldierInfo& info);
    void putonEquip(int slot);
    void ActivateSoldierSkill(int templateId, int index);

    const SolrBaseSoldier* base_ = nullptr;
    std::map<int, KovEquip> equips_;
};
