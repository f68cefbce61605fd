/*
 * Runs two countdowns over one skill button and tells the button through enable_ when to go off
 * and on. Its own countdown is begun by start and stepped from outside through countDown; the
 * public one subscribes itself to the battle clock and cancels itself at zero. Both scale the time
 * by the battle's speed and stand still while counts() is false.
 */
#include "Classes/battle/hud/CoolDownFace.h"

#include <cmath>

#include "Classes/battle/KovBattleManager.h"

using namespace engine;

constexpr float kPublicStep = 0.02f;  // seconds; as smooth as frames, but the same on every device

CoolDownFace* CoolDownFace::create(const Look& look, std::function<void(bool)> enable) {
    return make<CoolDownFace>(look, std::move(enable));
}

bool CoolDownFace::init(const Look& look, std::function<void(bool)> enable) {
    enable_ = std::move(enable);
    for (Ref<ProgressNode>* const shade : {&pProgressTimer, &pPProgressTimer}) {
        *shade = ProgressNode::create(createPicture(look.shade), ProgressNode::Kind::radialReversed);
        (*shade)->setScale(look.scale);
        addChild(*shade);
    }
    pCDTime = placeLabel(this, "", look.seconds, middle({}, 1));
    // Hidden means not running: isRunning() reads this visibility, so hiding or showing the label
    // elsewhere would change the state too.
    pCDTime->setVisible(false);
    return true;
}

bool CoolDownFace::counts() const {
    return !bIsPaused && !bCMDeadStatus && battle().isFighting() && battle().getpCommanderUnit();
}

void CoolDownFace::onSelfCommanderDead() {
    bCMDeadStatus = true;
    setVisible(false);
    enable_(true);
}

// --- its own ---

void CoolDownFace::start(int seconds, int fullSeconds) {
    fProgressIndex = static_cast<float>(seconds);
    nProgressCount = fullSeconds;
    pCDTime->setVisible(true);
    showOwn();
    enable_(false);
}

bool CoolDownFace::countDown(float seconds) {
    if (!isRunning() || !counts()) return false;
    // At speed 2, a step of 0.1 seconds takes 0.2 off the countdown.
    const float passed = seconds * battle().speed();
    const bool isOver = hasPassed(passed, fProgressIndex);
    fProgressIndex = isOver ? 0 : fProgressIndex - passed;
    pCDTime->setVisible(!isOver);
    showOwn();
    return isOver;
}

void CoolDownFace::showOwn() {
    pProgressTimer->setPercentage(100 * shareOf(fProgressIndex, static_cast<float>(nProgressCount)));
    // Taking kInstant off before rounding up keeps a tiny float remainder above a whole second
    // from showing as the next one.
    pCDTime->setText(std::to_string(whole(std::ceil(fProgressIndex - kInstant))));
}

// --- the public one ---

void CoolDownFace::showPublicCoolDown() {
    const float seconds = battle().skills().getfPublicCoolTime();
    if (seconds <= 0) return;
    fShowCPTimeAll = fPProgressIndex = seconds;
    pPProgressTimer->setPercentage(100);
    enable_(false);
    battle().clock().every(this, BattleTimer::publicCoolDown, kPublicStep, [this](float dt) { PCoolTimeFrame(dt); });
}

void CoolDownFace::PCoolTimeFrame(float seconds) {
    if (!counts()) return;
    const float passed = seconds * battle().speed();
    fPProgressIndex = hasPassed(passed, fPProgressIndex) ? 0 : fPProgressIndex - passed;
    pPProgressTimer->setPercentage(100 * shareOf(fPProgressIndex, fShowCPTimeAll));
    if (fPProgressIndex > 0) return;
    battle().clock().cancel(this, BattleTimer::publicCoolDown);
    // If its own countdown still runs, the button stays off until that one has ended as well.
    if (!isRunning()) enable_(true);
}
