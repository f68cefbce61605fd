#pragma once
#include "Classes/framework/screens/KovBasePopupLayer.h"

// Leave or go on. The director stands still for as long as it is open, however it closes; a button then posts
// "MSG_BATTLE_PausePush" with its choice. Leaving is grey where it would be refused.
class KovBattlePauseLayer : public KovBasePopupLayer {
public:
    enum Choice { kLeave, kContinue };

    static KovBattlePauseLayer* create(bool mayLeave);
    bool init(bool mayLeave);

    void onEnter() override;
    void onExit() override;

private:
    using KovBasePopupLayer::init;
    void onMenuBtnClick(Choice choice);
};
