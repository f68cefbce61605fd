/*
 * Opens the panel with the event's rules, a markup file filled in with the numbers of
 * readMilestones. Nothing opens when there are no milestones.
 */
#include "Classes/economy/events/panels/KovActivityNewServerRule.h"

#include <algorithm>

#include "Classes/economy/events/panels/Milestones.h"
#include "Classes/economy/tasks/KovTask.h"
#include "Classes/player/items/KovProp.h"
#include "Classes/ui/boxes/Panel.h"
#include "engine/files/Files.h"

void KovActivityNewServerRule::show() {
    const std::optional<Milestones> state = readMilestones();
    if (!state) return;
    // Progress may run past the target: 12 of 10 gives 0 to go and not -2.
    const int toGo = std::max(0, state->current->getnTarget() - state->current->getnProgress());
    // The values are passed by position, so their order has to match the file's; the id is 0 when
    // the current milestone gives no item.
    const Markup rules =
        markup(engine::files().read("i18n/Data/XmlData/NewServer_Rule.xml"), state->item ? state->item->getnId() : 0,
               state->earned, toGo, state->withCurrent, state->total);
    const Panel::Handler onCloseButton = Panel::closing(UiSound::close, {}, KovAnimationType::none);
    openPanel(KovLayerIndex::activityNewServerRule, rules,
              {{"closeButton", onCloseButton}, {Panel::kOutside, onCloseButton}}, KovAnimationType::none);
}
