#pragma once
#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/BattleEffects.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/overlays/KovCFSkillShowLayer.h"
#include "Classes/framework/screens/KovBaseModalLayer.h"
#include "Classes/framework/screens/KovBaseScene.h"

// Where the manager's battle is fought: the landscape, the units on it, and the timers that drive them through the
// waves to the result. The buttons are the HUD's and what flies is the effects'.
class KovBattleScene : public KovBaseScene, private BattleStage {
public:
    static KovBattleScene* create();  // of the battle that the manager has prepared
    bool init();

    void onEnter() override;
    void onExit() override;
    void willShow() override;
    void willHide() override;

private:
    // --- building, and leaving ---
    void addLandscape();
    void loadStorySound();
    void unloadStorySound();
    void LoadBattleUnits(bool withOwn);
    void addSide(const KovBattleManager::Side& side, bool isOwn);
    bool giveWayToUrgentPopup();  // answers whether there is one to wait for
    void onMenuPause();
    void onRecvPauseOpt(int choice);
    void ExitBattle() override;

    // --- for the units and the manager ---
    BattleEffects& effects() override { return *effects_; }
    void onCommanderFreeSkill(const KovCommanderUnit& commander, float seconds, const std::string& animation) override;
    void onCommanderDead(const KovCommanderUnit& commander) override;
    void onEnergyChanged() override { hud_->showEnergy(); }
    void onFormSettled() override { hud_->showForm(); }
    void UpdateAutoFreeSkillTitle(int slot) override { hud_->UpdateAutoFreeSkillTitle(slot); }
    void onDropItemsEvent(const std::vector<int>& items, engine::Point at) override {
        hud_->onDropItemsEvent(items, at);
    }
    void UpdateMoneyUILabel() override { hud_->UpdateMoneyUILabel(); }
    void showStory(const KovStoryData& line, int index) override;
    void showTechStep(const KovTechStepData& step) override;
    void pointAtSkill(int slot, int guideMenuId) override { hud_->pointAtSkill(slot, guideMenuId); }
    void ResetBUILayerZorder() override { hud_->ResetBUILayerZorder(); }

    // --- time and waves ---
    void StartBattle();
    void UpdateBattleFrameTick();
    void onBattleFrame();
    void onUnitDeadEvent() override { judge(false); }
    void judge(bool isTimeUp);
    void OnNextBatchEvent();
    void onGoNextBatch();
    void onGuideEnter() override;
    void onGuideExit() override;
    void onFSRemoveLayer();
    void holdOrGoOn();

    // --- the end ---
    void EndBattle(KovBattleResult result);
    void ShowEndResultLayer(KovBattleResult result);
    void keepLeftovers(const KovCommanderUnit& commander);
    SideReport reportOwnSide();
    SideReport reportRivals();

    static constexpr int kWaveSeconds = 90;

    BattleType nBattleType = BattleType::chapter;
    engine::Ref<engine::Node> pBBGMoveLayer, pMoveLayer;  // the far landscape, and the field with all that is on it
    engine::Ref<BattleEffects> effects_;
    engine::Ref<BattleHud> hud_;
    engine::Ref<KovCFSkillShowLayer> pCFSSLayer;
    engine::Weak<KovBasePopupLayer> talk_;     // a line of the story
    engine::Weak<KovBaseModalLayer> blocker_;  // while the first battle runs by itself
    std::vector<int> voices_;

    int nTimeIndex = kWaveSeconds;
    bool bGuidePaused = false, showsCloseUp_ = false;

    int nSCLeftEnergy = 0, nRCLeftEnergy = 0;  // of the commanders, also of fallen ones
    std::vector<SkillCoolDown> rivalCoolDowns_;
};
