/*
 * Hangs a panel on the device layer, where a touch or the loss of the node it explains removes it.
 */
#include "Classes/ui/Tips.h"

#include "Classes/framework/KovSceneManager.h"
#include "Classes/framework/ScreenHelpers.h"
#include "engine/base/Scheduler.h"

using namespace engine;

void openTips(Node* panel, Node* about) {
    Node* const layer = scenes().getpDeviceLayer();
    if (!panel || !layer) return;
    panel->setAnchor(0, 0);
    layer->addChild(panel);
    AdjustTipsPosition(panel, about);
    panel->listenToTouches({[](Touch&) { return true; }, {}, [panel](Touch&) { panel->removeFromParent(); }, {}, true});
    // Held weakly, since the node may be destroyed while the panel is still open; that counts as
    // gone, too.
    scheduler().everyFrame(panel, "about", [panel, about = Weak<Node>(about)](float) {
        if (!about || !about->isOnStage() || !about->isShown()) panel->removeFromParent();
    });
}
