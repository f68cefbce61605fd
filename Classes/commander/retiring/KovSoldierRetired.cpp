/*
 * Shows the notice that one named soldier has retired, with the reward in a row, and tells the
 * caller when it is confirmed.
 */
#include "Classes/commander/retiring/KovSoldierRetired.h"

#include "Classes/framework/text/Text.h"

using namespace engine;

constexpr Size kPanel{590, 345};
constexpr float kNote = 243, kReward = 156;

KovSoldierRetired* KovSoldierRetired::create(const RetireReward& reward, const std::string& name,
                                             std::function<void()> onClose) {
    return make<KovSoldierRetired>(reward, name, std::move(onClose));
}

bool KovSoldierRetired::init(const RetireReward& reward, const std::string& name, std::function<void()> onClose) {
    initPanel(KovLayerIndex::soldierRetired, kPanel, text("S_Retired_Title"));
    clearUIRect();
    addNote(text("S_Retired_Hint2", name), kNote);
    addRewardRow(reward, kReward);
    // The button takes over `onClose`, as `init` returns long before the tap. It is called without
    // a check after closing has been asked for, so it must hold a function: calling an empty one
    // throws.
    addOk(text("CONFIRM"), [this, onClose = std::move(onClose)] {
        close(KovAnimationType::shrink);
        onClose();
    });
    return true;
}
