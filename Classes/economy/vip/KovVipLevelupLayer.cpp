/*
 * Builds a popup around the new level's number and its list of privileges, and plays a sound as it
 * opens. The close button ends in shouldClose(), which also lets the shop check for a trader who
 * has come for a while.
 */
#include "Classes/economy/vip/KovVipLevelupLayer.h"

#include "Classes/economy/vip/PrivilegeList.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Size kSize{725, 440}, kListSize{725, 340};
constexpr Spot kPanel{{568, 80}, {0.5f, 0}}, kTitle{{20, 362}, {0, 0}}, kList{{0, 24}, {0, 0}};
constexpr Point kLight{90, 435}, kLevel{90, 416};
constexpr float kLightScale = 0.8f;
constexpr Lettering kLevelLetters{44, kCream, 3, {77, 44, 48}};
constexpr int kRiseSound = 136200035;

void KovVipLevelupLayer::show(int level) { scenes().pushPopupLayer(make<KovVipLevelupLayer>(level)); }

bool KovVipLevelupLayer::init(int level) {
    initPanel(KovLayerIndex::vipLevelup, "Public_V2_ErJiMianBanDi01.png", kSize, kPanel);
    placePicture(pPanel, "Image/Recharge/Recharge_Honours.png", middle());
    Node* const light = createTurningLight();
    light->setScale(kLightScale);
    place(pPanel, light, {kLight});
    placePicture(pPanel, "i18n/Image/Recharge/Recharge_VipLevelup.png", kTitle);
    placeLabel(pPanel, std::to_string(level), kLevelLetters, {kLevel});

    // Null, so the rows stand without lines between them.
    PrivilegeList* const list = PrivilegeList::create(kListSize, nullptr);
    place(pPanel, list, kList);
    list->show(level);
    placeCloseButton(pPanel, [this] { onReturnButton(); });
    playSound(kRiseSound);
    return true;
}

void KovVipLevelupLayer::onReturnButton() {
    play(UiSound::ok);
    shouldClose();
}

void KovVipLevelupLayer::shouldClose() {
    // Closes first, so that whatever the check opens doesn't meet this popup still in place. In
    // the battle scene nothing is posted.
    close();
    if (scenes().getCurrentSceneIndex() == KovLayerIndex::battleScene) return;  // the way back from it asks
    notifications().post("MSG_SHOP_CheckTemporaryShop");
}
