#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/login/KovLoginData.h"

namespace RuvEntity {
class CMD_LG_CTG_LOGIN;
class CMD_LG_LTC_LATESTLOGININFO;
class CMD_LG_LTC_SERVERLIST;
}  // namespace RuvEntity
class Request;

// The road from an account to its game server: the login server says who the player is and where to play, the gateway
// of the chosen server opens the game. Each step tells the player by itself why it can't go on.
//
// "MSG_LG_Register_Login" follows a login, "MSG_LG_Refresh" and "MSG_LG_ZoneList_Update" each list of servers.
class KovLoginManager : public Singleton<KovLoginManager> {
public:
    static KovLoginManager* getInstance() { return sharedInstance(); }

    KovLoginData* getpLoginData() { return &loginData_; }        // who is logged in
    KovLoginData* getpNewLoginData() { return &newLoginData_; }  // who wants to be

    // --- what the servers are told of this device ---
    static std::string getDeviceCode();
    static std::string getAppCode();
    static std::string getPlatIid();
    static std::string getClientOS();  // the game's version, whatever the name says

    // --- the login server; false when it can't be reached ---
    bool connectLoginServer(bool anew);
    bool onLogin_Req();
    bool onServerList_Req();

    bool hasServerList() const { return listing_ == Listing::complete; }
    const std::vector<KovZoneDataGroup>& getvZoneList() const { return pages_; }
    const KovZoneHistoryGroup* getpHistoryData() const { return &history_; }
    static std::string getZoneStateImage(int state);  // "" for a state without one

    // --- the game server; false when it can't be entered ---
    bool connectGameServer();
    bool onLoginGameServer_Req();
    bool reconnect(RuvEntity::CMD_LG_CTG_LOGIN& login);  // and says who comes back

    // --- accounts of the login server's own ---
    bool onQuickRegist_Req();   // gets one that the server makes up; "MSG_LG_RegisterByKeyBtn_Success"
    bool onManualRegist_Req();  // registers who wants to be logged in, and does that

    // --- on this device ---
    void saveAccount();
    void quit();  // forgets who is logged in, also in the file

private:
    // How far the game server has let the player in.
    enum class Admission {
        none,   // not yet, or no more: a lost line stays lost
        known,  // the player's data is on its way
        complete,
    };

    // How much of the list of servers has come; the player's history is its second half.
    enum class Listing { none, pages, complete };

    void begin() override;
    void awaitRest(int32_t request);
    void stopAwaiting();

    bool ask(Request& request);
    void onLoginServerLost();
    void onLogin_Res(const std::string& token);
    void changeLogindata() { loginData_ = newLoginData_; }
    void clearZoneDataGroup();
    void onServerList_Res(const RuvEntity::CMD_LG_LTC_SERVERLIST& list);
    void onServerHistoryList_Res(const RuvEntity::CMD_LG_LTC_LATESTLOGININFO& latest);

    void observeGateway();
    void identify(RuvEntity::CMD_LG_CTG_LOGIN& login) const;
    void onLoginGameServer_Res();
    void onSendInfoFinish();
    void onRoleState(int status);
    void onLoadCCSceneRes();
    void onDisConnectEvent(int reason);
    void onLogout(const std::string& why);

    KovLoginData loginData_, newLoginData_;
    std::vector<KovZoneDataGroup> pages_;
    KovZoneHistoryGroup history_;
    bool isAsking_ = false;  // the login server owes an answer
    Listing listing_ = Listing::none;
    Admission admission_ = Admission::none;
};
