#include "Classes/battle/Formations.h"

#include <algorithm>

#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "battle.pb.h"
#include "engine/base/Notifications.h"

static KovProtagonistManager& player() { return *KovProtagonistManager::sharedInstance(); }

const CmadBaseCommander* formIn(BattleType type, KovCommander& commander, bool isOwn) {
    const CmadBaseCommander* const own = commander.getpBaseData();
    if (!own || isTutorial(type)) return own;
    int id = commander.getnTemplateId_BAttack();
    if (type == BattleType::tower) id = commander.getnTemplateId_BPvpTower();
    if (type == BattleType::arena && !isOwn) id = commander.getnTemplateId_BPvpdef();
    if (type == BattleType::mine && !isOwn) id = commander.getnTemplateId_BPvpMine();
    return player().GetCommanderById(id);
}

// The last one wins: there is one for all.
void Formations::UpdateFromationData(const RuvEntity::CMD_BATTLE_STC_FORMATION& message) {
    for (const RuvEntity::FormationInfo& info : message.formations()) take(info);
}

// What the player doesn't have is left out.
void Formations::take(const RuvEntity::FormationInfo& info) {
    vSelfLandDatas.clear();
    vSelfSkyDatas.clear();
    vSelScienceSkills.clear();
    const auto place = [this](const std::string& guid, const UnitTemplate* base) {
        if (base && base->getnSpace() == UnitTemplate::kGround) vSelfLandDatas.push_back(guid);
        if (base && base->getnSpace() == UnitTemplate::kSky) vSelfSkyDatas.push_back(guid);
    };

    KovCommander& commander = *player().GetCommander();
    if (const CmadBaseCommander* own = commander.getpBaseData()) {
        const int form = KovCommandManager::GetCTempIdFromCType(info.commanderform(), own->getnGender());
        commander.setnTemplateId_BAttack(form);
        place(commander.getsInstanceID(), player().GetCommanderById(form));
    }
    for (const std::string& guid : info.soldierlist()) {
        if (KovArms* soldier = player().GetArmsByInstanceId(guid)) place(guid, soldier->getpBaseData());
    }
    for (const uint32_t id : info.skilllist()) {
        const int index = KovCommandManager::sharedInstance()->getSkillIndexByTemplateId(static_cast<int>(id));
        if (index >= 0) vSelScienceSkills.push_back(index);
    }
    engine::notifications().post("MSG_BATTLE_UpdateFormation");
}

// Only from the tower's formation: the server sends its own anew.
void Formations::onRetired_Success(const std::string& guid) {
    for (auto* list : {&vSelfLandDatas_pvp_tower, &vSelfSkyDatas_pvp_tower}) {
        list->erase(std::remove(list->begin(), list->end(), guid), list->end());
    }
}

void Formations::RemoveTowerZeroHpArms() {
    constexpr float kNothing = 0.00001f;
    const auto isDown = [](const std::string& guid) {
        const KovArms* soldier = player().GetArmsByInstanceId(guid);
        return soldier && soldier->getfPreTowerHp() < kNothing;
    };
    for (auto* list : {&vSelfLandDatas_pvp_tower, &vSelfSkyDatas_pvp_tower}) {
        list->erase(std::remove_if(list->begin(), list->end(), isDown), list->end());
    }
}
