/*
 * Keeps the lineups that the player has chosen and finds the form in which a commander fights. A
 * message from the server replaces the general lineup whole; its form goes into the commander's
 * record, where formIn looks it up when a battle begins. The tower's lists are only pruned here,
 * of retired soldiers and of those without health.
 */
#include "Classes/battle/Formations.h"

#include <algorithm>

#include "Classes/battle/FormationStore.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "battle.pb.h"
#include "engine/base/Notifications.h"

// The attack form is the default. The tower has one id for both sides, while a rival in the arena
// or the mine has his own. A tutorial takes the base data as it is.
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

void Formations::take(const RuvEntity::FormationInfo& info) {
    const Lineup lineup = lineupOf(info.commanderform(), {info.soldierlist().begin(), info.soldierlist().end()},
                                   {info.skilllist().begin(), info.skilllist().end()});
    vSelfLandDatas = lineup.ground;
    vSelfSkyDatas = lineup.sky;
    vSelScienceSkills = lineup.skills;
    player().GetCommander()->setnTemplateId_BAttack(lineup.form);
    // Posted last, so that listeners find the new rows, skills and form together.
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
        // A guid that finds no soldier is not down and stays in the list.
        return soldier && soldier->getfPreTowerHp() < kNothing;
    };
    for (auto* list : {&vSelfLandDatas_pvp_tower, &vSelfSkyDatas_pvp_tower}) {
        list->erase(std::remove_if(list->begin(), list->end(), isDown), list->end());
    }
}
