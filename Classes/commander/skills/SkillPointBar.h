#pragma once
#include <functional>

#include "Classes/framework/time/KovCountDown.h"
#include "Classes/ui/Place.h"

// The skill points, the time until the next one comes back, and the button that buys more.
class SkillPointBar : public engine::Node {
public:
    static SkillPointBar* create(std::function<void()> changed);  // by the server, or with time
    bool init(std::function<void()> changed);

    void onExit() override;

private:
    void onUpdatePointState();
    void onCountDownFunc();
    void showRegain();
    void startCountDown();
    void showPoints();
    static void onBuySkillPointBtnClick();

    std::function<void()> changed_;
    engine::Label *points_ = nullptr, *regain_ = nullptr;
    engine::Node* buy_ = nullptr;
    engine::Ref<KovCountDown> countDown_;  // only repaints: the manager keeps the time
};
