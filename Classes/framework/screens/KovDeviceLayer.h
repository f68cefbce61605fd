#pragma once
#include <vector>

#include "Classes/framework/time/KovCountDown.h"
#include "engine/nodes/Layer.h"

// Covers the whole screen above all scenes, with the panels, popups and overlays on it; see DeviceZ for their order. It
// is the game's clock of seconds, too: countdowns, the watch over unanswered requests, and the sign of life to the
// server.
class KovDeviceLayer : public engine::Layer {
public:
    static KovDeviceLayer* create(float width, float height);
    bool init(engine::Size size);

    void addCountDown(KovCountDown* countDown);
    void removeCountDown(KovCountDown* countDown);
    void removeAllCountDowns() { vCountDownList.clear(); }

    void onUpdateFrame();  // each second
    void onHeartBeat();    // each 150

    // Any packet ends the watch over a request, so a spinner has a time limit of its own.
    void watchSpinner(bool isShown);

    // Tells the tutorial's buttons in three seconds, with "MSG_NewerGuide_DelayOpt".
    void onSchBSkillGuideOpt(int menuId);

private:
    void tickCountDowns();
    void watchAnswers();
    static void onNetworkTimeout(int request);
    void onBSkillGuideOpt(int menuId);

    std::vector<engine::Ref<KovCountDown>> vCountDownList;
    std::vector<engine::Ref<KovCountDown>> ticking_;  // kept for its memory
};

// Children of the device layer; equal ones lie in the order in which they came.
namespace DeviceZ {
constexpr int panel = 0, waiting = 48, modal = 100, loading = 150;
}
