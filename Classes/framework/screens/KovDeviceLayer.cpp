/*
 * Runs a timer each second and a slower one for the sign of life. Each second the features' ticks
 * come first, then the countdowns, then the watch over an unanswered request, whose wait is
 * counted in KovNetwork. That watch and the spinner's own timer both end in onNetworkTimeout,
 * which passes a message with the request's number to the scene manager.
 */
#include "Classes/framework/screens/KovDeviceLayer.h"

#include <algorithm>

#include "Classes/Network/KovNetwork.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Value.h"
#include "login.pb.h"
#include "msgcode.pb.h"

using namespace engine;

constexpr float kKeepAliveSeconds = 150, kSpinnerSeconds = 60, kGuideDelay = 3;
constexpr int kPatience = 31;  // ticks that a request may wait; the next one gives it up

KovDeviceLayer* KovDeviceLayer::create(float width, float height) { return make<KovDeviceLayer>(Size{width, height}); }

bool KovDeviceLayer::init(Size size) {
    scheduler().every(this, "second", 1, [this](float) { onUpdateFrame(); });
    scheduler().every(this, "keepAlive", kKeepAliveSeconds, [this](float) { onHeartBeat(); });
    return Layer::init(size);
}

void KovDeviceLayer::onUpdateFrame() {
    for (const auto& tick : features().everySecond) tick();
    tickCountDowns();
    watchAnswers();
}

// --- countdowns ---

void KovDeviceLayer::addCountDown(KovCountDown* countDown) {
    if (countDown) vCountDownList.push_back(countDown);
}

void KovDeviceLayer::removeCountDown(KovCountDown* countDown) {
    // Takes out one entry at most; a countdown that was added twice keeps the other.
    const auto found = std::find(vCountDownList.begin(), vCountDownList.end(), countDown);
    if (found != vCountDownList.end()) vCountDownList.erase(found);
}

void KovDeviceLayer::tickCountDowns() {
    // Of owners that went without a word.
    const auto isLost = [](const Ref<KovCountDown>& countDown) {
        // The list must hold the last reference. This is why ticking_ is filled only after this
        // check and cleared at the end: a copy left in it would count as a second owner, and
        // nothing would be dropped.
        return countDown.isOnlyOwner() && countDown->isAbandoned();
    };
    vCountDownList.erase(std::remove_if(vCountDownList.begin(), vCountDownList.end(), isLost), vCountDownList.end());

    ticking_ = vCountDownList;  // one that comes meanwhile waits for the next second
    for (const Ref<KovCountDown>& countDown : ticking_) {
        const auto& list = vCountDownList;
        // An earlier countdown's tick may have removed this one from the list; then it must not
        // tick any more.
        if (std::find(list.begin(), list.end(), countDown) != list.end()) countDown->ticktock();
    }
    ticking_.clear();
}

// --- the connection ---

void KovDeviceLayer::watchAnswers() {
    KovNetwork& network = *KovNetwork::sharedInstance();
    if (!network.getbNeedCheck()) return;
    logInfo("超时 %d", network.getnTimeout());
    // From 0, the ticks 1 to 31 raise the count to 31, and tick 32 gives the request up.
    if (network.getnTimeout() < kPatience) return network.setnTimeout(network.getnTimeout() + 1);

    // Read before the reset below, which sets it to 0.
    const int request = network.getnLastMsgcode();
    network.setbNeedCheck(false);
    network.setnTimeout(0);
    network.setnLastMsgcode(0);
    onNetworkTimeout(request);
}

void KovDeviceLayer::watchSpinner(bool isShown) {
    if (!isShown) return scheduler().cancel(this, "spinner");
    // Taken now, because the number may be reset or replaced before the time is up.
    const int request = KovNetwork::sharedInstance()->getnLastMsgcode();
    scheduler().once(this, "spinner", kSpinnerSeconds, [request] { onNetworkTimeout(request); });
}

void KovDeviceLayer::onNetworkTimeout(int request) { scenes().endWithMessage(text("System_Warning_4", request)); }

void KovDeviceLayer::onHeartBeat() {
    const KovLayerIndex scene = scenes().getCurrentSceneIndex();
    // In other scenes the timer goes on but sends nothing.
    if (scene != KovLayerIndex::mainScene && scene != KovLayerIndex::battleScene) return;
    KovNetwork::sharedInstance()->sendMessage(RuvEntity::CMD_LG_CTG_KEEPALIVE(), RuvEntity::LG_CTG_KEEPALIVE);
}

// --- the tutorial ---

void KovDeviceLayer::onSchBSkillGuideOpt(int menuId) {
    run(sequence({delay(kGuideDelay), call([this, menuId] { onBSkillGuideOpt(menuId); })}));
}

void KovDeviceLayer::onBSkillGuideOpt(int menuId) {
    notifications().post("MSG_NewerGuide_DelayOpt", Value::create(menuId));
}
