// The way into the chosen game server, back into it, and out of it.
#include "Classes/Network/KovNetwork.h"
#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/KovPlatInterface.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "character.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "errorcode.pb.h"
#include "login.pb.h"

using namespace engine;
using namespace RuvEntity;

constexpr float kDoorsOpen = 0.5f;  // seconds; a toast would fade behind them
constexpr int kOtherReason = 0;     // for a close that the schema doesn't know

void KovLoginManager::observeGateway() {
    const auto refused = [this](int result, const auto&) {
        onLogout(text("System_Warning_3", result));
        return true;
    };
    const auto otherStatus = [this](int status, const auto&) {
        onRoleState(status);
        return true;
    };
    const auto created = [this](const auto&) { awaitRest(CRT_CTS_CREATE); };
    observe<CMD_LG_GTC_LOGIN>(
        this, [this](const auto&) { onLoginGameServer_Res(); }, refused);
    observe<CMD_CRT_STC_STATUS>(
        this, [this](const auto&) { onRoleState(Success); }, otherStatus);
    observe<CMD_CRT_STC_CREATE>(this, created, Silently());
    observe(this, CRT_STC_SendInfoFinish, [this] { onSendInfoFinish(); });
    observe<CMD_LG_GTC_CLOSECONNECTION>(
        this, [this](const auto& notice) { onDisConnectEvent(notice.has_reason() ? notice.reason() : kOtherReason); });
}

bool KovLoginManager::connectGameServer() {
    KovNetwork& network = *KovNetwork::sharedInstance();
    if (loginData_.hasGateway()) {
        network.disconnect();
        if (network.connect(loginData_.getsServerIp(), loginData_.getnServerPort(), true)) return true;
    }
    logInfo("KovLoginManager::connectGameServer error");
    return false;
}

void KovLoginManager::identify(CMD_LG_CTG_LOGIN& login) const {
    login.set_token(loginData_.getsToken());
    login.set_deviceid(getDeviceCode());
    login.set_platid(getPlatIid());
    login.set_clientos(getClientOS());
}

bool KovLoginManager::onLoginGameServer_Req() {
    if (loginData_.getnServerState() == ServerState::closed) {
        scenes().EndLoading();
        const std::string words = text("LOGIN_UnOpen", loginData_.getsServerInfo());
        scheduler().once(this, "closed", kDoorsOpen, [words] { features().toast(words); });
        return false;
    }
    if (!connectGameServer()) {
        scenes().EndLoading();
        features().errorBox(text("ConnectError"), {});
        return false;
    }
    admission_ = Admission::none;
    CMD_LG_CTG_LOGIN login;
    identify(login);
    login.set_reconnect(false);
    logInfo("KovLoginManager::onLoginGameServer_Req");
    saveAccount();
    awaitRest(LG_CTG_LOGIN);
    return request(this, login).answer(CRT_STC_STATUS, [] {}).send();  // which follows the gateway's own answer
}

// Only a first login is told whether there is a commander, so one that broke before that has to begin again.
bool KovLoginManager::reconnect(CMD_LG_CTG_LOGIN& login) {
    if (admission_ == Admission::none || !connectGameServer()) return false;
    identify(login);
    awaitRest(LG_CTG_LOGIN);
    return true;
}

static void endReconnect() {
    if (!scenes().getbIsReConnecting()) return;
    scenes().setbIsReConnecting(false);
    scenes().SetWaitNetLayer(false);
}

void KovLoginManager::onLoginGameServer_Res() {
    admission_ == Admission::complete ? stopAwaiting() : awaitRest(LG_CTG_LOGIN);
    endReconnect();
}

void KovLoginManager::onSendInfoFinish() {
    if (admission_ == Admission::known) admission_ = Admission::complete;
    stopAwaiting();
    endReconnect();  // who gets his data is in, whatever became of the gateway's answer
}

void KovLoginManager::onRoleState(int status) {
    if (status == Success) {
        admission_ = Admission::known;
        return;
    }
    stopAwaiting();
    if (status != Character_NotHave) return;  // the player's manager tells what is wrong

    admission_ = Admission::complete;
    scenes().setvNewResList(KovJsonManager::sharedInstance()->GetResListFromResType(ResourceType::commanderScene));
    const auto loaded = [this] { onLoadCCSceneRes(); };
    scenes().StartLoading(this, loaded, scenes().getvNewResList(), true, false);
}

void KovLoginManager::onLoadCCSceneRes() {
    KovPlatInterface::sharedInstance()->customEvent("create_character");
    features().commanderScene();
}

// Coming back would throw out whoever plays on this account now, and that device would do the same.
void KovLoginManager::onDisConnectEvent(int reason) { onLogout(text("Disconnect_error_" + std::to_string(reason))); }
