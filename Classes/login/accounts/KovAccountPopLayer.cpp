/*
 * Gives the account popups their common frame: a shade over the whole screen, a panel in the
 * middle, the keyboard lift, a title and a close button. A derived class calls initPopup at the
 * start of its init and then places its rows on pBG.
 */
#include "Classes/login/accounts/KovAccountPopLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/fields/KeyboardLift.h"
#include "engine/app/Director.h"

using namespace engine;

constexpr Color kShade{0, 0, 0, 180};
constexpr Size kPanel{760, 415};
constexpr Spot kTitle{{380, 372}};

bool KovAccountPopLayer::initPopup(const char* title) {
    ColorLayer::init(kShade, director().visibleSize());
    // Accepts every touch, wherever it lands, not just those on the panel.
    listenToTouches({[](Touch&) { return true; }, {}, {}, {}, true});
    pBG = placeNineSlice(this, "Image/Public/BG/Public_DengLuYuTanKuang.png", kPanel, middle());
    lift_ = KeyboardLift::create(pBG);
    placeTitle(pBG, text(title), kTitle);
    placeCloseButton(pBG, [this] {
        play(UiSound::close);
        onClose();
    });
    return true;
}

// Takes away only the popup; the screen below stays open.
void KovAccountPopLayer::onClose() { removeFromParent(); }
