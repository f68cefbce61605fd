/*
 * Shows a mode as one button whose state is kept in the visibility of its sign. A press just runs
 * the callback; the picture and the sign change when the owner calls setOn.
 */
#include "Classes/battle/hud/HudSwitch.h"

#include "Classes/ui/Place.h"

using namespace engine;

constexpr int kSignZ = 3;

HudSwitch* HudSwitch::create(const std::string& picture, Node* sign, std::function<void()> pressed) {
    return make<HudSwitch>(picture, sign, std::move(pressed));
}

bool HudSwitch::init(const std::string& picture, Node* sign, std::function<void()> pressed) {
    picture_ = picture;
    item_ = MenuItem::create(nullptr, nullptr, nullptr, [pressed](MenuItem*) { pressed(); });
    Menu::init({item_});
    addChild(sign_ = sign, kSignZ);
    // Comes last because setOn uses both the item and the sign.
    setOn(false);
    return true;
}

void HudSwitch::setOn(bool isOn) {
    sign_->setVisible(isOn);
    item_->setLooks(createPicture(picture_ + (isOn ? "_S.png" : "_N.png")), createPicture(picture_ + "_S.png"),
                    nullptr);
}
