#pragma once
#include "Classes/main/WealthBar.h"
#include "engine/text/BitmapLabel.h"

// Who plays: the commander's portrait, level, VIP level and strength, and what he owns.
class CommanderBar : public engine::Node {
public:
    static CommanderBar* create();
    bool init();

private:
    void updatePortrait();
    void updateFight();

    engine::Ref<KovMovableSprite> portrait_;
    engine::Ref<engine::Label> level_, vip_;
    engine::Ref<engine::BitmapLabel> fight_;
};
