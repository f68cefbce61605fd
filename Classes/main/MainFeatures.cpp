/*
 * Plugs the main scene into the shared feature table, through which others open it and ask about
 * it. `openMainScene` gathers the needed files and starts loading, with `onLoadMainSceneRes` as
 * the callback that builds the scene and shows the city. The remaining entries serve the hub's
 * buttons and the steps of loading.
 */
#include "Classes/main/MainFeatures.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/main/KovMainChallengeLayer.h"
#include "Classes/main/KovMainScene.h"
#include "Classes/main/city/CityFormation.h"
#include "Classes/main/marquee/KovMarqueeManager.h"
#include "Classes/main/profile/KovProtagonistLayer.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Notifications.h"

// What the scene draws with, and the figures of those who stand in the city.
static std::vector<std::string> filesOfMainScene() {
    std::vector<std::string> files = KovJsonManager::sharedInstance()->GetResListFromResType(ResourceType::mainScene);
    // Units that share a skeleton put its file on the list more than once; a guid without a unit
    // adds none.
    for (const CityPlace& place : placeFormation()) {
        KovUnitData* const unit = KovProtagonistManager::sharedInstance()->GetUnitDataByInstanceId(place.guid);
        if (unit) files.push_back(unit->GetSkeletonFile());
    }
    return files;
}

void onLoadMainSceneRes() {
    scenes().SetWaitNetLayer(false);
    KovMainScene* const scene = KovMainScene::create();
    // The city goes into a scene that already stands, and the news of red points comes last, when
    // both are there to hear it.
    scenes().switchScene(scene);
    scene->showMainView();
    scenes().EndLoading();
    engine::notifications().post("MSG_Public_Update_RedPoint");
}

static void openMainScene() {
    const bool isNew = scenes().getCurrentSceneIndex() == KovLayerIndex::commanderScene;
    scenes().setvNewResList(filesOfMainScene());
    scenes().StartLoading(KovProtagonistManager::sharedInstance(), onLoadMainSceneRes, scenes().getvNewResList(), true,
                          isNew);
}

static bool isMenuOpen() {
    const auto* const scene = dynamic_cast<KovMainScene*>(scenes().getCurrentScene());
    // The cast gives null for any other scene, and a menu that still slides counts as not open.
    return scene && scene->isMenuOpen();
}

void addMainFeatures() {
    features().mainScene = openMainScene;
    features().profile = KovProtagonistLayer::show;
    features().isMainMenuOpen = isMenuOpen;
    features().hub[KovMainButtonId::challenge].create = KovMainChallengeLayer::create;
    features().hub[KovMainButtonId::commander].hasNotify = [] {
        return KovCommandManager::sharedInstance()->getbCommandPoint();
    };
    features().hub[KovMainButtonId::soldiers].hasNotify = [] {
        return KovProtagonistManager::sharedInstance()->getbArmyUpdate();
    };
    // This stores the step alone; `init` runs when the loading gets to it.
    features().loadingSteps["KovMarqueeManager"] = [] { KovMarqueeManager::sharedInstance()->init(); };
}
