#include "Classes/login/KovLoginManager.h"

#include <cstdlib>
#include <iterator>
#include <map>

#include "Classes/Network/KovNetwork.h"
#include "Classes/Network/Request.h"
#include "Classes/framework/Device.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/KovJsonManager.h"
#include "Classes/framework/KovPlatInterface.h"
#include "Classes/framework/KovSceneManager.h"
#include "Classes/framework/Text.h"
#include "character.pb.h"
#include "engine/app/Platform.h"
#include "engine/base/Notifications.h"
#include "errorcode.pb.h"
#include "login.pb.h"

using namespace engine;
using namespace RuvEntity;

constexpr int kLoginPort = 8002;  // unless the setting names another

// States of a game server.
constexpr int kRecommended = 5, kOpened = 6, kReviewed = 7;

static void showError(const std::string& id) { features().errorBox(text(id), {}); }

void KovLoginManager::begin() {
    observe<CMD_LG_LTC_SERVERLIST>(this, [this](const auto& list) { onServerList_Res(list); });
    observe<CMD_LG_LTC_LATESTLOGININFO>(this, [this](const auto& latest) { onServerHistoryList_Res(latest); });
    notifications().observe(this, "network_connection_error", [this](Object*) { onLoginServerLost(); });

    observe<CMD_LG_GTC_LOGIN>(
        this, [this](const auto&) { onLoginGameServer_Res(); },
        [](int result, const auto&) {
            scenes().endWithMessage(text("System_Warning_3", result));
            return true;
        });
    observe<CMD_CRT_STC_STATUS>(
        this, [this](const auto&) { onRoleState(Success); },
        [this](int status, const auto&) {
            onRoleState(status);
            return true;
        });
    observe<CMD_LG_GTC_CLOSECONNECTION>(this, [this](const auto& notice) { onDisConnectEvent(notice.reason()); });
}

// --- the login server ---

bool KovLoginManager::connectLoginServer(bool anew) {
    KovNetwork& network = *KovNetwork::sharedInstance();
    if (anew) network.disconnect();
    std::string host = platform().setting("server");
    int port = kLoginPort;
    if (const size_t colon = host.rfind(':'); colon != std::string::npos) {
        port = std::atoi(host.c_str() + colon + 1);
        host.resize(colon);
    }
    if (network.connect(host, port, false)) return true;
    showError("ConnectError");
    return false;
}

bool KovLoginManager::ask(Request& request) {
    isAsking_ = connectLoginServer(false) && request.send();
    return isAsking_;
}

void KovLoginManager::onLoginServerLost() {
    const bool isLoginServer = !KovNetwork::sharedInstance()->getbIsGSEnvironment();
    if (isLoginServer && std::exchange(isAsking_, false)) showError("ConnectError");
}

bool KovLoginManager::onLogin_Req() {
    if (newLoginData_.getsAccount().empty()) return false;
    CMD_LG_CTL_LOGIN login;
    login.set_account(newLoginData_.getsAccount());
    login.set_password(newLoginData_.getsPassword());
    login.set_devicecode(GetDeviceMacAddress());
    login.set_appcode(GetAppID());
    const auto refused = [this](int result, const auto&) {
        static const char* const kReasons[] = {"LOGIN_PSWD_Error",         "LOGIN_Account_Error",
                                               "LOGIN_Account_Lock",       "LOGIN_Account_Lock",
                                               "LOGIN_Account_Data_Error", "LOGIN_Account_Timeout"};
        isAsking_ = false;
        if (result >= 1 && result <= static_cast<int>(std::size(kReasons))) showError(kReasons[result - 1]);
        return true;
    };
    return ask(request(this, login)
                   .answer<CMD_LG_LTC_LOGIN>([this](const auto& reply) { onLogin_Res(reply.token()); }, refused));
}

void KovLoginManager::onLogin_Res(const std::string& token) {
    loginData_ = newLoginData_;
    saveAccount();
    loginData_.setsToken(token);
    onServerList_Req();
    notifications().post("MSG_LG_Register_Login");
}

bool KovLoginManager::onServerList_Req() {
    CMD_LG_CTL_SERVERLIST list;
    list.set_account(loginData_.getsAccount());
    list.set_packname(GetAppID());
    list.set_version(GetAppVersionName());
    return ask(request(this, list).answer(LG_LTC_LATESTLOGININFO, [] {}));  // which follows the list
}

void KovLoginManager::onServerList_Res(const CMD_LG_LTC_SERVERLIST& list) {
    pages_.clear();
    history_.clear();
    for (const PageInfo& page : list.pages()) {
        KovZoneDataGroup& group = pages_.emplace_back();
        group.setsTabName(page.pagename());
        for (const ServerInfo& server : page.servers()) {
            if (server.state() == kReviewed) scenes().setbIsAppstoreAudit(true);
            KovZoneData zone;
            zone.setnServerId(server.serverid());
            zone.setsServerName(server.name());
            zone.setsServerIp(server.gateip());
            zone.setnServerPort(server.gateport());
            zone.setnServerState(server.state());
            zone.setsTips(server.tips());
            group.pushZoneData(zone);
        }
    }
}

void KovLoginManager::onServerHistoryList_Res(const CMD_LG_LTC_LATESTLOGININFO& latest) {
    isAsking_ = false;
    std::map<int, const KovZoneData*> zones;  // of two pages with one number the last wins
    const KovZoneData* chosen = nullptr;
    for (const KovZoneDataGroup& page : pages_) {
        for (const KovZoneData& zone : page.getvZoneList()) {
            zones[zone.getnServerId()] = &zone;
            const int state = zone.getnServerState();
            if (state == kRecommended || state == kOpened || state == kReviewed) chosen = &zone;
        }
    }
    history_.clear();
    for (const int id : latest.serverlist()) {
        if (const auto known = zones.find(id); known != zones.end()) history_.push_back(*known->second);
    }
    if (!history_.empty()) chosen = &history_.front();
    if (chosen) loginData_.chooseServer(*chosen);
    notifications().post("MSG_LG_Refresh");
    notifications().post("MSG_LG_ZoneList_Update");
}

std::string KovLoginManager::getZoneStateImage(int state) {
    switch (state) {
        case KovZoneData::kClosed:
            return "Login_Maintain.png";
        case 2:
            return "Login_HOT.png";
        case 3:
            return "Login_Full.png";
        case kRecommended:
            return "Login_Recommend.png";
        case 1:
        case kOpened:
        case kReviewed:
            return "Login_NEWS.png";
    }
    return {};
}

// --- the game server ---

bool KovLoginManager::connectGameServer() {
    if (loginData_.getsServerIp().empty() || loginData_.getnServerPort() == 0) return false;
    KovNetwork& network = *KovNetwork::sharedInstance();
    network.disconnect();
    return network.connect(loginData_.getsServerIp(), loginData_.getnServerPort(), true);
}

static void identify(CMD_LG_CTG_LOGIN& login, const KovLoginData& data) {
    login.set_token(data.getsToken());
    login.set_deviceid(GetDeviceMacAddress());
    login.set_platid(GetAppID());
    login.set_clientos(GetAppVersionName());
}

bool KovLoginManager::onLoginGameServer_Req() {
    if (loginData_.getnServerState() == KovZoneData::kClosed) {
        scenes().EndLoading();
        features().toast(text("LOGIN_UnOpen", loginData_.getsServerInfo()));
        return false;
    }
    if (!connectGameServer()) {
        showError("ConnectError");
        return false;
    }
    hasEntered_ = false;
    CMD_LG_CTG_LOGIN login;
    identify(login, loginData_);
    login.set_reconnect(false);
    saveAccount();
    return request(this, login).answer(CRT_STC_STATUS, [] {}).send();
}

bool KovLoginManager::reconnect(CMD_LG_CTG_LOGIN& login) {
    if (!hasEntered_ || !connectGameServer()) return false;
    identify(login, loginData_);
    return true;
}

// The server goes on unasked, so nobody else would notice if it didn't.
static void awaitMore() {
    KovNetwork& network = *KovNetwork::sharedInstance();
    network.setnLastMsgcode(LG_CTG_LOGIN);
    network.setbNeedCheck(true);
}

void KovLoginManager::onLoginGameServer_Res() {
    awaitMore();
    if (!scenes().getbIsReConnecting()) return;
    scenes().setbIsReConnecting(false);
    scenes().SetWaitNetLayer(false);
}

void KovLoginManager::onRoleState(int status) {
    hasEntered_ = true;
    if (status != Character_NotHave) return awaitMore();
    scenes().setvOldResList(scenes().getvNewResList());
    scenes().setvNewResList(KovJsonManager::sharedInstance()->GetResListFromResType(ResourceType::commanderScene));
    const auto loaded = [] {
        KovPlatInterface::sharedInstance()->customEvent("create_character");
        features().commanderScene();
    };
    scenes().StartLoading(this, loaded, scenes().getvNewResList(), true, false);
}

// A line that stayed open would be lost later, and the way back would throw out whoever plays there now.
void KovLoginManager::onDisConnectEvent(int reason) {
    KovNetwork& network = *KovNetwork::sharedInstance();
    network.disconnect();
    network.setbIsGSEnvironment(false);
    scenes().endWithMessage(text("Disconnect_error_" + std::to_string(reason)));
}
