#pragma once
#include <functional>
#include <vector>

#include "Classes/battle/rules/Outcome.h"
#include "engine/nodes/Node.h"
#include "engine/text/Label.h"

class FormBar;
class HudSwitch;
class KovRootUILayer;
class LootBar;
class SkillBar;
struct HudCorner;

// What lies over a battle, on the device layer: clock, counters, energy, and the player's buttons. The tech tutorial
// has the pause button alone, and every call here is harmless then.
class BattleHud : public engine::Object {
public:
    // Of the battle whose units have just been placed on `field`.
    static BattleHud* create(engine::Node& field, std::function<void()> pausePressed);
    bool init(engine::Node& field, std::function<void()> pausePressed);
    void remove();
    void ResetBUILayerZorder();

    void restoreAutoBattle();  // if the last battle left it on
    void setPaused(bool isPaused);
    void pointAtSkill(int slot, int guideMenuId);

    void showClock(int seconds);
    void showWave();
    void showEnergy();
    void showForm();  // both toggles as the commander is now
    void UpdateAutoFreeSkillTitle(int slot);
    void onSelfCommanderDeadEvent();
    void UpdateMoneyUILabel();
    void onDropItemsEvent(const std::vector<int>& items, engine::Point onField);

    std::vector<SkillCoolDown> coolDowns() const;  // of the science skills, by slot

    BattleHud();

protected:
    ~BattleHud() override;

private:
    KovRootUILayer* addLayer(const HudCorner& corner);
    void addPauseButton(std::function<void()> pressed);
    void CreateBattleUI(engine::Node& field);
    void addClock();
    void addSpeedSwitch(engine::Node& layer);
    void addAutoSwitch(engine::Node& layer);

    void onAddSpeedMenuPress();
    void onChangeAutoBattle();
    void setAutoBattle(bool isOn);
    void onShowSkillGuide();

    std::vector<engine::Ref<KovRootUILayer>> layers_;
    engine::Ref<engine::Label> pTimeLabel, pBatchLabel;
    engine::Ref<LootBar> loot_;
    engine::Ref<SkillBar> skills_;
    engine::Ref<FormBar> forms_;
    engine::Ref<HudSwitch> speedSwitch_, pBAItem;  // no automatic battle without the second
};
