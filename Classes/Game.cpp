#include "Classes/Game.h"

#include "Classes/Network/Request.h"
#include "Classes/battle/BattleFeatures.h"
#include "Classes/economy/EconomyFeatures.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/HelloWorld.h"
#include "Classes/framework/KovSceneManager.h"
#include "Classes/framework/KovSoundManager.h"
#include "Classes/login/DownloadedResources.h"
#include "Classes/login/LoginFeatures.h"
#include "Classes/main/MainFeatures.h"
#include "Classes/player/PlayerFeatures.h"
#include "Classes/ui/KovErrorBox.h"
#include "Classes/ui/KovGuideManager.h"
#include "Classes/ui/KovWarningBox.h"
#include "Classes/ui/ShowErrcode.h"

// Everybody who fills `features()`.
static void addFeatures() {
    addPlayerFeatures();
    addBattleFeatures();
    addEconomyFeatures();
    addLoginFeatures();
    addMainFeatures();
    features().loadingSteps["KovGuideManager"] = [] { KovGuideManager::sharedInstance()->init(); };
    features().loadingSteps["KovSoundManager"] = [] { KovSoundManager::sharedInstance()->initSoundEffectRes(); };
}

engine::Node* startGame() {
    DownloadedResources::use();
    features() = {};
    features().toast = KovWarningBox::show;
    features().errorBox = KovErrorBox::show;
    setRequestScreen({[](bool show) { scenes().SetWaitNetLayer(show); },
                      [](int result) { showErrcode(static_cast<RuvEntity::ErrorCode>(result)); }});
    addFeatures();
    return HelloWorld::createScene();
}
