#pragma once
#include <string>
#include <vector>

#include "Classes/battle/BattleType.h"
#include "Classes/framework/data/Property.h"

namespace RuvEntity {
class CMD_BATTLE_STC_FORMATION;
class FormationInfo;
}  // namespace RuvEntity
class CmadBaseCommander;
class KovCommander;

// The form that a commander has chosen for this type of battle; null when the tables lack it.
const CmadBaseCommander* formIn(BattleType type, KovCommander& commander, bool isOwn);

// Whom the player has chosen for each kind of battle: units by their guids, on the ground and in the sky, and science
// skills by their places. The server keeps the first formation, the tower's lasts as long as the login.
class Formations {
public:
    void UpdateFromationData(const RuvEntity::CMD_BATTLE_STC_FORMATION& message);
    void onRetired_Success(const std::string& guid);
    void RemoveTowerZeroHpArms();  // soldiers whom the tower has left no health

    // Campaign, and every battle without a formation of its own.
    KOV_READONLY(std::vector<int>, vSelScienceSkills)
    KOV_PROPERTY(std::vector<std::string>, vSelfLandDatas)
    KOV_PROPERTY(std::vector<std::string>, vSelfSkyDatas)
    // Tower.
    KOV_PROPERTY(std::vector<int>, vSelScienceSkills_pvp_tower)
    KOV_PROPERTY(std::vector<std::string>, vSelfLandDatas_pvp_tower)
    KOV_PROPERTY(std::vector<std::string>, vSelfSkyDatas_pvp_tower)

private:
    void take(const RuvEntity::FormationInfo& info);
};
