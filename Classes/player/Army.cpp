/*
 * Keeps the player's soldiers by guid and brings them in line with what the server sends. A
 * message replaces the list, changes soldiers or adds some; afterwards the equipment and the red
 * point are worked out anew and the listeners are told. The rest are queries over the same map,
 * which run in the order of the guids. The map owns the soldiers, and the pointers handed out are
 * borrowed from it.
 */
#include "Classes/player/Army.h"

#include <algorithm>

#include "Classes/player/KovPropManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "soldier.pb.h"

void Army::onSoldierListEvent(const RuvEntity::CMD_SOLR_STC_SOLDIERINFO& message) {
    enum Kind { changed, added, all };
    // A full list is dealt with here alone, since the loop below acts just on changed and added
    // ones.
    if (message.isupdate() == all) replaceAll(message);
    for (const auto& info : message.soldier_list()) {
        if (message.isupdate() == changed) UpdateSoldier(info);
        // Soldiers that arrive one by one are marked as new, while those of a full list are not.
        if (message.isupdate() == added) InsertArms(info)->setbShowNew(true);
    }
    updateArmyState();
}

// Rebuilds the map but keeps the objects of soldiers that are still listed, so that pointers to
// them stay valid. With A and B before and B and C sent, B is reused, C is created, and A is
// released when the old map goes out of scope.
void Army::replaceAll(const RuvEntity::CMD_SOLR_STC_SOLDIERINFO& message) {
    std::map<std::string, engine::Ref<KovArms>> before;
    before.swap(soldiers_);
    for (const auto& info : message.soldier_list()) {
        if (auto known = before.extract(info.battle_info().guid())) {
            KovArms& soldier = *known.mapped();
            // These marks belong to the client's earlier state and would otherwise outlive the new
            // list.
            soldier.setbIsInBattle(false);
            soldier.setbIsInMining(false);
            soldier.setbSelected(false);
            soldier.setbToBeRetire(false);
            soldier.setbShowNew(false);
            // Moves the map node itself, so InsertArms finds the soldier under its guid and
            // refreshes it instead of making another.
            soldiers_.insert(std::move(known));
        }
        InsertArms(info);
    }
}

KovArms* Army::InsertArms(const RuvEntity::SoldierInfo& info) {
    // For an unknown guid this puts a null entry into the map, which the next line fills.
    engine::Ref<KovArms>& soldier = soldiers_[info.battle_info().guid()];
    if (!soldier) soldier = new KovArms;
    soldier->setSoldierValue(info);
    soldier->updateSoliderEquipAndSkill(info);
    // Comes after the values are set, because the instance id is read from the soldier.
    engine::notifications().post("MSG_RECONECT_ResetBUData", engine::Value::create(soldier->getsInstanceID()));
    return soldier;
}

void Army::UpdateSoldier(const RuvEntity::SoldierInfo& info) {
    KovArms* soldier = GetArmsByInstanceId(info.battle_info().guid());
    if (!soldier) return engine::logWarning("KovProtagonistManager::UpdateSoldier error&&&&&&&&&");
    // The copy has to be taken before the new values go in, so that the former state can still be
    // compared. It holds one soldier, the last one updated.
    preArms_ = new KovArms(*soldier);
    soldier->setSoldierValue(info);
    soldier->updateSoliderEquipAndSkill(info);
}

void Army::updateArmyState() {
    // Starts from false and is raised by a single soldier with a usable red point. It is settled
    // before the notices go out, so their listeners read the new value.
    bArmyUpdate = false;
    for (const auto& [guid, soldier] : soldiers_) {
        soldier->updateEquip();
        if (soldier->getbRedPointUsable()) bArmyUpdate = true;
    }
    engine::notifications().post("MSG_SLOR_Updated");
    engine::notifications().post("MSG_SLOR_ListUpdate");
}

void Army::remove(const std::string& guid) {
    if (!soldiers_.count(guid)) return;
    // Posted before the soldier is erased, so that listeners can still look him up. An unknown
    // guid posts nothing.
    engine::notifications().post("MSG_SLOR_Delete1", engine::Value::create(guid));
    soldiers_.erase(guid);
}

KovArms* Army::GetArmsByInstanceId(const std::string& guid) const {
    const auto found = soldiers_.find(guid);
    return found == soldiers_.end() ? nullptr : found->second.get();
}

// Several soldiers can share a template; this gives the one with the lowest guid, or null.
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

// Gives every icon once, in the order in which it is first met. Soldiers without base data are
// passed over.
std::vector<std::string> Army::GetAllSoliderIcons() const {
    std::vector<std::string> icons;
    for (const auto& [guid, soldier] : soldiers_) {
        const SolrBaseSoldier* base = soldier->getpBaseData();
        if (!base || std::find(icons.begin(), icons.end(), base->getsIcon()) != icons.end()) continue;
        icons.push_back(base->getsIcon());
    }
    return icons;
}

// Lists the kinds of soldier that the player lacks and may be shown. A hidden kind appears as soon
// as he holds one fragment of it.
std::vector<const SolrBaseSoldier*> Army::GetToRecruitSoldier() const {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    const auto holdsFragment = [&player](const SolrBaseSoldier& soldier) {
        // The fragment is the item named by the star template for the soldier's source star. If
        // template or item is not found, he counts as having none.
        const KovSolrSoldierStar* star = player.GetStarTemplate(soldier.getnSoldierId(), soldier.getnSrcStar());
        const KovProp* fragment = star ? KovPropManager::sharedInstance()->getPropById(star->getnItemId()) : nullptr;
        return fragment && fragment->getnCount() > 0;
    };
    std::vector<const SolrBaseSoldier*> soldiers;
    for (const auto& [id, soldier] : player.allSoldiers()) {
        // Leaves out other types and kinds that the army already has.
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
    // Posted even when no soldier was marked as new.
    engine::notifications().post("MSG_BATTLE_ResetAllArmsNonewFinish");
}
