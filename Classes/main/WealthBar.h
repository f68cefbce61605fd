#pragma once
#include <string>

#include "Classes/ui/KovMovableSprite.h"

// How much stamina, gold and money the player has, each with the way to more of it. A number that grows or shrinks
// before the player's eyes pulses.
class WealthBar : public engine::Node {
public:
    static WealthBar* create(const std::string& background);
    bool init(const std::string& background);

    // Of the tutorial that leads to the dollar factory.
    void setGuide(int menuId, engine::Node* guideParent) { cashButton_->SetMenuId(menuId, guideParent); }

private:
    KovMovableSprite* addCounter(int place, const std::string& background, const std::string& icon,
                                 KovMovableSprite::Handler more);
    void updateStamina();
    void showStaminaInfo(bool visible);

    engine::Ref<KovMovableSprite> cashButton_;
    engine::Ref<engine::Label> stamina_, staminaLimit_, gold_, cash_;
    engine::Ref<engine::Node> info_;
};
