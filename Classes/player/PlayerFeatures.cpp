/*
 * Registers the loading steps of the player's units, items and purchases, and the hook through
 * which others offer stamina. Nothing is loaded here: each step is a function that looks up its
 * singleton when the step runs.
 */
#include "Classes/player/PlayerFeatures.h"

#include "Classes/framework/Features.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/player/items/KovPropManager.h"

void addPlayerFeatures() {
    // It has to be a reference; steps added to a copy would be lost.
    auto& steps = features().loadingSteps;
    steps["Property_SkillAndSoldier"] = [] { player().initProperty(); };
    steps["Battle_AbilityPrototype"] = [] { player().initBattleAbilityPrototype(); };
    steps["Cmad_Commander"] = [] { player().initCmadCommander(); };
    steps["Solr_Soldier"] = [] { player().initSolrSoldier(); };
    steps["Solr_SoldierStar"] = [] { player().initStarProperty(); };
    steps["Prop_ItemEquipment"] = [] { player().initEquip(); };
    steps["Solr_SoldierQuality"] = [] { player().initSoldierQuality(); };
    steps["Solr_SoldierLevelConfig"] = [] { player().initSoldierExp(); };
    steps["Solr_SoldierLevelReward"] = [] { player().initSoldierLevelReward(); };
    steps["Solr_SoldierQualityReward"] = [] { player().initSoldierQualityReward(); };
    steps["Solr_SoldierStarReward"] = [] { player().initStarPropertyReward(); };
    steps["Stamina_NeedGoldConfig"] = [] { player().initStaminaCostTemplate(); };
    steps["Stamina_EachLevelConfig"] = [] { player().initStaminaEachLevel(); };
    steps["Stamina_LevelUpConfig"] = [] { player().initStaminaLevelUp(); };
    steps["CMD_OpenHintConfig"] = [] { player().initOpenHintConfig(); };
    steps["CMD_LevelOpenHint"] = [] { player().initLevelHint(); };
    steps["KovPropManager"] = [] { KovPropManager::sharedInstance()->init(); };
    steps["KovCommandManager"] = [] { KovCommandManager::sharedInstance()->init(); };
    // This step also subscribes to the server's VIP and recharge messages, so the manager hears
    // none of them before it has run.
    steps["KovRechargeManager"] = [] { KovRechargeManager::sharedInstance()->init(); };
    // The hook only opens the question. The purchase is requested once the player has agreed, and
    // may still be refused.
    features().buyStamina = [] { player().onLackOfStamina(); };
}
