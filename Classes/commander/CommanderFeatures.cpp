/*
 * Fills the commander's entries in the shared features table, so that other code can open these
 * screens without including their classes. The entries hold functions, and no screen is built
 * here, so this has to run before the entries are used.
 */
#include "Classes/commander/CommanderFeatures.h"

#include "Classes/commander/KovCommanderLayer.h"
#include "Classes/commander/levels/KovCMDLevelUpLayer.h"
#include "Classes/commander/levels/KovOpenHintLayer.h"
#include "Classes/commander/skills/KovCmdScienceSkillLayer.h"
#include "Classes/commander/soldiers/KovForbearLayer.h"
#include "Classes/commander/soldiers/KovSoldierInfoLayer.h"
#include "Classes/commander/soldiers/KovSoldierRecruitLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/main/KovMainButtonId.h"

void addCommanderFeatures() {
    features().hub[KovMainButtonId::commander].create = KovCommanderLayer::create;
    features().hub[KovMainButtonId::scienceSkills].create = KovCmdScienceSkillLayer::create;
    features().hub[KovMainButtonId::soldiers].create = KovSoldierRecruitLayer::create;
    // create builds the view but doesn't show it, so this entry pushes it too.
    features().soldierInfo = [](const std::string& guid) { scenes().pushView(KovSoldierInfoLayer::create(guid)); };
    features().levelUp = KovCMDLevelUpLayer::show;
    features().openHint = KovOpenHintLayer::show;
    features().traderHint = KovOpenHintLayer::showTrader;
    features().backFromTechBattle = KovForbearLayer::reopen;
}
