#pragma once
#include <string>

// What the game reports to the platform that it runs on: who plays where, and events along the way.
class KovPlatInterface {
public:
    static KovPlatInterface* sharedInstance();

    void login(const std::string& characterId, int serverId);
    std::string getCharacterId() const { return characterId_; }
    int getServerId() const { return serverId_; }

    void customEvent(const char* name);

    void showErrMessage(const char* text);
    void setWaitingLayer(bool show);

    // Nobody listens to these on this platform.
    void guideEvent(int /*serverId*/, int /*stepId*/, const char* /*commander*/) {}
    void showAd() {}
    void logout() {}

private:
    std::string characterId_;
    int serverId_ = 0;
};
