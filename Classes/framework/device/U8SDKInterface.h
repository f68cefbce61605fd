#pragma once
#include <string>

#include "engine/base/Object.h"

// The channel's answer to a login.
struct U8LoginResult : engine::Object {
    std::string username, token;
    std::string error;             // what the player is to read when it failed
    bool isSwitchAccount = false;  // he changed accounts in the channel's own screens while he played
};

// What the channel tells the game, on the main thread and never within a call to it.
class U8SDKCallback {
public:
    virtual void onPlatformInit() = 0;
    virtual void onUpdateComplete() = 0;
    virtual void onBeforeVerify() = 0;
    virtual void onAfterVerify(U8LoginResult* result) = 0;
    virtual void onLogout() = 0;
    virtual void onUmengToken(const std::string& token) = 0;

protected:
    ~U8SDKCallback() = default;
};

// What the channel wants to know of a player who enters the game.
struct U8GameData {
    int dataType = 0;
    std::string roleId, roleName;
    int roleLevel = 0, serverId = 0, money = 0;
    std::string serverName;
};

// The channel that the game is sold through: accounts, the question before leaving, push messages. The application
// layer brings one; without it nobody ever answers.
class U8SDKInterface {
public:
    static U8SDKInterface* getInstance();
    static void setInstance(U8SDKInterface* channel);
    virtual ~U8SDKInterface() = default;

    virtual void init(U8SDKCallback* /*callback*/) {}
    virtual void login() {}
    virtual void logout() {}
    virtual void switchAccount() {}
    virtual void sdkExit() {}
    virtual void submitGameData(const U8GameData&) {}
    virtual std::string getUmengTokenID() { return {}; }

    // Of the analytics service beside it.
    virtual void customEvent(const char* /*name*/) {}
    virtual void guideEvent(int, int, const char*) {}
};
