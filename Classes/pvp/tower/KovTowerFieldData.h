#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/player/units/KovCommander.h"
#include "engine/base/Geometry.h"

namespace RuvEntity {
class TowerFieldInfo;
}

// Both have the numbers of the protocol.
enum class TowerFieldStatus { disable, able, hasReward, close };
enum class TowerHardLevel { normal, senior };

struct KovTowerSoldierData {
    int nTempleteId = 0, nLevel = 0, nStar = 0, nQuality = 0, nMaxHp = 0, nCurHp = 0;
};

// A floor of the tower: its place on the map and what its box holds, from the table; who defends it, from the server.
// Places are design pixels of the map.
class KovTowerFieldData {
public:
    using Points = std::vector<engine::Point>;

    void ResetFieldData();
    void UpdateTowerFieldinfo(const RuvEntity::TowerFieldInfo& info);

    KOV_PROPERTY(int, nTowerFieldId)
    KOV_PROPERTY(int, nBuildIconId)
    KOV_PROPERTY(engine::Point, tBuildPos)
    KOV_PROPERTY(engine::Point, tRewardPos)
    // Null where the table names none.
    KOV_PROPERTY(const Points*, pBuildPaths)
    KOV_PROPERTY(const Points*, pRewardPaths)
    KOV_PROPERTY(const Points*, pWarFogPaths)
    // Dollars before `towerDollars`, and tower coins.
    KOV_PROPERTY(int, nRCoin)
    KOV_PROPERTY(int, nRTowerCoin)
    KOV_PROPERTY(int, nSeniorRCoin)
    KOV_PROPERTY(int, nSeniorRTowerCoin)

    KOV_READONLY(TowerFieldStatus, nStatus)
    KOV_READONLY(std::string, sCommanderName)
    KOV_READONLY(int, nCommanderLv)
    KOV_READONLY(std::string, sCommanderIconId)
    KOV_READONLY(int, nCommanderMaxHp)
    KOV_READONLY(int, nCommanderCurHp)
    KOV_READONLY(int, nCommanderId)
    KOV_READONLY(int, nCInitType)  // a RuvEntity::CommanderFormType
    KOV_READONLY(std::vector<KovTowerSoldierData>, vSoldierList)
    KOV_READONLY(std::vector<RCTempSSkill>, vSkills)
};

// What the table's dollars are worth to a commander of this level. In whole numbers, so that the preview and the
// server agree to the dollar.
int towerDollars(int dollars, int level);
