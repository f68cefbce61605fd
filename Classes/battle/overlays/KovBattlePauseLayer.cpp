/*
 * Shows a small panel with two buttons and stops the director between entering and leaving the
 * scene. The buttons come from a table, and both end in onMenuBtnClick(), which closes the panel
 * and posts the choice for others to act on.
 */
#include "Classes/battle/overlays/KovBattlePauseLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "engine/widgets/Menu.h"

using namespace engine;

constexpr Size kFrame{450, 250};
constexpr Point kFrameAt{564.5f, 325}, kTitleAt{564.5f, 408};
constexpr Lettering kTitle{28, {255, 255, 255}}, kCaption{26};

namespace {

// The caption's place is relative to its button, the button's own to the panel.
struct Button {
    KovBattlePauseLayer::Choice choice;
    const char *normal, *pressed, *caption;
    Point at, captionAt;
};
constexpr Button kButtons[] = {
    {KovBattlePauseLayer::kLeave, "Battle_Exit_N.png", "Battle_Exit_S.png", "Batel_Exit", {378, 276}, {96, -6}},
    {KovBattlePauseLayer::kContinue,
     "Battle_Continue_N.png",
     "Battle_Continue_S.png",
     "Batel_Continue",
     {579, 276},
     {76, -6}},
};

}  // namespace

KovBattlePauseLayer* KovBattlePauseLayer::create(bool mayLeave) { return make<KovBattlePauseLayer>(mayLeave); }

bool KovBattlePauseLayer::init(bool mayLeave) {
    KovBasePopupLayer::init(KovLayerIndex::battlePause);
    pUILayer = KovRootUILayer::drawPanel();
    placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi01.png", kFrame, {kFrameAt});
    Sprite* const band = placePicture(pUILayer, "Public_V2_Frame_LanSeMingZiKuang.png", {kTitleAt});
    placeLabel(band, text("Batel_Paused"), kTitle, middle());

    Menu* const menu = Menu::create();
    pUILayer->addChild(menu);
    for (const Button& button : kButtons) {
        // Capturing the table entry by reference is sound because kButtons lives as long as the
        // program.
        MenuItem* const item = MenuItem::create(createPicture(button.normal), createPicture(button.pressed), nullptr,
                                                [this, &button](MenuItem*) { onMenuBtnClick(button.choice); });
        // Going on is never greyed, so there is a way out of the pause whatever mayLeave says.
        setGrey(*item, button.choice == kLeave && !mayLeave);
        place(menu, item, {button.at, {0, 0}});
        placeLabel(item, text(button.caption), kCaption, {button.captionAt, {0.5f, 1}});
    }
    return true;
}

void KovBattlePauseLayer::onEnter() {
    KovBasePopupLayer::onEnter();
    director().pause();
}

void KovBattlePauseLayer::onExit() {
    // Tied to leaving the scene rather than to the buttons, so the director also runs again when
    // the layer is removed in another way. It undoes the pause() of onEnter(), and the two must
    // stay paired.
    director().resume();
    KovBasePopupLayer::onExit();
}

void KovBattlePauseLayer::onMenuBtnClick(Choice choice) {
    play(UiSound::ok);
    close();
    // The choice travels as a number, 0 for leaving and 1 for going on, so the order of the enum
    // matters to receivers. Nothing here touches a member after close(), so the layer needn't be
    // held.
    notifications().post("MSG_BATTLE_PausePush", Value::create(static_cast<int>(choice)));
}
