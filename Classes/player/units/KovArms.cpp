/*
 * Holds one soldier of the player: its values from the server, its equipment slots and its skills.
 * `setSoldierValue` refills all of that from a message, in an order that matters, since equipment
 * and skills depend on the template and quality. `updateEquip` then compares the slots with the
 * bag and decides on the red point, so it has to run again after either changes.
 */
#include "Classes/player/units/KovArms.h"

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "engine/base/Log.h"
#include "soldier.pb.h"

// Copies the base data and the fields named here. A field added to this class has to be added here
// too, or the copy loses it.
KovArms::KovArms(const KovArms& before) : KovUnitData(), KovUnitBaseData(before), base_(before.base_) {
    sInstanceID = before.sInstanceID;
    nStar = before.nStar;
    nQuality = before.nQuality;
    nHp = before.nHp;
    nMaxHp = before.nMaxHp;
    nArmor = before.nArmor;
    nAttack = before.nAttack;
    nCrit = before.nCrit;
    nDodge = before.nDodge;
    nHits = before.nHits;
    nHpUp = before.nHpUp;
    nArmorPenet = before.nArmorPenet;
}

void KovArms::setSoldierValue(const RuvEntity::SoldierInfo& info) {
    // Goes first, as it drops the cached template that `updateSoliderEquipAndSkill` looks up anew.
    SetValue(info.battle_info());
    setGrowth(info);
    nExp = info.exp();
    nCurLvMaxExp = info.maxexp();
    nFight = info.fight();
    updateSoliderEquipAndSkill(info);
}

void KovArms::SetValue(const RuvEntity::BattleInfo& info) {
    setBattleValues(info);
    // The cached template may belong to another `nTemplateId`; `getpBaseData` fetches the right
    // one when next asked.
    base_ = nullptr;
    nQuality = static_cast<int>(info.quality());
    nStar = static_cast<int>(info.star());
}

void KovArms::setValue(const TableRow& row) {
    setBattleValues(row);
    base_ = nullptr;
}

void KovArms::clearMarks() { bIsInBattle = bIsInMining = bToBeRetire = bShowNew = false; }

const SolrBaseSoldier* KovArms::getpBaseData() {
    // A failed look-up leaves null, so the next call tries again.
    if (!base_) base_ = KovProtagonistManager::sharedInstance()->GetSoldierById(nTemplateId);
    return base_;
}

void KovArms::setpBaseData(const SolrBaseSoldier* base) {
    base_ = base;
    // Keeps the id in step with the template, or a later look-up by id would bring back another
    // one.
    nTemplateId = base ? base->getnSoldierId() : 0;
}

void KovArms::updateSoliderEquipAndSkill(const RuvEntity::SoldierInfo& info) {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    // The message names two qualities: this one chooses the equipment, the other is shown.
    const KovSolrSoldierQuality* quality = player.getSolrSoldierQuality(nTemplateId, info.quality());
    // Without the quality's record, equipment and skills stay as they were.
    if (!quality) {
        return engine::logWarning("SoldierQuality templateid = %d, quality = %d error", nTemplateId, info.quality());
    }
    pSoldierQuality = quality;
    int slot = 0;
    for (int equipId : quality->getvEquipList()) {
        // Slots count from 1, in the order of the quality's list, and the message's `index` refers
        // to them.
        KovEquip& equip = equips_[++slot];
        equip.setnIndex(slot);
        equip.setnTemplateId(equipId);
        equip.setnState(EquipState::missing);
        equip.setpBaseData(player.getEquipTemplateById(equipId));
    }
    // Has to follow the loop above, which sets each listed slot to missing.
    for (const auto& worn : info.equipment()) putonEquip(worn.index());

    if (const SolrBaseSoldier* base = getpBaseData()) {
        const std::vector<int>& ids = base->getsSkillId();
        vSoldierSkills.resize(ids.size());  // the records stay where they are
        // All start inactive, and the message's skills are switched on below. Indexes count from
        // 1, as `ActivateSoldierSkill` needs both id and index to match.
        for (size_t i = 0; i < ids.size(); ++i) vSoldierSkills[i].init(static_cast<int>(i) + 1, ids[i], false);
    }
    for (const auto& skill : info.skill_info()) ActivateSoldierSkill(skill.template_id(), skill.index());
}

void KovArms::updateEquip() {
    bRedPointUsable = false;
    // A soldier marked for retirement shows no red point, and its slots keep their last state.
    if (bToBeRetire) return;
    bool isAllWorn = true;
    for (auto& [slot, equip] : equips_) {
        if (equip.getnState() == EquipState::worn) continue;
        isAllWorn = false;
        const KovProp* item = KovPropManager::sharedInstance()->getPropByEquipId(equip.getnTemplateId());
        const KovEquipTemplate* base = equip.getpBaseData();
        const bool isEarly = base && nLevel < base->getnLimitLevel();
        EquipState state = EquipState::missing;
        // Holding the item goes before being able to make it. At level 5 with a limit level of 8,
        // a held item gives `heldEarly`, which raises no red point.
        if (item && item->getnCount() != 0) {
            state = isEarly ? EquipState::heldEarly : EquipState::held;
        } else if (item && item->getnExchangeCount() != 0) {
            state = isEarly ? EquipState::makeableEarly : EquipState::makeable;
        }
        equip.setnState(state);
        if (state == EquipState::held || state == EquipState::makeable) bRedPointUsable = true;
    }
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    // With each slot worn, the red point depends on whether a next quality exists. The sum is
    // taken in 64 bits, so it can't overflow.
    if (isAllWorn && player.getSolrSoldierQuality(nTemplateId, bounded(nQuality + 1LL))) bRedPointUsable = true;
}

KovEquip* KovArms::getEquipByIndex(int slot) { return lookUp(equips_, slot); }

void KovArms::putonEquip(int slot) {
    // An unknown slot is logged and changes nothing.
    if (KovEquip* equip = getEquipByIndex(slot)) return equip->setnState(EquipState::worn);
    engine::logWarning("solider: %s equip index = %d is empty,why?", sInstanceID.c_str(), slot);
}

void KovArms::ActivateSoldierSkill(int templateId, int index) {
    bool isKnown = false;
    for (KovSoldierSkill& skill : vSoldierSkills) {
        const KovSoldierTempSkill* base = skill.getpTempSkill();
        // Skills without a template are passed over here, so their null pointer is not followed.
        if (!base || base->getnTempSkillId() != templateId || skill.getnSkillIndex() != index) continue;
        skill.setbIsActivate(true);
        isKnown = true;
    }
    if (!isKnown) engine::logWarning("配置表出错啦");
}
