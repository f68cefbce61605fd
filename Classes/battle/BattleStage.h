#pragma once
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

class BattleEffects;
class KovCommanderUnit;
class KovStoryData;
class KovTechStepData;

// All that the manager, the units and their skills ask of the scene that shows them. Points are those of the layer
// that the units stand on.
class BattleStage {
public:
    virtual BattleEffects& effects() = 0;

    // --- from units ---
    // The close-up of a cast. The field stands still from here until it is over.
    virtual void onCommanderFreeSkill(const KovCommanderUnit& commander, float seconds,
                                      const std::string& animation) = 0;
    virtual void onCommanderDead(const KovCommanderUnit& commander) = 0;
    virtual void onEnergyChanged() = 0;  // of the player's commander, as the next two
    virtual void onFormSettled() = 0;    // a change of form is over, or has come to nothing
    virtual void UpdateAutoFreeSkillTitle(int slot) = 0;
    virtual void onDropItemsEvent(const std::vector<int>& items, engine::Point at) = 0;
    virtual void UpdateMoneyUILabel() = 0;  // a rival has fallen

    // --- from the manager ---
    virtual void onUnitDeadEvent() = 0;  // after each tick: is the wave over?
    virtual void showStory(const KovStoryData& line, int index) = 0;
    virtual void showTechStep(const KovTechStepData& step) = 0;
    virtual void ExitBattle() = 0;

    // --- the first battle ---
    virtual void onGuideEnter() = 0;  // it runs, and takes no touches
    virtual void onGuideExit() = 0;   // it waits for the player
    virtual void pointAtSkill(int slot, int guideMenuId) = 0;
    virtual void ResetBUILayerZorder() = 0;  // what opens from now on covers the buttons

protected:
    ~BattleStage() = default;
};
