/*
 * Gets an account logged in at the login server and finds out which game server to show. A good
 * login answer makes the new account the current one, saves it and asks for the list of servers.
 * The pages come first and are stored; the history that follows marks the list complete, picks a
 * server and tells the screens. ask() sets isAsking_ while an answer is owed, and a timer under
 * the key kRest watches over answers that come in parts.
 */
#include "Classes/login/KovLoginManager.h"

#include <cstdlib>
#include <iterator>
#include <map>

#include "Classes/Network/KovNetwork.h"
#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/Device.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "engine/app/Platform.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "login.pb.h"

using namespace engine;
using namespace RuvEntity;

constexpr int kLoginPort = 8002;  // unless the setting names another
constexpr float kPatience = 32;   // seconds; as long as any request may take
constexpr const char* kRest = "rest";

static void showError(const std::string& id) { features().errorBox(text(id), {}); }

// These observers outlive single requests, so a list that comes unasked is stored as well.
void KovLoginManager::begin() {
    observe<CMD_LG_LTC_SERVERLIST>(this, [this](const auto& list) { onServerList_Res(list); });
    observe<CMD_LG_LTC_LATESTLOGININFO>(this, [this](const auto& latest) { onServerHistoryList_Res(latest); });
    // Without this the watch would run on after the line has gone, and end the scene with a second
    // message up to 32 seconds later.
    notifications().observe(this, "network_disconnected", [this](Object*) { stopAwaiting(); });
    notifications().observe(this, "network_connection_error", [this](Object*) { onLoginServerLost(); });
    observeGateway();
}

std::string KovLoginManager::getDeviceCode() { return GetDeviceMacAddress(); }
std::string KovLoginManager::getAppCode() { return GetAppID(); }
std::string KovLoginManager::getPlatIid() { return GetAppID(); }
std::string KovLoginManager::getClientOS() { return GetAppVersionName(); }

// Answers on this road come in several messages, and any packet ends the watch over the request. Without this a server
// that fell silent after one would leave the player behind shut doors for ever.
void KovLoginManager::awaitRest(int32_t request) {
    // Cancelling first gives each call the full 32 seconds and leaves one watch, over the request
    // named last.
    stopAwaiting();
    scheduler().once(this, kRest, kPatience, [this, request] { onLogout(text("System_Warning_4", request)); });
}

void KovLoginManager::stopAwaiting() { scheduler().cancel(this, kRest); }

void KovLoginManager::onLogout(const std::string& why) {
    // With Admission::none, reconnect() refuses, so the player has to enter from the beginning.
    admission_ = Admission::none;
    scenes().endWithMessage(why);
}

// --- the login ---

bool KovLoginManager::connectLoginServer(bool anew) {
    KovNetwork& network = *KovNetwork::sharedInstance();
    // A line to a game server is dropped in any case, since the login server needs its own; one to
    // the login server is dropped when the caller wants it anew.
    if (anew || network.getbIsGSEnvironment()) network.disconnect();
    std::string host = platform().setting("server");
    int port = kLoginPort;
    // "host:9000" gives the host "host" and port 9000; "host" alone keeps 8002. The port is read
    // before the resize, which cuts it off.
    if (const size_t colon = host.rfind(':'); colon != std::string::npos) {
        port = std::atoi(host.c_str() + colon + 1);
        host.resize(colon);
    }
    if (network.connect(host, port, false)) return true;
    showError("ConnectError");
    return false;
}

bool KovLoginManager::ask(Request& request) {
    // Nothing is sent when the connection fails. The flag takes the outcome of both steps, so a
    // failed send doesn't leave an answer owed.
    isAsking_ = connectLoginServer(false) && request.send();
    return isAsking_;
}

void KovLoginManager::onLoginServerLost() {
    const bool isLoginServer = !KovNetwork::sharedInstance()->getbIsGSEnvironment();
    // The exchange clears the flag while reading it, so two errors over one request show one box.
    // On a game server's line the flag isn't even read, and the error is left to others.
    if (isLoginServer && std::exchange(isAsking_, false)) showError("ConnectError");
}

bool KovLoginManager::onLogin_Req() {
    // Without an account this returns before it touches the network and shows no message. True
    // means that the request went out, not that the login succeeded.
    if (newLoginData_.getsAccount().empty()) return false;
    CMD_LG_CTL_LOGIN login;
    login.set_account(newLoginData_.getsAccount());
    login.set_password(newLoginData_.getsPassword());
    login.set_devicecode(getDeviceCode());
    login.set_appcode(getAppCode());
    const auto refused = [this](int result, const auto&) {
        static const char* const kReasons[] = {"LOGIN_PSWD_Error",         "LOGIN_Account_Error",
                                               "LOGIN_Account_Lock",       "LOGIN_Account_Lock",
                                               "LOGIN_Account_Data_Error", "LOGIN_Account_Timeout"};
        isAsking_ = false;
        // The server counts its reasons from 1: result 2 reads kReasons[1], "LOGIN_Account_Error".
        // Results 3 and 4 share one text; 0 or 7 lies outside the table and is shown by its
        // number.
        const bool isKnown = result >= 1 && result <= static_cast<int>(std::size(kReasons));
        features().errorBox(isKnown ? text(kReasons[result - 1]) : text("LOGIN_Refused", result), {});
        return true;
    };
    return ask(request(this, login)
                   .answer<CMD_LG_LTC_LOGIN>([this](const auto& reply) { onLogin_Res(reply.token()); }, refused));
}

void KovLoginManager::onLogin_Res(const std::string& token) {
    // The order matters: this copy replaces the whole of loginData_, so the token has to be set
    // after it. Saving and asking for the list both read the account that it brings. isAsking_
    // isn't cleared here because the next request sets it again.
    changeLogindata();
    saveAccount();
    loginData_.setsToken(token);
    onServerList_Req();
    notifications().post("MSG_LG_Register_Login");
}

// --- the list of servers ---

bool KovLoginManager::onServerList_Req() {
    CMD_LG_CTL_SERVERLIST list;
    list.set_account(loginData_.getsAccount());
    list.set_packname(GetAppID());
    list.set_version(GetAppVersionName());
    // onServerHistoryList_Res() takes the same two steps, so it doesn't matter which of them runs
    // first.
    const auto ended = [this] {
        isAsking_ = false;
        stopAwaiting();
    };
    // The history follows the list. Both have lasting observers; the list ends the wait only when it is damaged.
    return ask(request(this, list).refusal<CMD_LG_LTC_SERVERLIST>().answer(LG_LTC_LATESTLOGININFO, ended));
}

void KovLoginManager::clearZoneDataGroup() {
    pages_.clear();
    history_ = {};
}

static KovZoneData zoneOf(const ServerInfo& server) {
    KovZoneData zone;
    zone.setnServerId(server.serverid());
    zone.setnType(server.type());
    zone.setnServerZone(server.zone());
    zone.setsServerName(server.name());
    zone.setsServerIp(server.gateip());
    zone.setnServerPort(server.gateport());
    zone.setnServerState(server.state());
    zone.setsTips(server.tips());
    return zone;
}

void KovLoginManager::onServerList_Res(const CMD_LG_LTC_SERVERLIST& list) {
    // The history is still to come, so a list that was asked for gets a new watch; one that wasn't
    // gets none.
    if (isAsking_) awaitRest(LG_CTL_SERVERLIST);
    // Until the history turns this into Listing::complete, hasServerList() stays false.
    listing_ = Listing::pages;
    clearZoneDataGroup();
    for (const PageInfo& page : list.pages()) {
        // The reference holds until the next page is added, because a growing vector may move its
        // groups.
        KovZoneDataGroup& group = pages_.emplace_back();
        group.setsTabName(page.pagename());
        group.setnIndex(page.sortid());
        for (const ServerInfo& server : page.servers()) {
            // One server in this state is enough to set the flag, and the loop doesn't clear it
            // for the others.
            if (server.state() == ServerState::inReview) scenes().setbIsAppstoreAudit(true);
            group.pushZoneData(zoneOf(server));
        }
    }
}

static bool isOffered(int state) {
    // Servers in other states, such as busy or full ones, stay in the list but aren't proposed to
    // a player without a history.
    return state == ServerState::recommended || state == ServerState::opened || state == ServerState::inReview;
}

void KovLoginManager::onServerHistoryList_Res(const CMD_LG_LTC_LATESTLOGININFO& latest) {
    isAsking_ = false;
    stopAwaiting();
    // A history that comes without its pages leaves the listing as it was.
    if (listing_ == Listing::pages) listing_ = Listing::complete;

    // The last one wins: of two pages that list one number, and of the servers on offer.
    std::map<int, const KovZoneData*> zones;
    const KovZoneData* offered = nullptr;
    for (const KovZoneDataGroup& page : pages_) {
        for (const KovZoneData& zone : page.getvZoneList()) {
            // The map and offered point into pages_, which must not change before this method is
            // through with them. If two pages list server 7, the later page's entry stays.
            zones[zone.getnServerId()] = &zone;
            if (isOffered(zone.getnServerState())) offered = &zone;
        }
    }
    std::vector<KovZoneData> played;
    for (const int id : latest.serverlist()) {
        // The server's order is kept and unknown numbers are dropped: a history of 9, 4, 2 where
        // no page lists 9 becomes 4, 2, and 4 is chosen below.
        if (const auto known = zones.find(id); known != zones.end()) played.push_back(*known->second);
    }
    // This may point into played, so it is used before the vector is moved away. With neither a
    // history nor a server on offer the earlier choice stands.
    if (const KovZoneData* chosen = played.empty() ? offered : &played.front()) loginData_.chooseServer(*chosen);
    history_.setvZoneList(std::move(played));
    // Posted last, so that whoever listens finds the pages, the history and the choice in place.
    notifications().post("MSG_LG_Refresh");
    notifications().post("MSG_LG_ZoneList_Update");
}

std::string KovLoginManager::getZoneStateImage(int state) {
    switch (state) {
        case ServerState::closed:
            return "Login_Maintain.png";
        case ServerState::busy:
            return "Login_HOT.png";
        case ServerState::full:
            return "Login_Full.png";
        case ServerState::recommended:
            return "Login_Recommend.png";
        case ServerState::fresh:
        case ServerState::opened:
        case ServerState::inReview:
            return "Login_NEWS.png";
    }
    // An empty name tells the server list to draw no badge.
    return {};
}
