/*
 * Draws one row of the task popup and handles the taps on it. init makes the parts that last;
 * setData fills them for one task and makes the rest anew under details_. A finished task gets the
 * fetch button, while any other goes by its subtype to a count, a hint or a helping button. The
 * cell keeps a pointer to the task, not a copy, so the task has to outlive its stay in the row,
 * and the taps see its present state.
 */
#include "Classes/economy/tasks/KovTaskCell.h"

#include "Classes/economy/tasks/GoTo.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/base/Log.h"

using namespace engine;

constexpr Point kLeft{0, 0.5f};
constexpr Point kIcon{64, 62}, kTitle{130, 101}, kContent{130, 65}, kRewards{130, 27}, kStamp{470, 98};
constexpr float kBandOverhang = 8, kTextWidth = 380, kRewardIconHeight = 30, kAfterIcon = 3, kBetweenRewards = 12;
constexpr Point kSide{612, 62}, kAboveButton{612, 97}, kBelowWords{612, 44};
constexpr float kSideWidth = 176;
constexpr Lettering kTitleLetters{26, {255, 255, 255}}, kContentLetters{22, kPaleBlue},
    kRewardLetters{22, {161, 217, 233}}, kTips{24, {150, 195, 208}}, kProgress{26, kPaleBlue};

constexpr int kFetchSound = 136200036;
constexpr int kDaysOfACard = 30;  // with fewer left, the next one is offered

KovTaskCell* KovTaskCell::create() { return make<KovTaskCell>(); }

bool KovTaskCell::init() {
    setContentSize(scaled(kSize));
    background_ = KovMovableSprite::create();
    setStretchedImage(*background_, "Image/Public/BG/Public_V2_XinXiKuang03.png", kSize);
    background_->setClickEvent(this, [this] { onTaskClick(); });
    place(this, background_, middle());

    placePicture(this, "Task_IconBg.png", {kIcon});
    // The band begins 8 to the left of the text that lies on it: at 122 for text at 130.
    for (const Point line : {kContent, kRewards})
        placePicture(this, "Task_TextBg.png", {line - Point{kBandOverhang, 0}, kLeft});
    stamp_ = placePicture(this, "Task_Status_Cleared.png", {kStamp});
    title_ = placeLabel(this, "", kTitleLetters, {kTitle, kLeft});
    content_ = placeLabel(this, "", kContentLetters, {kContent, kLeft});
    const Label* const heading = placeLabel(this, text("Task_Reward"), kRewardLetters, {kRewards, kLeft});
    // Measured, because the heading's width changes with the language. If it is 100 wide, the
    // rewards start at 130 + 100 + 12 = 242.
    rewardsFrom_ = kRewards.x + designSize(heading).width + kBetweenRewards;
    place(this, details_ = Node::create(), {});

    pFetchButton = placeButton(this, "Task_RewardButton_N.png", {kSide}, [this] { onFetchButton(); });
    // The three helping buttons share one place, so no more than one may be visible. It is lower
    // than the fetch button's, to leave room for words above.
    gotoButton_ = placeButton(this, "Task_GotoButton_N.png", {kBelowWords}, [this] { onGotoButton(); });
    rechargeButton_ = placeButton(this, "Task_RechargeButton_N.png", {kBelowWords}, sayNotOpen);
    buyButton_ = placeButton(this, "Task_BuyButton_N.png", {kBelowWords}, sayNotOpen);
    return true;
}

// --- what it shows ---

static bool isMonthCard(const KovTask* task) { return task == KovTaskManager::sharedInstance()->getpMonthCardTask(); }

// Fitted after every change, since the width depends on the new words.
static void say(Label* label, const std::string& words) {
    label->setText(words);
    fitWidth(label, kTextWidth);
}

void KovTaskCell::setData(const KovTask& task) {
    // Set before anything else, as the methods called below read the task from here.
    task_ = &task;
    const bool isFinished = task.getnStatus() == KovTaskStatus::finished;
    background_->setSelected(isFinished);
    say(title_, task.getsName());
    title_->setColor(isFinished ? kCream : kTitleLetters.color);
    say(content_, task.getsDesc());
    stamp_->setVisible(isFinished && !isMonthCard(task_));
    pFetchButton->setVisible(isFinished);
    // All are hidden first; showSide then brings back the one that this task needs, if any.
    for (Node* const button : {gotoButton_, rechargeButton_, buyButton_}) button->setVisible(false);

    // Takes away the last task's icon, rewards and side words, which would otherwise stay beneath
    // the new ones.
    details_->removeAllChildren();
    placePicture(details_, task.getIcon(), {kIcon});
    showRewards();
    if (!isFinished) showUnderWay();
}

void KovTaskCell::showRewards() {
    Pieces rewards;
    for (const KovReward& reward : inDisplayOrder(task_->getvRewards())) {
        const std::string picture = reward.getIcon();
        Node* const icon = createPicture(picture.empty() ? "Public_Func_PiaoZi_Xiao.png" : picture);
        // Brings pictures of different sizes to one height: one that is 60 high is scaled by 0.5.
        // A height of zero is left alone, as it can't be divided by.
        if (const float height = designSize(icon).height; height > 0) icon->setScale(kRewardIconHeight / height);
        Label* const count = createLabel("x" + std::to_string(reward.getnCount()), kRewardLetters);
        rewards.push_back(createLine({icon, count}, kAfterIcon));
    }
    Node* const row = placeLine(details_, rewards, {{rewardsFrom_, kRewards.y}, kLeft}, kBetweenRewards);
    // The rewards may reach as far right as the texts above, to 130 + 380 = 510. When they start
    // at 242, 268 is left for them.
    fitWidth(row, kRewards.x + kTextWidth - rewardsFrom_);
}

void KovTaskCell::showUnderWay() {
    const std::string progress = formatText("%d/%d", {task_->getnProgress(), task_->getnTarget()});
    switch (task_->getnSubType()) {
        case KovTaskSubType::hint:
            return showHint();
        case KovTaskSubType::progress:
        case KovTaskSubType::level:
            return showSide(progress, kProgress);
        case KovTaskSubType::goTo:
            // Grey while there is a reason not to go. The tap handler doesn't look at the colour:
            // goTo asks again and shows the reason.
            setGrey(*gotoButton_, !whyNotTo(task_->getnPlayType(), task_).empty());
            return showSide(progress, kProgress, gotoButton_);
        default:
            return;
    }
}

// A month card with days left, or with its reward already fetched, tells the days; below 30 it
// offers the next card, so at 29 but not at 30. The fetched flag matters at 0 days, where the row
// would otherwise fall through to the offer to buy. That offer also serves the ultimate card, and
// other tasks get a plain hint.
void KovTaskCell::showHint() {
    if (isMonthCard(task_)) {
        const KovRechargeManager& card = *KovRechargeManager::sharedInstance();
        const int days = card.getnMonthCardRemain();
        if (days >= 1 || card.getbMonthCardFetched())
            return showSide(text("Task_Warning_2", days), kTips, days < kDaysOfACard ? rechargeButton_ : nullptr);
    } else if (task_->getnPlayType() != KovTaskPlayType::ultimateCard) {
        return showSide(text("Task_Warning_1"), kTips);
    }
    showSide(text("Task_Warning_3"), kTips, buyButton_);
}

void KovTaskCell::showSide(const std::string& words, const Lettering& lettering, KovMovableSprite* button) {
    // Words alone stand in the middle of the side, at 62; with a button they move up to 97, above
    // it.
    fitWidth(placeLabel(details_, words, lettering, {button ? kAboveButton : kSide}), kSideWidth);
    if (button) button->setVisible(true);
}

// --- taps ---

void KovTaskCell::onTaskClick() { KovWarningBox::refuse(text("Task_Unfinished")); }

void KovTaskCell::onFetchButton() {
    // Asked again at the tap, because the task may have changed since the row was filled.
    if (task_->getnStatus() != KovTaskStatus::finished) return;
    playSound(kFetchSound);
    logInfo("onFetchButton %d", task_->getnId());
    // The month card's reward is fetched through the recharge manager and needs no task id.
    if (isMonthCard(task_))
        KovRechargeManager::sharedInstance()->fetchMonthCardReward();
    else
        KovTaskManager::sharedInstance()->fetchReward(task_->getnId());
}

void KovTaskCell::onGotoButton() {
    if (task_->getnStatus() != KovTaskStatus::underWay || task_->getnSubType() != KovTaskSubType::goTo) return;
    logInfo("onGotoButton %d", task_->getnId());
    goTo(task_->getnPlayType(), task_);
}
