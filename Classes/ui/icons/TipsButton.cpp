/*
 * Opens and closes a button's explanation panel. The panel hangs on the scene's device layer and
 * not on the button, so it has to be taken down explicitly: by a tap, by a check in every frame,
 * or when the button exits.
 */
#include "Classes/ui/icons/TipsButton.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/ScreenHelpers.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "engine/base/Scheduler.h"

using namespace engine;

void TipsButton::showTips(bool show) {
    setClickEvent(show ? this : nullptr, [this] { onTipsShow(); });
}

bool TipsButton::onTipsShow() {
    onTipsHide();
    Node* const layer = scenes().getpDeviceLayer();
    Node* const panel = layer && isOnStage() ? getTipsLayer() : nullptr;
    if (!panel) return false;
    panel_ = panel;
    layer->addChild(panel);
    AdjustTipsPosition(panel, this);
    panel->listenToTouches({[](Touch&) { return true; }, {}, [this](Touch&) { onTipsHide(); }, {}, true});
    scheduler().everyFrame(panel, "hidden", [this](float) {
        if (!isShown()) onTipsHide();
    });
    return true;
}

void TipsButton::onTipsHide() {
    // `panel_` is cleared first, so a call made during the removal finds nothing; the strong
    // reference keeps the panel alive until it is off, even when its own listener called this.
    if (const Ref<Node> panel = std::exchange(panel_, {}).get()) panel->removeFromParent();
}

void TipsButton::onExit() {
    onTipsHide();
    KovMovableSprite::onExit();
}
