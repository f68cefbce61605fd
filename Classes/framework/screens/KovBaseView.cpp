/*
 * Builds a view's background and mask, and switches the mask and the main scene's bars as the view
 * shows and hides. The mask lies on the device layer, outside the view's own node, so hiding the
 * view alone would leave it there. That is why willShow and willHide switch it themselves.
 */
#include "Classes/framework/screens/KovBaseView.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/Mask.h"

using namespace engine;

bool KovBaseView::init(KovLayerIndex index, const char* bgImage, bool hasMask, bool darkMask) {
    scenes().finishTransition();  // or this view would take the arrival of the last screen for its own
    nIndex = index;
    if (bgImage) pBgSprite = Sprite::create(bgImage);
    // Also skips a picture that gave no sprite.
    if (pBgSprite) {
        const Size game = scenes().getpRootLayer()->contentSize();
        pBgSprite->setPosition(game.width / 2, game.height / 2);
        addChild(pBgSprite);
    }
    if (hasMask) {
        pMaskLayer = createMask(darkMask);
        pMaskLayer->listenToTouches({[this](Touch&) { return isShown(); }, {}, {}, {}, true});
        scenes().getpDeviceLayer()->addChild(pMaskLayer);
    }
    return true;
}

void KovBaseView::willShow() {
    if (pMaskLayer) pMaskLayer->setVisible(true);
    PopupHost::willShow();
    showBars(true);
}

// Bits combine: 5 switches the return bar and the menu bar, and 0 leaves the bars alone.
void KovBaseView::showBars(bool visible) const {
    if (bars & kReturnBar) scenes().setReturnVisible(visible);
    if (bars & kResourceBar) scenes().setResourceVisible(visible);
    if (bars & kMenuBar) scenes().setMenuVisible(visible);
}

void KovBaseView::willHide() {
    showBars(false);
    if (pMaskLayer) pMaskLayer->setVisible(false);
    PopupHost::willHide();
}
