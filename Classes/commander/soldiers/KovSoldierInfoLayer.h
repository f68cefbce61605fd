#pragma once
#include <optional>
#include <string>
#include <vector>

#include "Classes/commander/retiring/RetireReward.h"
#include "Classes/commander/soldiers/ArmySheets.h"
#include "Classes/framework/screens/KovBaseView.h"

class KovArms;
class SoldierEffects;
class SoldierPages;
class SoldierPanel;
class StarBar;

// One of the player's soldiers, and all that makes him stronger: gear, quality, stars, levels. He retires here, too.
// The view keeps only his guid, and does nothing once he has gone.
class KovSoldierInfoLayer : public KovBaseView {
public:
    // Arrows page through `guids`, his own among them; without any he is shown alone. Null unless the player has him.
    static KovSoldierInfoLayer* create(const std::string& guid, std::vector<std::string> guids = {});
    bool init(const std::string& guid, std::vector<std::string> guids);

    void willShow() override;

private:
    // Who has been asked to retire, as long as there was still a soldier to look at.
    struct Leaving {
        std::string guid, name;
        RetireReward reward;
    };
    using Handler = void (KovSoldierInfoLayer::*)(KovArms& soldier);

    KovArms* soldier() const;
    std::function<void()> onSoldier(Handler handler);  // calls it while he is there

    void initBG();
    void initBtn(engine::Node* panel);
    void initLeftRightBtn();
    void turnPage(int by);
    void refreshUI(KovArms& soldier);
    void onPropUpdate(KovArms& soldier);
    void showButtons(KovArms& soldier);

    // KovSoldierInfoLayerActions.cpp
    void observeAnswers();
    static bool wearsAll(KovArms& soldier);
    static bool hasNextQuality(const KovArms& soldier);
    static bool mayGainStar(const KovArms& soldier);
    static bool mayRetire(KovArms& soldier);
    void onQualityUpBtnClick(KovArms& soldier);
    void onStarUpBtnClick(KovArms& soldier);
    void onLevelUpBtnClick(KovArms& soldier);
    void onXunLianShuAddBtnClick(KovArms& soldier);
    void onEquipmentClick(int slot);
    void onRetiredBtnClick(KovArms& soldier);
    KovArms* soldierBefore() const;
    void onQualityUpSuccess(KovArms& soldier);
    void onStarUpSuccess(KovArms& soldier);
    void onEquipMentPutOnSuccess(KovArms& soldier);
    void onRetired_Success();

    ArmySheets sheets_;
    std::string sInstanceId;
    std::vector<std::string> vInstanceIds;
    int nSelectedEquip = 0;  // the slot that was tapped last
    std::optional<Leaving> leaving_;
    bool isStale_ = false;  // he has changed while the view was covered

    SoldierPanel* pEquipPanel = nullptr;
    StarBar* pStarBar = nullptr;
    SoldierPages* pages_ = nullptr;
    SoldierEffects* effects_ = nullptr;
    engine::Node *pQualityUpButton = nullptr, *pStarUpButton = nullptr, *pRetireButton = nullptr;
};
