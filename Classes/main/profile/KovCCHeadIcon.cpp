/*
 * Stacks a background, a portrait and a frame into one icon, and keeps a tick on it in step with
 * the commander's current portrait. The tick is set at creation and again at each notice that the
 * portrait has changed.
 */
#include "Classes/main/profile/KovCCHeadIcon.h"

#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Point kTickAt{46, 2};

KovCCHeadIcon* KovCCHeadIcon::create(const std::string& iconName) {
    KovCCHeadIcon* const icon = make<KovCCHeadIcon>();
    Sprite* const look = createPicture("Public_V2_Icon_Lan_di.png");
    placePicture(look, iconName, middle());
    placePicture(look, "Public_V2_Icon_Lan_1.png", middle());
    icon->setImage(look, nullptr, true);

    icon->sIconName = iconName;
    icon->pGouGou = placePicture(icon, "Public_V2_Func_GouZi.png", {kTickAt, {0, 0}});
    icon->UpdateSelStatus();
    notifications().observe(icon, "MSG_Setting_UpdateCCHead", [icon](Object*) { icon->UpdateSelStatus(); });
    return icon;
}

void KovCCHeadIcon::UpdateSelStatus() {
    // The commander's icon is kept without its extension, while sIconName has it, so ".png" is
    // added before they are compared.
    pGouGou->setVisible(sIconName == KovProtagonistManager::sharedInstance()->GetCommander()->getsIcon() + ".png");
}
