#pragma once
#include <functional>

#include "Classes/framework/data/Property.h"
#include "Classes/ui/Place.h"
#include "engine/nodes/ProgressNode.h"

// What lies on a skill's button while it has to wait: the shade and the seconds of its own cool-down, and a second
// shade for the public one that each cast puts on all. Both count battle time, and only while the commander fights.
class CoolDownFace : public engine::Node {
public:
    static constexpr const char* kShade = "Battle_CoolTimeBG.png";
    static constexpr float kStep = 0.1f;  // seconds between two calls of countDown

    struct Look {
        const char* shade;  // in the button's shape
        float scale;
        Lettering seconds;
    };

    // Around its origin. `enable` switches the button off and on.
    static CoolDownFace* create(const Look& look, std::function<void(bool)> enable);
    bool init(const Look& look, std::function<void(bool)> enable);

    bool counts() const;
    KOV_PROPERTY(bool, bIsPaused)

    // --- its own; the button steps it, and says when it is on again ---
    void start(int seconds, int fullSeconds);
    bool countDown(float seconds);  // true when that has ended it
    bool isRunning() const { return pCDTime->isVisible(); }
    float getfProgressIndex() const { return fProgressIndex; }  // the seconds left

    void showPublicCoolDown();

    void onSelfCommanderDead();  // bare for good, and the button is on, so that a tap can tell why
    bool getbCMDeadStatus() const { return bCMDeadStatus; }

private:
    void showOwn();
    void PCoolTimeFrame(float seconds);

    std::function<void(bool)> enable_;
    engine::Ref<engine::ProgressNode> pProgressTimer, pPProgressTimer;
    engine::Ref<engine::Label> pCDTime;
    int nProgressCount = 0;
    float fProgressIndex = 0, fPProgressIndex = 0, fShowCPTimeAll = 0;
    bool bCMDeadStatus = false;
};
