#pragma once
#include "Classes/framework/device/U8SDKInterface.h"
#include "Classes/framework/screens/KovBaseScene.h"

namespace engine {
class Label;
}
namespace RuvEntity {
class CMD_LG_LTC_NOTICE;
}
class KovLoginData;

// The first scene: the channel says who the player is, the update runs, the login server names the game servers, and
// the start button leads into the one that is shown.
class KovLoginLayer : public KovBaseScene {
public:
    static KovLoginLayer* create();
    bool init();

    void onEnter() override;
    void onExit() override;

protected:
    ~KovLoginLayer() override;

private:
    static bool getAccountVisible() { return false; }  // the channel has its own screens for accounts

    void initUI();
    void resetUI();
    void resetAccountInfo(KovLoginData& data);
    void resetServerInfo(KovLoginData& data);

    void showSDKLogin();
    void onLoginBeforeVerify();
    void onLoginAfterVerify(const U8LoginResult& result);
    void onVersionUpdateEnd();
    void connectServer();
    static void onShowNotice(const RuvEntity::CMD_LG_LTC_NOTICE& notice);

    void onAccountMenuClick();
    void onZoneMenuClick();
    void openZoneLayer();
    void onLoginGameMenuClick();
    void onLoadedPublicRes();
    void onInitData();

    engine::Ref<engine::Node> logo_, accountButton_, serverButton_, startButton_;
    engine::Ref<engine::Label> accountLabel_, serverLabel_;
    bool opensZoneLayer_ = false;  // with the list that is on its way
};
