/*
 * Stacks the pieces of one reward from the foot up: a margin, the experience and dollars of a
 * fight, then rows of icons or a line of tips, and the title on top. The height depends on the
 * number of rows, so layOut works out the top edge of the icons first and places the rest from
 * there. Each piece is a hidden direct child with its own pointer, by which the popup brings it
 * in; showAll can simply go through the children.
 */
#include "Classes/campaign/map/KovSweepAnimation.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/icons/KovIcon.h"

using namespace engine;

constexpr float kTitleHeight = 56, kTipsHeight = 40, kIconStep = 84, kExpHeight = 44, kGapBelow = 8;
constexpr size_t kColumns = 5;
constexpr Point kExpIcon{-168, 0}, kExpNumber{-136, 0}, kDollarIcon{0, 0}, kDollarNumber{30, 0};
constexpr float kTitleSize = 26, kDollarScale = 0.5f;
constexpr Color kFightTitle{182, 244, 255};
constexpr Lettering kTipsLetters{22, kPaleBlue}, kAmountLetters{22, kCream};

KovSweepAnimation* KovSweepAnimation::createFight(int number, const KovSweepReward& reward) {
    auto* const fight = make<KovSweepAnimation>();
    // Keeps 44 + 8 = 52 free at the foot, where addExp then puts its row.
    fight->layOut(text("Dung_Format_19", number, number), kFightTitle, reward.items, kExpHeight + kGapBelow);
    fight->addExp(reward);
    return fight;
}

KovSweepAnimation* KovSweepAnimation::createExtra(const KovSweepReward& reward) {
    auto* const extra = make<KovSweepAnimation>();
    extra->layOut(text("Dung_Format_20"), kAmber, reward.items, kGapBelow);
    return extra;
}

void KovSweepAnimation::layOut(const std::string& words, Color color, const std::vector<KovReward>& items,
                               float below) {
    // Rounds down, which gives the row of an index; the total needs four more to round up. Seven
    // items make 11 / 5 = 2 rows, and above a fight's 52 the top lies at 52 + 168 = 220.
    const auto rowsOf = [](size_t count) { return static_cast<float>(count / kColumns); };
    const float top = below + (items.empty() ? kTipsHeight : kIconStep * rowsOf(items.size() + kColumns - 1));
    setContentSize(scaled(Size{kWidth, top + kTitleHeight}));
    title = addHidden(createPicture("Public_Frame_LanSeMingZiKuang_ErJiMianBanYong.png"),
                      {kWidth / 2, top + kTitleHeight / 2});
    placeLabel(title, words, {kTitleSize, color}, middle());
    if (items.empty())
        tips = addHidden(createLabel(text("Dung_Format_24"), kTipsLetters), {kWidth / 2, top - kTipsHeight / 2});
    for (const KovReward& item : items) {
        KovIcon* const icon = createItemIcon(item.getpProp());
        icon->setCount(item.getnCount());
        icon->showTips(true);
        // The size before the push is the index of this icon. The seventh has index 6, so column 1
        // and row 1, and with a top of 220 its middle is at 126, 94.
        const float column = static_cast<float>(icons.size() % kColumns), row = rowsOf(icons.size());
        icons.push_back(addHidden(icon, {kIconStep * (column + 0.5f), top - kIconStep * (row + 0.5f)}));
    }
}

void KovSweepAnimation::addExp(const KovSweepReward& reward) {
    // One node carries the whole row, so that a single fade brings in both amounts.
    exp = addHidden(Node::create(), {kWidth / 2, kGapBelow + kExpHeight / 2});
    placePicture(exp, "Public_Func_Exp_Xiao.png", {kExpIcon});
    placeLabel(exp, "+" + std::to_string(reward.experience), kAmountLetters, {kExpNumber, {0, 0.5f}});
    placePicture(exp, "Public_V2_Func_MeiYuan.png", {kDollarIcon})->setScale(kDollarScale);
    placeLabel(exp, "+" + std::to_string(reward.dollars), kAmountLetters, {kDollarNumber, {0, 0.5f}});
}

Node* KovSweepAnimation::addHidden(Node* part, Point at) {
    part->setVisible(false);
    // The labels and pictures on a part have to fade along with it.
    part->setPassesOpacity(true);
    place(this, part, {at});
    return part;
}

void KovSweepAnimation::showAll() {
    for (const Ref<Node>& part : children()) {
        // This also drops the call at the end of a running entrance, so the presentation doesn't
        // go on from here.
        part->stopAllActions();
        part->setVisible(true);
        part->setOpacity(255);
    }
    // An icon gets this scale only at the end of its entrance, which may have been cut short or
    // never begun.
    for (Node* icon : icons) icon->setScale(kIconScale);
}
