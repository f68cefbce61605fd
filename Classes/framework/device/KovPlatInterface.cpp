#include "Classes/framework/device/KovPlatInterface.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "engine/base/Log.h"

KovPlatInterface* KovPlatInterface::sharedInstance() {
    static KovPlatInterface platform;
    return &platform;
}

void KovPlatInterface::login(const std::string& characterId, int serverId) {
    characterId_ = characterId;
    serverId_ = serverId;
}

void KovPlatInterface::customEvent(const char*) { engine::logInfo("KovPlatInterface::customEvent"); }

void KovPlatInterface::showErrMessage(const char* text) { features().toast(text); }
void KovPlatInterface::setWaitingLayer(bool show) { scenes().SetWaitNetLayer(show); }
