#pragma once
#include "Classes/economy/tasks/KovTask.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

// A row of the task popup: what the task asks and brings, and on the right how far it is, or the one button that helps.
// It shows one task after another, and keeps nothing of the last.
class KovTaskCell : public engine::Node {
public:
    static constexpr engine::Size kSize{712, 125};

    static KovTaskCell* create();
    bool init();

    void setData(const KovTask& task);
    KovMovableSprite* getpFetchButton() const { return pFetchButton; }

private:
    void showRewards();
    void showUnderWay();
    void showHint();
    void showSide(const std::string& words, const Lettering& lettering, KovMovableSprite* button = nullptr);

    void onTaskClick();
    void onFetchButton();
    void onGotoButton();

    const KovTask* task_ = nullptr;
    KovMovableSprite *background_ = nullptr, *pFetchButton = nullptr, *gotoButton_ = nullptr,
                     *rechargeButton_ = nullptr, *buyButton_ = nullptr;
    engine::Label *title_ = nullptr, *content_ = nullptr;
    engine::Node *stamp_ = nullptr, *details_ = nullptr;  // the second holds all that is made anew for each task
    float rewardsFrom_ = 0;
};
