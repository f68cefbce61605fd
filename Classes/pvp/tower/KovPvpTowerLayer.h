#pragma once
#include <map>

#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"
#include "Classes/pvp/tower/KovTowerItem.h"
#include "engine/widgets/ScrollView.h"

namespace RuvEntity {
class CMD_TOWER_STC_FETCHREWARD;
}

// The tower's map: a road past the building and the box of each field, with fog over what lies ahead. The screen keeps
// its own idea of where the player stands, and when the manager's differs, a figure walks there.
class KovPvpTowerLayer : public KovBaseView {
public:
    static KovPvpTowerLayer* create();
    bool init();

    void setParamFromNext(KovLayerIndex next, const ParamMap&) override;
    void onExit() override;

private:
    void initBG();
    void initTowerMap();
    void addField(const KovTowerFieldData& field, int index);
    void ResetTower();  // all of it anew
    void ResetTowerMap();
    void ChangeHardLv();
    KovTowerItem* GetTowerItemFromID(int id, bool isBuild) const;  // or null

    void updateStatus();
    void StartBrotherRun(const KovTowerFieldData::Points* path);
    void UpdatePlayerPos();
    void UpdateJiantouPos();

    void onBuildingClicked(const KovTowerFieldData& field, int index);
    void onBoxClicked(const KovTowerFieldData& field);
    void onGetReward(const KovTowerFieldData& field, const RuvEntity::CMD_TOWER_STC_FETCHREWARD& reply);
    void onDownHardLv();

    HeldSheets sheets_{"Image/Tower/Tower_UI.plist"};
    engine::Ref<engine::ScrollView> pScrollView;
    engine::Ref<engine::Sprite> pPlayer, pJiantouIcon, pHardLvIcon;
    KovMovableSprite* pHardLvItem = nullptr;
    std::map<int, KovTowerItem*> vBuildList, vRewardList;  // by field

    int nPlayerInFieldId = 0;
    bool bPlayerInBuildType = true;
    const KovTowerFieldData::Points* pCurPlayerPaths = nullptr;  // null unless the figure walks
    size_t nCurPathIndex = 0;
};

void backToTower(bool hasReported);  // from one of its battles
