#pragma once
#include "Classes/framework/device/U8SDKInterface.h"
#include "engine/nodes/Layer.h"

// The first scene, and the ground that all others stand on for as long as the process lives: it builds the root layer
// and the device layer, reads what every screen needs, and passes on what the channel tells.
class HelloWorld : public engine::Layer, public U8SDKCallback {
public:
    static engine::Node* createScene();
    bool init();

    void onPlatformInit() override;
    void onUpdateComplete() override;
    void onBeforeVerify() override;
    void onAfterVerify(U8LoginResult* result) override;
    void onLogout() override;
    void onUmengToken(const std::string&) override {}  // fetched when the player enters the game

protected:
    ~HelloWorld() override;

private:
    void createLayers();
    void onDelaySwithLogin(U8LoginResult* result);
};
