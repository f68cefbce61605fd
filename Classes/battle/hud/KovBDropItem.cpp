/*
 * Puts the icon of an item template over a glow, and starts the glow's endless motion on entering
 * the scene.
 */
#include "Classes/battle/hud/KovBDropItem.h"

#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/icons/KovIcon.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr float kDegreesASecond = 45;

KovBDropItem* KovBDropItem::create(int itemTemplateId) { return make<KovBDropItem>(itemTemplateId); }

bool KovBDropItem::init(int itemTemplateId) {
    const KovPropTemplate* const pTempData = KovPropManager::sharedInstance()->getPropTemplateById(itemTemplateId);
    if (!pTempData) return false;
    glow_ = placePicture(this, "Image/BattleUI/BUDropShare.png", middle({}, 1));
    KovIcon* const icon = KovIcon::create();
    icon->setPropTemplate(pTempData);
    place(this, icon, middle({}, 2));
    return true;
}

// Not in init: it changes its parent on the way, and that ends all actions.
void KovBDropItem::onEnter() {
    Node::onEnter();
    // The turn and the two fades of 0.5 seconds both last one second, so each round ends together;
    // a full turn takes 360 / 45 = 8 rounds.
    glow_->run(forever(together({rotateBy(1, kDegreesASecond), sequence({fadeIn(0.5f), fadeOut(0.5f)})})));
}
