#include "Classes/Game.h"

#include "Classes/Network/Request.h"
#include "Classes/battle/BattleFeatures.h"
#include "Classes/economy/EconomyFeatures.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/HelloWorld.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/LoginFeatures.h"
#include "Classes/login/update/DownloadedResources.h"
#include "Classes/main/MainFeatures.h"
#include "Classes/player/PlayerFeatures.h"
#include "Classes/ui/boxes/KovErrorBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/boxes/ShowErrcode.h"
#include "Classes/ui/guide/KovGuideManager.h"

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
