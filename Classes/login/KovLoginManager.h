#pragma once
#include <string>
#include <vector>

#include "Classes/framework/DataManager.h"
#include "Classes/login/KovLoginData.h"

namespace RuvEntity {
class CMD_LG_CTG_LOGIN;
class CMD_LG_LTC_LATESTLOGININFO;
class CMD_LG_LTC_SERVERLIST;
}  // namespace RuvEntity
class Request;

// The road from an account to its game server: the login server says who the player is and where he can play, the
// gateway of the server that he chooses lets him in. Each step tells him by itself why it can't go on.
//
// "MSG_LG_Register_Login" follows a login, "MSG_LG_Refresh" and "MSG_LG_ZoneList_Update" each list of servers.
class KovLoginManager : public Singleton<KovLoginManager> {
public:
    static KovLoginManager* getInstance() { return sharedInstance(); }

    KovLoginData* getpLoginData() { return &loginData_; }        // who is logged in
    KovLoginData* getpNewLoginData() { return &newLoginData_; }  // who wants to be

    // --- the login server; false when it can't be reached ---
    bool connectLoginServer(bool anew);
    bool onLogin_Req();
    bool onServerList_Req();

    const std::vector<KovZoneDataGroup>& getvZoneList() const { return pages_; }
    const std::vector<KovZoneData>& getpHistoryData() const { return history_; }  // where he played, the last one first
    static std::string getZoneStateImage(int state);                              // "" for a state without one

    // --- the game server; false when he can't enter ---
    bool connectGameServer();
    bool onLoginGameServer_Req();
    bool reconnect(RuvEntity::CMD_LG_CTG_LOGIN& login);  // and says who comes back

    // --- accounts of the login server's own ---
    bool onQuickRegist_Req();   // gets one that the server makes up; "MSG_LG_RegisterByKeyBtn_Success"
    bool onManualRegist_Req();  // registers who wants to be logged in, and does that

    // --- on this device ---
    void saveAccount();
    void quit();  // forgets who is logged in

private:
    void begin() override;

    bool ask(Request& request);
    void onLogin_Res(const std::string& token);
    void onServerList_Res(const RuvEntity::CMD_LG_LTC_SERVERLIST& list);
    void onServerHistoryList_Res(const RuvEntity::CMD_LG_LTC_LATESTLOGININFO& latest);
    void onLoginServerLost();
    void onLoginGameServer_Res();
    void onRoleState(int status);
    void onDisConnectEvent(int reason);

    KovLoginData loginData_, newLoginData_;
    std::vector<KovZoneDataGroup> pages_;
    std::vector<KovZoneData> history_;
    bool isAsking_ = false;    // the login server owes an answer
    bool hasEntered_ = false;  // the game server knows him, so that he can come back
};
