/*
 * Gives a test the player's tables, the pack's or small ones of its own, and builds soldiers as a
 * server would send them. `writeTable` has to come before `load`, which runs the loading steps one
 * by one. The data managers are ended before the engine's own teardown.
 */
#include "tests/player/PlayerTest.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/player/PlayerFeatures.h"
#include "engine/files/Files.h"

void PlayerTest::TearDown() {
    DataManager::endAll();
    EngineTest::TearDown();
}

void PlayerTest::writeTable(const std::string& name, const std::string& rows) {
    engine::writeFile(folder() + "i18n/Data/JsonData/" + name + ".json", "{\"data\":[" + rows + "]}");
    engine::files().addSearchPath(folder());
}

void PlayerTest::load() {
    addPlayerFeatures();
    // The steps run in the order of this list, with the two managers last; `at` throws for a name
    // that is not registered.
    for (const char* step :
         {"Property_SkillAndSoldier", "Battle_AbilityPrototype", "Cmad_Commander", "Solr_Soldier", "Solr_SoldierStar",
          "Prop_ItemEquipment", "Solr_SoldierQuality", "Solr_SoldierLevelConfig", "Solr_SoldierLevelReward",
          "Solr_SoldierQualityReward", "Solr_SoldierStarReward", "Stamina_NeedGoldConfig", "Stamina_EachLevelConfig",
          "Stamina_LevelUpConfig", "CMD_OpenHintConfig", "CMD_LevelOpenHint", "KovPropManager", "KovCommandManager"}) {
        features().loadingSteps.at(step)();
    }
}

RuvEntity::SoldierInfo PlayerTest::soldier(const std::string& guid, int templateId, int quality, int level) {
    RuvEntity::SoldierInfo info;
    RuvEntity::BattleInfo& battle = *info.mutable_battle_info();
    battle.set_guid(guid);
    battle.set_prototypeid(static_cast<uint32_t>(templateId));
    battle.set_quality(static_cast<uint32_t>(quality));
    battle.set_level(static_cast<uint32_t>(level));
    // The quality is sent twice; a test that wants the two to differ changes one afterwards.
    info.set_quality(quality);
    return info;
}
