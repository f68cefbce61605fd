/*
 * Shows a soldier's farewell and the reward he would leave, and asks whether he shall retire.
 * Agreeing opens a second question in a KovSelectBox, over this popup; agreeing there too closes
 * the popup and then runs the caller's handler. Cancelling the first question closes the popup
 * without running it.
 */
#include "Classes/commander/retiring/KovSoldierRetiredConfirm.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/boxes/KovSelectBox.h"

using namespace engine;

constexpr Size kPanel{630, 430};
constexpr float kFarewell = 315, kReward = 212, kButtons = 106, kHint = 46;

KovSoldierRetiredConfirm* KovSoldierRetiredConfirm::create(const std::string& farewell, const RetireReward& reward,
                                                           std::function<void()> onConfirm) {
    return make<KovSoldierRetiredConfirm>(farewell, reward, std::move(onConfirm));
}

bool KovSoldierRetiredConfirm::init(const std::string& farewell, const RetireReward& reward,
                                    std::function<void()> onConfirm) {
    initPanel(KovLayerIndex::soldierRetiredConfirm, kPanel, text("S_Retired_Title"));
    clearUIRect();
    onConfirm_ = std::move(onConfirm);
    addNote(farewell, kFarewell, kCream);
    addRewardRow(reward, kReward);
    addQuestion([this] { close(KovAnimationType::shrink); }, [this] { onOkClick(); }, kButtons);
    addNote(text("S_Retired_Hint"), kHint);
    return true;
}

void KovSoldierRetiredConfirm::onOkClick() {
    KovSelectBox::create(text("S_Retired_Caution1"), {this, [this] { onRetired_Confirmation(); }});
}

void KovSoldierRetiredConfirm::onRetired_Confirmation() {
    close();
    // Called without a check, so create() has to be given a handler that can be called.
    onConfirm_();
}
