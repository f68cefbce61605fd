#pragma once
#include <map>

#include "Classes/framework/data/DataManager.h"
#include "Classes/pvp/tower/KovTowerFieldData.h"

namespace RuvEntity {
class CMD_TOWER_STC_FIELDINFO;
class CMD_TOWER_STC_TOWERINFO;
class CMD_TOWER_STC_TOWERRESETCOUNT;
}  // namespace RuvEntity

// The tower's fields and the player's way up. Each changed field is told by "MSG_Tower_UpdateField" with its id, and
// then "MSG_Tower_UpdatePlayer" or, after the last box, "MSG_Tower_PassCustom"; a whole list is taken in silence.
// "MSG_Tower_UpdateResets" tells of the resets that are left.
class KovPvpTowerManager : public Singleton<KovPvpTowerManager> {
public:
    void init();  // a step of loading

    // By id. They stay in their places for as long as the login lasts.
    const std::map<int, KovTowerFieldData>& GetAllFieldData() const { return mapFieldData; }
    const KovTowerFieldData* GetFieldDataFromId(int id) const;  // or null

    // Where the player stands: at which field (0 after the last), and whether at its building or at its box.
    int GetFieldIdFromCurStatus() const;
    bool GetBuildTypeFtomCurStatus() const;
    engine::Point GetPointFromFiledData(int id) const;  // (0, 0) unless he stands there

    void challenge(int fieldId);  // with the tower's formation; the battle then starts by itself

    KOV_READONLY(bool, bRewardTowerCoin)  // the boxes of this climb hold some
    KOV_READONLY(int, nCurResetCount)     // left today
    KOV_READONLY(TowerHardLevel, nHardLevel)
    KOV_READONLY(bool, bSenierEnable)
    KOV_READONLY(int, nTowerCoin)

private:
    using PointLists = std::map<int, KovTowerFieldData::Points>;

    void loadFields();
    void ResetFieldsData();
    void initPvpTowerData(const RuvEntity::CMD_TOWER_STC_TOWERINFO& message);
    void updateTowerFields(const RuvEntity::CMD_TOWER_STC_FIELDINFO& message);
    void updateRestCount(const RuvEntity::CMD_TOWER_STC_TOWERRESETCOUNT& message);
    void ResetCTimesEveryday();

    std::map<int, KovTowerFieldData> mapFieldData;
    PointLists mapPointList, mapWarFog;
    std::map<int, int> mapVipResetTimes;
};

inline KovPvpTowerManager& pvpTower() { return *KovPvpTowerManager::sharedInstance(); }
