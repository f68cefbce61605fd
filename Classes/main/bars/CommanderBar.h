#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

// Who plays, in the upper left corner of the city: the commander's portrait, level, VIP level and strength, and the
// counters of stamina and money.
class CommanderBar : public engine::Node {
public:
    static constexpr engine::Size kSize{702, 139};

    static CommanderBar* create();
    bool init();

private:
    void onHeadChange();
    void onLevelUpdate_Noti();
    void onVipUpdate();
    void onFightUpdate();

    engine::Ref<KovMovableSprite> portrait_;
    engine::Ref<engine::Label> level_, vip_;
    engine::Ref<engine::BitmapLabel> fight_;
};
