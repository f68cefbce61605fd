#pragma once
#include <string>

#include "Classes/ui/widgets/KovMovableSprite.h"

// How much stamina, gold and money the player has, each with the way to more of it. A number pulses when
// there is news of it, and a finger on the stamina tells when that comes back.
class WealthBar : public engine::Node {
public:
    static WealthBar* create(const std::string& background);
    bool init(const std::string& background);

    // Of the tutorial that leads to the dollar factory.
    void setGuide(int menuId, engine::Node* guideParent) { cashButton_->SetMenuId(menuId, guideParent); }

private:
    KovMovableSprite* addCounter(int place, const std::string& background, const std::string& icon,
                                 KovMovableSprite::Handler more);
    void onGoldUpdate_Noti();
    void onCoinUpdate_Noti();
    void onStaminaUpdate_Noti();
    void addStaminaInfo();
    void freshStaminaInfo();
    void removeStaminaInfo();

    engine::Ref<KovMovableSprite> cashButton_;
    engine::Ref<engine::Label> stamina_, staminaLimit_, gold_, cash_;
    engine::Ref<engine::Node> info_;
};
