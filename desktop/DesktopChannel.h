#pragma once
#include <functional>
#include <string>

#include "Classes/framework/device/U8SDKInterface.h"
#include "Classes/framework/screens/KovBasePopupLayer.h"

// The channel that sells the game on a desktop: nobody. Everybody is let in, under the name that the setting "account"
// gives, or else under one that is made up at the first start and kept in a file. The back key opens its box, where the
// player leaves the game, logs out, or switches to a second account and back.
class DesktopChannel : public U8SDKInterface {
public:
    explicit DesktopChannel(std::function<void()> quit) : quit_(std::move(quit)) {}

    void init(U8SDKCallback* callback) override;
    void login() override;
    void logout() override;
    void switchAccount() override;
    void sdkExit() override;
    void submitGameData(const U8GameData& data) override;
    std::string getUmengTokenID() override { return "desktop"; }

    void customEvent(const char* name) override;
    void guideEvent(int server, int step, const char* commander) override;

private:
    std::string account();
    void verify(bool isSwitch);

    std::function<void()> quit_;
    U8SDKCallback* game_ = nullptr;
    bool verifying_ = false, usesSecondAccount_ = false;
    std::string unwritten_[2];  // names of the two accounts that the disk has refused
    engine::Weak<KovBasePopupLayer> box_;
};
