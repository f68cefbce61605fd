/*
 * Registers what the game is made of and builds its opening scene. Downloaded resources are put to
 * use before the first texture is asked for, and the feature table is filled before the scene is
 * created.
 */
#include "Classes/Game.h"

#include "Classes/bag/BagFeatures.h"
#include "Classes/battle/BattleFeatures.h"
#include "Classes/campaign/CampaignFeatures.h"
#include "Classes/commander/CommanderFeatures.h"
#include "Classes/economy/EconomyFeatures.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/HelloWorld.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/login/Backdrop.h"
#include "Classes/login/LoginFeatures.h"
#include "Classes/login/update/DownloadedResources.h"
#include "Classes/main/MainFeatures.h"
#include "Classes/player/PlayerFeatures.h"
#include "Classes/pvp/PvpFeatures.h"
#include "Classes/social/SocialFeatures.h"
#include "Classes/ui/UiFeatures.h"
#include "engine/draw/Texture.h"

// Everybody who fills `features()`, from the ground up.
static void addFeatures() {
    // This only stores the step; the sound effects load when the step is run.
    features().loadingSteps["KovSoundManager"] = [] { KovSoundManager::sharedInstance()->initSoundEffectRes(); };
    addPlayerFeatures();
    addUiFeatures();
    addLoginFeatures();
    addBattleFeatures();
    addMainFeatures();
    addCampaignFeatures();
    addBagFeatures();
    addCommanderFeatures();
    addEconomyFeatures();
    addPvpFeatures();
    addSocialFeatures();
}

engine::Node* startGame() {
    DownloadedResources::use();
    engine::textures().get(kLoginBackdrop);  // decoded while all else begins
    // Emptied first, so that a second start doesn't carry over entries from the one before.
    features() = {};
    addFeatures();
    return HelloWorld::createScene();
}
