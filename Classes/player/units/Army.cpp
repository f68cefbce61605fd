/*
 * Keeps the player's soldiers in step with the server and answers questions about them. A message
 * replaces, adds or refills entries of one map keyed by guid, and then `updateArmyState` works out
 * afresh what each soldier can do and tells the listeners. Objects are reused by guid, so pointers
 * to a soldier that remains still hold after a full list. Queries walk the map and thus answer in
 * guid order.
 */
#include "Classes/player/units/Army.h"

#include <algorithm>
#include <utility>

#include "Classes/framework/data/Lookup.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "soldier.pb.h"

void Army::onSoldierListEvent(const RuvEntity::CMD_SOLR_STC_SOLDIERINFO& message) {
    enum Kind { changed, added, all };
    // A full list is dealt with here as a whole; the loop below then matches neither kind and does
    // nothing.
    if (message.isupdate() == all) ResetArms(message);
    for (const auto& info : message.soldier_list()) {
        if (message.isupdate() == changed) UpdateSoldier(info);
        if (message.isupdate() == added) InsertArms(info)->setbShowNew(true);
    }
    updateArmyState();
}

void Army::ResetArms(const RuvEntity::CMD_SOLR_STC_SOLDIERINFO& message) {
    // The old map lives until the end of this method, so soldiers can be taken over from it. Those
    // that the message doesn't name are let go with it.
    const auto before = std::exchange(soldiers_, {});
    for (const auto& info : message.soldier_list()) {
        const std::string& guid = info.battle_info().guid();
        KovArms& soldier = *(soldiers_[guid] = before.count(guid) ? before.at(guid).get() : new KovArms);
        // A reused object still carries its marks for battle, mining, retirement and newness,
        // which `setSoldierValue` doesn't reset.
        soldier.clearMarks();
        soldier.setSoldierValue(info);
    }
}

KovArms* Army::InsertArms(const RuvEntity::SoldierInfo& info) {
    // For an unknown guid this makes an empty reference, filled on the next line. A known one
    // keeps its object and is merely refilled.
    const auto [entry, isNew] = soldiers_.try_emplace(info.battle_info().guid());
    if (isNew) entry->second = new KovArms;
    entry->second->setSoldierValue(info);
    return entry->second;
}

void Army::UpdateSoldier(const RuvEntity::SoldierInfo& info) {
    KovArms* const soldier = GetArmsByInstanceId(info.battle_info().guid());
    // The copy has to be taken before `setSoldierValue` overwrites the soldier in place. An
    // unknown guid clears it, so that no stale soldier is compared.
    pPreArms = soldier ? new KovArms(*soldier) : nullptr;
    if (!soldier) return engine::logWarning("KovProtagonistManager::UpdateSoldier error&&&&&&&&&");
    soldier->setSoldierValue(info);
}

void Army::updateArmyState() {
    bArmyUpdate = false;
    for (const auto& [guid, soldier] : soldiers_) {
        // `updateEquip` has to come first, as it sets the `bRedPointUsable` that is read next.
        soldier->updateEquip();
        if (soldier->getbRedPointUsable()) bArmyUpdate = true;
    }
    engine::notifications().post("MSG_SLOR_Updated");
    engine::notifications().post("MSG_SLOR_ListUpdate");
}

void Army::remove(const std::string& guid) {
    if (!soldiers_.count(guid)) return;
    // Posted before the soldier is erased, so that listeners can still find it by its guid.
    engine::notifications().post("MSG_SLOR_Delete1", engine::Value::create(guid));
    soldiers_.erase(guid);
}

KovArms* Army::GetArmsByInstanceId(const std::string& guid) const { return lookUp(soldiers_, guid, nullptr); }

// Several soldiers can share a template; the one with the lowest guid is returned.
KovArms* Army::GetArmsById(int templateId) const {
    for (const auto& [guid, soldier] : soldiers_) {
        if (soldier->getnTemplateId() == templateId) return soldier;
    }
    return nullptr;
}

int Army::getSoldierCountById(int templateId) const {
    return static_cast<int>(std::count_if(soldiers_.begin(), soldiers_.end(), [templateId](const auto& entry) {
        return entry.second->getnTemplateId() == templateId;
    }));
}

std::vector<KovArms*> Army::GetArms() const {
    std::vector<KovArms*> soldiers;
    for (const auto& [guid, soldier] : soldiers_) soldiers.push_back(soldier);
    return soldiers;
}

std::vector<std::string> Army::GetAllSoliderIcons() const {
    std::vector<std::string> icons;
    for (const auto& [guid, soldier] : soldiers_) {
        const SolrBaseSoldier* base = soldier->getpBaseData();
        if (!base || std::find(icons.begin(), icons.end(), base->getsIcon()) != icons.end()) continue;
        icons.push_back(base->getsIcon());
    }
    return icons;
}

std::vector<const SolrBaseSoldier*> Army::GetToRecruitSoldier() const {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    // Goes from the soldier's id and source star to the star record, and from its item to the bag.
    // A gap anywhere on the way counts as holding none.
    const auto holdsFragment = [&player](const SolrBaseSoldier& soldier) {
        const KovSolrSoldierStar* star = player.GetStarTemplate(soldier.getnSoldierId(), soldier.getnSrcStar());
        const KovProp* fragment = star ? KovPropManager::sharedInstance()->getPropById(star->getnItemId()) : nullptr;
        return fragment && fragment->getnCount() > 0;
    };
    std::vector<const SolrBaseSoldier*> soldiers;
    for (const auto& [id, soldier] : player.allSoldiers()) {
        // Only type 1 without an owned soldier qualifies. A hidden one, with `getnHide()` other
        // than 0, also needs a fragment in the bag.
        if (soldier.getnType() != 1 || GetArmsById(id)) continue;
        if (soldier.getnHide() == 0 || holdsFragment(soldier)) soldiers.push_back(&soldier);
    }
    return soldiers;
}

bool Army::IsHaveNewArms() const {
    return std::any_of(soldiers_.begin(), soldiers_.end(),
                       [](const auto& entry) { return entry.second->getbShowNew(); });
}

void Army::ResetAllArmsNonew() {
    for (const auto& [guid, soldier] : soldiers_) soldier->setbShowNew(false);
    engine::notifications().post("MSG_BATTLE_ResetAllArmsNonewFinish");
}
