#pragma once
#include "Classes/framework/KovBaseScene.h"
#include "Classes/framework/U8SDKInterface.h"

// The first scene: the channel says who the player is, the update runs, the login server names his game servers, and
// the start button takes him into the one that is shown.
class KovLoginLayer : public KovBaseScene {
public:
    static KovLoginLayer* create();
    bool init();

    void onEnter() override;
    void onExit() override;

protected:
    ~KovLoginLayer() override;

private:
    void showLogo();
    void resetServerInfo();

    void onLoginAfterVerify(const U8LoginResult& result);
    void onVersionUpdateEnd();
    void connectServer();

    void onZoneMenuClick();
    void openZoneLayer();
    void onLoginGameMenuClick();
    void onLoadedPublicRes();

    engine::Ref<engine::Node> logo_, serverButton_;
    bool opensZoneLayer_ = false;  // with the list that is on its way
};
