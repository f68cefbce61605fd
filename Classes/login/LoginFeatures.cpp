/*
 * Hands the login's functions to features(), so that code elsewhere can call them without
 * including the login classes.
 */
#include "Classes/login/LoginFeatures.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/device/U8SDKInterface.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/KovLoginLayer.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/creation/KovCommanderScence.h"
#include "Classes/login/update/KovNetResource.h"

static void addServerTo(U8GameData& role) {
    // Asks first, so that a role reported before any login neither creates a manager nor gets a
    // server; it stays as it came.
    if (!KovLoginManager::exists()) return;
    const KovLoginData& login = *KovLoginManager::sharedInstance()->getpLoginData();
    role.serverId = login.getnServerID();
    role.serverName = login.getsServerInfo();
}

void addLoginFeatures() {
    features().addServerTo = addServerTo;
    features().loginScene = [] { return KovLoginLayer::create(); };
    features().commanderScene = [] { scenes().switchScene(KovCommanderScence::create()); };
    // Without an update service the hook keeps the value that it had.
    if (KovNetResource::hasService()) features().updateScreen = KovNetResource::create;
    features().reconnect = [](RuvEntity::CMD_LG_CTG_LOGIN& login) {
        return KovLoginManager::getInstance()->reconnect(login);
    };
}
