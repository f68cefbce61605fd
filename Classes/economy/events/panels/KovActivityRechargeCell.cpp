/*
 * Draws one task as a row that can be filled again and again. init builds what lasts, setData
 * swaps what depends on the task and ends with the virtual showCorner, where a derived row can
 * differ.
 */
#include "Classes/economy/events/panels/KovActivityRechargeCell.h"

#include "Classes/framework/GameConstants.h"

using namespace engine;

constexpr Size kFrame{600, 130};
constexpr Spot kDescription{{15, 112}, {0, 0.5f}}, kRewards{{15, 52}, {0, 0.5f}};
// Starting at 15, texts and rewards end at 425 at most; the progress, up to 160 wide around 510,
// begins at 430.
constexpr float kLeftOfCorner = 410;

KovActivityRechargeCell* KovActivityRechargeCell::create() { return make<KovActivityRechargeCell>(); }

bool KovActivityRechargeCell::init() {
    placeNineSlice(this, "Image/Public/BG/Public_XinXiKuang_1.png", kFrame, {{0, 0}, {0, 0}});
    description_ = placeLabel(this, "", {22, kAmber}, kDescription);
    addChild(content_ = Node::create());
    return true;
}

void KovActivityRechargeCell::setData(const KovActivity& event, const KovTask& task) {
    description_->setText(task.getsDesc());
    fitWidth(description_, kLeftOfCorner);
    // Removes the rewards and corner of the task shown before, or they would pile up in a reused
    // row.
    content_->removeAllChildren();
    Node* const rewards = createRewardRow(task);
    place(content_, rewards, kRewards);
    fitWidth(rewards, kLeftOfCorner);
    showCorner(event, task);
}

void KovActivityRechargeCell::showCorner(const KovActivity& event, const KovTask& task) {
    placeTaskCorner(content_, event, task, kCorner);
}
