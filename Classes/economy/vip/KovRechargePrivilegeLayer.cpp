/*
 * Shows one page of privileges at a time, with a title, a page indicator and two arrows. Whatever
 * turns the page, an arrow or the screen around it, goes through setLevel(), which limits the
 * level and brings title, arrows, indicator and list into step.
 */
#include "Classes/economy/vip/KovRechargePrivilegeLayer.h"

#include <algorithm>

#include "Classes/economy/vip/PrivilegeList.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/PanelParts.h"

using namespace engine;

constexpr Size kSize{880, 398}, kFrameSize{430, 300}, kListSize{430, 285};
constexpr Spot kFrame{{370, 24}, {0, 0}}, kList{{0, 7}, {0, 0}}, kPicture{{40, 24}, {0, 0}};
constexpr Spot kTitle{{492, 356}, {0, 0.5f}}, kIndicator{{838, 38}};
constexpr Point kPrev{36, 199}, kNext{842, 199};
constexpr float kWordGap = 7;
constexpr Lettering kTitleLetters{26, {243, 192, 152}}, kNumberLetters{26, kAmber},
    kIndicatorLetters{22, {196, 157, 126}};
constexpr int kPageSound = 136200045;

// Counts on both labels being anchored at their left edge. In design pixels, a word 50 wide at 492
// puts the next one at 549.
static void putAfter(Node* word, const Node* before) {
    word->setPosition(before->position() + Point{before->contentSize().width + scaled(kWordGap), 0});
}

KovRechargePrivilegeLayer* KovRechargePrivilegeLayer::create() { return make<KovRechargePrivilegeLayer>(); }

bool KovRechargePrivilegeLayer::init() {
    setContentSize(scaled(kSize));
    placePicture(this, "Recharge_Privilege.png", kPicture);
    list_ = PrivilegeList::create(kListSize, "Public_V2_Dec_HengXiangGeXian_HongSe.png");
    place(placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang08.png", kFrameSize, kFrame), list_, kList);

    const Node* const prefix = placeLabel(this, text("Recharge_Title_Prefix"), kTitleLetters, kTitle);
    // The number is a label of its own for its colour. The prefix keeps its width, so the number
    // is placed once; the suffix moves with each new number.
    number_ = placeLabel(this, "", kNumberLetters, kTitle);
    putAfter(number_, prefix);
    suffix_ = placeLabel(this, text("Recharge_Title_Suffix"), kTitleLetters, kTitle);
    indicator_ = placeLabel(this, "", kIndicatorLetters, kIndicator);
    prev_ = addArrow(-1, kPrev);
    next_ = addArrow(1, kNext);
    // Needs all the parts above. nShownLevel is still 0, so this counts as a change and draws page
    // 1.
    setLevel(0);
    return true;
}

Node* KovRechargePrivilegeLayer::addArrow(int step, Point at) {
    return placePageArrow(this, step, {at}, [this, step] {
        playSound(kPageSound);
        // Reads the level at the time of the tap, not when the arrow was made.
        setLevel(nShownLevel + step);
    });
}

void KovRechargePrivilegeLayer::setLevel(int level) {
    const int last = KovRechargeManager::sharedInstance()->getnVipMaxLevel();
    // With 10 levels and page 4 open, 11 stays on 4 and 0 goes to 1.
    level = std::max(level > last ? nShownLevel : level, 1);
    // Stores the new level and compares the old one; for the same page there is nothing to redraw.
    if (std::exchange(nShownLevel, level) == level) return;
    prev_->setVisible(level > 1);
    next_->setVisible(level < last);
    number_->setText(std::to_string(level));
    putAfter(suffix_, number_);
    indicator_->setText(last > 0 ? std::to_string(level) + "/" + std::to_string(last) : "");
    list_->show(level);
}
