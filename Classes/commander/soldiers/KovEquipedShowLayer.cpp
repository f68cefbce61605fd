/*
 * Shows the panel that KovExchangeMain makes for a slot and its soldier as a popup of its own. The
 * panel closes the popup through the callback it is given, while `shouldClose` adds a sound and
 * the shrinking.
 */
#include "Classes/commander/soldiers/KovEquipedShowLayer.h"

#include "Classes/bag/exchange/KovExchangeMain.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/ui/KovRootUILayer.h"

using namespace engine;

KovEquipedShowLayer* KovEquipedShowLayer::create(KovEquip& slot, KovArms& soldier) {
    return make<KovEquipedShowLayer>(slot, soldier);
}

bool KovEquipedShowLayer::init(KovEquip& slot, KovArms& soldier) {
    // Made before the popup is set up, so that without a panel `init` fails with nothing begun.
    Node* const panel = KovExchangeMain::create(slot, soldier, [this] { close(); });
    if (!panel) return false;
    KovBasePopupLayer::init(KovLayerIndex::equipedShow);
    pUILayer = KovRootUILayer::drawPanel();
    place(pUILayer, panel, {KovExchangeMain::kAlone});
    // Needs the panel in its final place, since the box is taken from its position.
    addUIRect(panel->boundingBox());
    return true;
}

void KovEquipedShowLayer::shouldClose() {
    play(UiSound::close);
    close(KovAnimationType::shrink);
}
