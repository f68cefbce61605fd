/*
 * Puts a popup with its mask on the device layer and turns taps on the mask into shouldClose or
 * didTouched. Where the touch begins decides which, and the release only acts on it. Closing goes
 * through the scene manager, which keeps the popup lists.
 */
#include "Classes/framework/screens/KovBasePopupLayer.h"

#include <algorithm>

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/Mask.h"

using namespace engine;

bool KovBasePopupLayer::init(KovLayerIndex index, bool transparent, bool touchable) {
    scenes().finishTransition();  // or this popup would take the arrival of the last one for its own
    nIndex = index;
    bTransparent = transparent;
    pMaskLayer = createMask(!transparent);
    setContentSize(pMaskLayer->contentSize());
    addChild(pMaskLayer);
    if (touchable) {
        const auto began = [this](Touch& touch) {
            // Remembered for the release: a finger that goes down inside and slides out doesn't
            // close the popup.
            bTouchOutside = isOutside(touch);
            return !scenes().IsBlockState();
        };
        const auto ended = [this](Touch&) {
            if (bTouchOutside)
                shouldClose();
            else if (vUIRects.empty())
                didTouched();
        };
        pMaskLayer->listenToTouches({began, {}, ended, {}, true});
    }
    scenes().getpDeviceLayer()->addChild(this);
    return true;
}

void KovBasePopupLayer::close(KovAnimationType animation) { scenes().closePopup(this, animation); }

bool KovBasePopupLayer::isOutside(const Touch& touch) const {
    // Without rectangles nothing is outside, so such a tap reaches didTouched.
    if (!pUILayer || vUIRects.empty()) return false;
    const Point at = pUILayer->convertToNodeSpace(touch.location());
    return std::none_of(vUIRects.begin(), vUIRects.end(), [&](const Rect& rect) { return rect.contains(at); });
}
