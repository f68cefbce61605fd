/*
 * Shows the commander's skill points with the time to the next one and a button to buy more. A
 * message about the points and a tick each second both lead to onUpdatePointState(), which redraws
 * the number, makes it pulse and tells the owner through changed_. The ticking stops when no point
 * is on its way and is started again by the next message.
 */
#include "Classes/commander/skills/SkillPointBar.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/actions/Action.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Point kPlate{148, 25}, kIcon{60, 25}, kPoints{148, 25}, kBuy{234, 25}, kRegain{272, 25};
constexpr Lettering kPointLetters{26, kCream}, kRegainLetters{20, {142, 191, 202}};
constexpr float kRegainWidth = 200;
constexpr int kMostToBuyAt = 99, kLongEnough = 30 * 24 * 60 * 60;

static KovCommandManager& manager() { return *KovCommandManager::sharedInstance(); }

static std::string pointsText() {
    return std::to_string(manager().getnSkillPoint()) + "/" + std::to_string(manager().getnMaxSkillPoint());
}

static bool isFull() { return manager().getnSkillPoint() >= manager().getnMaxSkillPoint(); }

// 0 while none is on its way.
static int secondsToNextPoint() {
    const int interval = KovJsonManager::getGlobalConfig("Cmad_GetSkillPointTime").i() * 60;
    const int untilFull = manager().getnCooldownTime();
    // The time until all points are back is reduced to the time until the next one. With an
    // interval of 600 seconds, 1500 left gives 1499 % 600 + 1 = 300. Taking 1 off first makes 1200
    // give 600 and not 0, which would mean that none is coming.
    return isFull() || interval <= 0 || untilFull <= 0 ? 0 : (untilFull - 1) % interval + 1;
}

SkillPointBar* SkillPointBar::create(std::function<void()> changed) { return make<SkillPointBar>(std::move(changed)); }

bool SkillPointBar::init(std::function<void()> changed) {
    changed_ = std::move(changed);
    setContentSize(
        placePicture(this, "Public_V2_Frame_DaChangTiaoJianBianDiKuang.png", {{0, 0}, {0, 0}})->contentSize());
    placePicture(this, "Public_V2_Frame_MingChengTiaoDiKuang_LiangLan_Xiao.png", {kPlate});
    placePicture(this, "CMD_SkillPoint.png", {kIcon});
    points_ = placeLabel(this, "", kPointLetters, {kPoints});
    regain_ = placeLabel(this, "", kRegainLetters, {kRegain, {0, 0.5f}});
    buy_ = placeButton(this, "Public_V2_Btn_JiaHao_ShengJi_N.png", {kBuy}, onBuySkillPointBtnClick);
    showPoints();
    countDown_ = KovCountDown::create();
    startCountDown();
    notifications().observe(this, "MSG_CMD_ScienceSkillPoint", [this](Object*) {
        onUpdatePointState();
        startCountDown();
    });
    return true;
}

void SkillPointBar::onExit() {
    countDown_->destroy();
    Node::onExit();
}

void SkillPointBar::startCountDown() {
    // Started before showRegain(), which stops it at once if no point is on its way; the other way
    // round it would go on ticking.
    countDown_->start(kLongEnough, 1, this, [this](int) { onCountDownFunc(); });
    showRegain();
}

// With 99 points the player may still buy; from 100 on the button is grey and a click only shows a
// warning.
static bool maySellMore() { return manager().getnSkillPoint() <= kMostToBuyAt; }

void SkillPointBar::showPoints() {
    points_->setText(pointsText());
    setGrey(*buy_, !maySellMore());
}

void SkillPointBar::onUpdatePointState() {
    showPoints();
    // Ends a pulse that is still running, so that two changes in quick succession don't scale the
    // label against each other.
    points_->stopAllActions();
    points_->run(sequence({scaleTo(0.15f, 1.5f), scaleTo(0.35f, 1)}));
    changed_();
}

void SkillPointBar::onCountDownFunc() {
    // Comparing the texts also finds a change for which no message came, in the points or in their
    // maximum.
    if (points_->text() != pointsText()) onUpdatePointState();
    showRegain();
}

void SkillPointBar::showRegain() {
    if (const int seconds = secondsToNextPoint()) {
        // 125 seconds are shown as 2 and 5.
        regain_->setText(text("CMAD_SKILL_POINT_REGAIN", seconds / 60, seconds % 60));
    } else {
        regain_->setText(isFull() ? text("CMAD_SKILL_POINT_FULL") : "");
        countDown_->stop();
    }
    fitWidth(regain_, kRegainWidth);
}

void SkillPointBar::onBuySkillPointBtnClick() {
    if (maySellMore())
        manager().onShowBuyPointBox("");
    else
        KovWarningBox::show(text("CMAD_SKILL_POINT_BUY_FULL"));
}
