// The way into a login, through the loading screen, and the way back.
#include "Classes/Network/KovNetwork.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/loading/KovLoadingLayer.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "login.pb.h"
#include "msgcode.pb.h"

using namespace engine;

constexpr int kMostReconnects = 3;    // in a row; the first one at once
constexpr float kReconnectPause = 2;  // seconds
constexpr float kSteadyLine = 10;     // seconds; a line that is lost sooner was a failed try, even if it was answered
constexpr const char *kNextTry = "nextTry", *kYoungLine = "youngLine", *kLastBox = "lastBox";

// --- loading ---

// Each step may build on those before it.
static const char* const kLoadingOrder[] = {
    "Property_SkillAndSoldier", "Battle_AbilityPrototype",
    "Cmad_Commander",           "Solr_Soldier",
    "Solr_SoldierStar",         "Prop_ItemEquipment",
    "Solr_SoldierQuality",      "Solr_SoldierLevelConfig",
    "Solr_SoldierLevelReward",  "Solr_SoldierQualityReward",
    "Solr_SoldierStarReward",   "Stamina_NeedGoldConfig",
    "Stamina_EachLevelConfig",  "Stamina_LevelUpConfig",
    "CMD_OpenHintConfig",       "CMD_LevelOpenHint",
    "KovPropManager",           "KovDungeonsManager",
    "KovBattleManager",         "KovArenaManager",
    "KovRechargeManager",       "KovPvpTowerManager",
    "KovTaskManager",           "KovCommandManager",
    "KovMailManager",           "KovShopManager",
    "KovDollarFactoryManager",  "KovTakeCardManager",
    "KovSignManager",           "KovActivityManager",
    "KovGuideManager",          "KovSoundManager",
    "KovRandomMosterManager",   "KovGuildManager",
    "KovMiningManager",         "KovMarqueeManager",
};

KovSceneManager::Steps KovSceneManager::initPublicRes() {
    Steps steps;
    for (const char* name : kLoadingOrder) {
        const auto* step = lookUp(features().loadingSteps, name);
        if (!step || !*step || stepsDone_.count(name)) continue;
        steps.push_back([this, name, run = *step] {
            if (stepsDone_.insert(name).second) run();
        });
    }
    return steps;
}

void KovSceneManager::StartLoading(Object* target, std::function<void()> callback, std::vector<std::string> files,
                                   bool finishWhenDone, bool showProgress) {
    loadingLayer().start({std::move(files), {}, target, std::move(callback), finishWhenDone, showProgress});
}

void KovSceneManager::StartLoadingEx(Object* target, std::function<void()> callback, Steps steps, bool finishWhenDone,
                                     bool showProgress) {
    loadingLayer().start({{}, std::move(steps), target, std::move(callback), finishWhenDone, showProgress});
}

KovLoadingLayer& KovSceneManager::loadingLayer() {
    if (!pLoadingLayer) {
        pLoadingLayer = KovLoadingLayer::create();
        pDeviceLayer->addChild(pLoadingLayer, DeviceZ::loading);
    }
    return *pLoadingLayer;
}

void KovSceneManager::EndLoading() {
    if (pLoadingLayer) pLoadingLayer->finish();
}

// --- the way back ---

void KovSceneManager::openLoginScene() {
    vNewResList = KovJsonManager::sharedInstance()->GetResListFromResType(ResourceType::loginScene);
    if (features().loginScene) switchScene(features().loginScene());
}

void KovSceneManager::backToLoginScene() {
    finishTransition();
    const auto leaving = vSceneList;
    for (const Ref<KovBaseScene>& scene : leaving) {
        removeAllPopups(*scene);
        scene->willHide();
        scene->removeFromParent();
    }
    vSceneList.clear();
    uncover();
    ShowAutoUpdateLayer(false);
    DataManager::endAll();
    pDeviceLayer->removeAllCountDowns();  // their owners live until the frame ends
    KovNetwork::destroy();
    KovSoundManager::sharedInstance()->StopBGMusic();
    stepsDone_.clear();
    stopReconnecting();
    scheduler().cancel(this, kLastBox);
    openLoginScene();
}

void KovSceneManager::uncover() {
    finishTransition();
    SetWaitNetLayer(false);
    ShowBlockLayer(false);
    if (pLoadingLayer) pLoadingLayer->cancel();
    while (!vModalLayerList.empty()) popModalLayer();
}

void KovSceneManager::endWithMessage(const std::string& words) {
    // A line that stayed open could be lost behind the box, and be made again.
    KovNetwork::sharedInstance()->disconnect();
    KovNetwork::sharedInstance()->setbIsGSEnvironment(false);
    stopReconnecting();
    features().errorBox(words, onNetworkError);

    // Other code may close the box or open a screen over it. That code has to finish before its scene is taken away.
    const Weak<KovBasePopupLayer> box(getCurrentPopupLayer());
    if (!box) return;
    scheduler().everyFrame(this, kLastBox, [this, box](float) {
        if (!box || placeOf(box.get()) != currentPlace()) onNetworkError();
    });
}

void KovSceneManager::onNetworkError() { scenes().backToLoginScene(); }

// --- a lost connection ---

void KovSceneManager::onNetworkDisconnected() {
    if (!KovNetwork::sharedInstance()->getbIsGSEnvironment()) return;  // the login screen sees to its own
    // Nothing could answer while time stands still, and the spinner would lie over the panel that ends the pause.
    if (director().isPaused()) return scheduler().once(this, kNextTry, 0, [this] { onNetworkDisconnected(); });
    const bool hasHeld = !bIsReConnecting && !scheduler().isScheduled(this, kYoungLine);
    if (hasHeld) reconnects_ = 0;
    const bool isCreating = getCurrentSceneIndex() == KovLayerIndex::commanderScene;
    if (isCreating || reconnects_ >= kMostReconnects) return endWithMessage(text("System_Warning_1"));
    if (reconnects_ == 0) return reconnect();
    SetWaitNetLayer(true);
    bIsReConnecting = true;
    scheduler().once(this, kNextTry, kReconnectPause, [this] { reconnect(); });
}

void KovSceneManager::reconnect() {
    scheduler().cancel(this, kNextTry);
    RuvEntity::CMD_LG_CTG_LOGIN login;
    login.set_msgcode(RuvEntity::LG_CTG_LOGIN);
    login.set_reconnect(true);
    const bool isConnected = features().reconnect(login);
    if (!isConnected || !KovNetwork::sharedInstance()->sendMessage(login, RuvEntity::LG_CTG_LOGIN))
        return endWithMessage(text("System_Warning_1"));
    logInfo("重新连接GameServer......");
    SetWaitNetLayer(true);
    bIsReConnecting = true;
    ++reconnects_;
    scheduler().once(this, kYoungLine, kSteadyLine, [] {});
}

void KovSceneManager::stopReconnecting() {
    bIsReConnecting = false;
    for (const char* timer : {kNextTry, kYoungLine}) scheduler().cancel(this, timer);
}
