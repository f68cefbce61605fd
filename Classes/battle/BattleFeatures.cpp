/*
 * Registers the hooks through which features() reaches battles; battle() is called when a hook
 * runs, not while registering.
 */
#include "Classes/battle/BattleFeatures.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/scene/KovBattleScene.h"
#include "Classes/framework/Features.h"

void addBattleFeatures() {
    features().loadingSteps["KovBattleManager"] = [] { battle().init(); };
    features().firstBattle = [] { battle().NativeStartGuideBattle(); };
    features().battleScene = KovBattleScene::create;
}
