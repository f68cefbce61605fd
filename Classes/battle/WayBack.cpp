/*
 * Leads out of a battle to the screen that it was started from. Leaving for good loads the main
 * scene's resources and pops the scenes in the loader's callback, while fighting again pops them
 * at once. Both ways end with the check for the trader.
 */
#include "Classes/battle/WayBack.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "engine/base/Notifications.h"

// He may have come during the fight.
static void checkForTrader() { engine::notifications().post("MSG_SHOP_CheckTemporaryShop"); }

static void onLoadCMainSceneRes(BattleType type, bool hasReported) {
    const Features& ways = features();
    // The battle's scene goes first, so that the way back starts from the scene beneath it.
    scenes().popScene();
    if (type == BattleType::chapter) scenes().popToView(KovLayerIndex::battleField);
    if (type == BattleType::dungeon) scenes().popToView(KovLayerIndex::dungeon);
    if (type == BattleType::arena) ways.backFromArena();
    if (type == BattleType::tower) ways.backFromTower(hasReported);
    if (type == BattleType::mine) ways.backFromMine();
    if (type == BattleType::tech) ways.backFromTechBattle();
    checkForTrader();
}

void leaveBattle(BattleType type, bool hasReported) {
    scenes().setvNewResList(KovJsonManager::sharedInstance()->GetResListFromResType(ResourceType::mainScene));
    // Type and report are captured by value, since the callback may run after this function has
    // returned.
    scenes().StartLoading(
        scenes().getCurrentScene(), [=] { onLoadCMainSceneRes(type, hasReported); }, scenes().getvNewResList(), true,
        true);
}

void leaveToFightAgain() {
    scenes().popScene();
    scenes().popToView(KovLayerIndex::bfDetail);
    checkForTrader();
}
