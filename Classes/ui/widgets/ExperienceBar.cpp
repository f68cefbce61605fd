#include "Classes/ui/widgets/ExperienceBar.h"

#include <algorithm>
#include <utility>

#include "Classes/framework/loading/KovAnimationManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Scheduler.h"

using namespace engine;

constexpr const char* kRunning = "running";
constexpr float kWordsCome = 0.3f, kWordsStay = 0.3f, kWordsGo = 0.2f, kFlashFrame = 0.1f;  // seconds

ExperienceBar* ExperienceBar::create(const Look& look, const LevelRules& rules) {
    return make<ExperienceBar>(look, rules);
}

bool ExperienceBar::init(const Look& look, const LevelRules& rules) {
    rules_ = rules;
    setContentSize(placePicture(this, look.ground, {{0, 0}, {0, 0}})->contentSize());
    yellow_ = placePicture(this, look.yellow, middle());
    green_ = placePicture(this, look.green, {{0, 0}, {0, 0}});
    green_->setPosition(yellow_->boundingBox().x, yellow_->boundingBox().y);
    return true;
}

void ExperienceBar::show(Experience now) {
    steps_.clear();
    updateProgress(now);
}

void ExperienceBar::doUpEffect(Experience from, Experience to, float seconds) {
    for (int level = from.level; level <= to.level; ++level) {
        KovExpUpData& step = steps_.emplace_back();
        step.fTotalTime = step.fRestTime = seconds / static_cast<float>(to.level - from.level + 1);
        step.nLevel = level;
        step.bLevelUp = level < to.level;
        step.bShine = step.bLevelUp && level == from.level;
        step.fSrcExp = static_cast<float>(level == from.level ? from.exp : rules_.isSoldier ? 1 : 0);
        step.nDstExp = step.bLevelUp ? rules_.needOf(level) : to.exp;
        step.fSpeed = (static_cast<float>(step.nDstExp) - step.fSrcExp) / step.fTotalTime;
    }
    scheduler().everyFrame(this, kRunning, [this](float frame) { onExpUpFrame(frame); });
}

// What a stretch leaves of the frame goes to the next, so that a gain takes its time however many levels it has.
void ExperienceBar::onExpUpFrame(float seconds) {
    while (!steps_.empty() && seconds > 0) {
        KovExpUpData& step = steps_.front();
        step.fSrcExp += seconds * step.fSpeed;
        step.fRestTime -= seconds;
        seconds = -step.fRestTime;
        const bool hasEnded = step.fRestTime <= 0;
        const Experience now{step.nLevel, hasEnded ? step.nDstExp : static_cast<int>(step.fSrcExp)};
        const bool announces = std::exchange(step.bLevelUp, false), shines = step.bShine;
        if (hasEnded) steps_.pop_front();
        if (announces && onLevelUp) onLevelUp(shines);
        updateProgress(now);
    }
    if (steps_.empty()) scheduler().cancel(this, kRunning);
}

void ExperienceBar::updateProgress(Experience now) {
    const bool isFull = rules_.isFull(now);
    const int need = rules_.needOf(now.level);
    const float part = need > 0 ? std::clamp(static_cast<float>(now.exp) / static_cast<float>(need), 0.f, 1.f) : 0;
    const Size whole = yellow_->contentSize();
    yellow_->setVisible(isFull);
    green_->setVisible(!isFull && part > 0);
    green_->setTextureRect({0, 0, whole.width * part, whole.height});
    if (onShown) onShown(now, isFull);
}

void floatLevelUp(Node* parent, const Spot& spot, float rise) {
    Sprite* const words = placePicture(parent, "Image/Public/Public_LevelUp.png", spot);
    words->setOpacity(0);
    words->run(sequence({together({fadeIn(kWordsCome), moveBy(kWordsCome, {0, scaled(rise)})}), delay(kWordsStay),
                         fadeOut(kWordsGo), removeSelf()}));
}

void flashLevelUp(Node* parent, const Spot& spot) {
    Animation* const flash = KovAnimationManager::sharedInstance()->animationWithName("Icon_LevelUp", kFlashFrame);
    if (!flash) return;
    Sprite* const sprite = Sprite::createWithFrame(flash->frames().front());
    place(parent, sprite, spot);
    sprite->run(sequence({animate(flash), removeSelf()}));
}
