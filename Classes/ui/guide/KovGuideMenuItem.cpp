/*
 * Makes a menu item complete its tutorial step before its own action runs. A touch comes in
 * through activate, and the overlay of a forced step through showPressed and click.
 */
#include "Classes/ui/guide/KovGuideMenuItem.h"

#include <algorithm>

#include "Classes/ui/Place.h"
#include "Classes/ui/guide/KovForceGuideLayer.h"
#include "Classes/ui/guide/KovGuideStepData.h"

using namespace engine;

constexpr float kLowestHint = 80, kHighestHint = 400;  // design pixels

KovGuideMenuItem* KovGuideMenuItem::create(Node* normal, Node* selected, Node* disabled, Callback callback) {
    return make<KovGuideMenuItem>(normal, selected, disabled, std::move(callback));
}

KovGuideMenuItem* KovGuideMenuItem::create(Node* normal, Node* selected, Callback callback) {
    return create(normal, selected, nullptr, std::move(callback));
}

void KovGuideMenuItem::activate() {
    // OptGuideStep or the handler may take the item away while it still runs.
    const Ref<KovGuideMenuItem> held(this);
    OptGuideStep();
    MenuItem::activate();
}

void KovGuideMenuItem::click() {
    const Ref<KovGuideMenuItem> held(this);
    OptGuideStep();
    // Goes past MenuItem::activate, and calls a copy of the callback, which may be replaced while
    // it runs.
    if (const Callback chosen = callback()) chosen(this);
}

void KovGuideMenuItem::showPressed(bool pressed) {
    if (pressed) {
        selected();
    } else {
        unselected();
    }
}

Point KovGuideMenuItem::hintPoint(const KovGuideStepData& step) const {
    if (step.getnShowType() == 1) return KovGuideMenuData::hintPoint(step);
    const Point at = besideButton(*this);
    // In design pixels, a height of 30 becomes 80, and one of 500 becomes 400.
    return {at.x, std::clamp(at.y, scaled(kLowestHint), scaled(kHighestHint))};
}
