/*
 * Runs an experience bar through a gain level by level. doUpEffect cuts the gain into stretches
 * and queues them in steps_; onExpUpFrame uses up the queue with each frame's time and passes the
 * current state to updateProgress, which draws the bar and calls the screen's callbacks. Two free
 * functions add the words and the flash of a new level.
 */
#include "Classes/ui/widgets/ExperienceBar.h"

#include <utility>

#include "Classes/ui/widgets/Looping.h"
#include "engine/actions/Action.h"
#include "engine/base/Scheduler.h"

using namespace engine;

constexpr const char* kRunning = "running";
constexpr int kWordsTag = 11400;
constexpr float kWordsCome = 0.3f, kWordsStay = 0.3f, kWordsGo = 0.2f, kFlashFrame = 0.1f;  // seconds

ExperienceBar* ExperienceBar::create(const FillBar::Look& look, const LevelRules& rules) {
    return make<ExperienceBar>(look, rules);
}

bool ExperienceBar::init(const FillBar::Look& look, const LevelRules& rules) {
    rules_ = rules;
    bar_ = FillBar::create(look);
    setContentSize(bar_->contentSize());
    place(this, bar_, middle());
    return true;
}

void ExperienceBar::show(Experience now) {
    // The frame callback isn't cancelled here; it finds the queue empty on its next run and
    // cancels itself.
    steps_.clear();
    updateProgress(now);
}

// Each level gets the same time, however much experience it takes. From level 3 to 5 in 3 seconds
// makes three stretches of 1 second: from.exp to the need of 3, then the whole of 4, then 5 up to
// to.exp. Within one level there is a single stretch and no announcement.
void ExperienceBar::doUpEffect(Experience from, Experience to, float seconds) {
    for (int level = from.level; level <= to.level; ++level) {
        KovExpUpData& step = steps_.emplace_back();
        step.fTotalTime = step.fRestTime = seconds / static_cast<float>(to.level - from.level + 1);
        step.nLevel = level;
        step.bLevelUp = level < to.level;
        step.bShine = step.bLevelUp && level == from.level;
        // Later levels start from 0, but from 1 for soldiers.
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
        // What is left over is the rest time with its sign turned: 0.02 left and a frame of 0.05
        // give 0.03 for the next stretch. An unfinished stretch gives a negative number, which
        // ends the loop.
        seconds = -step.fRestTime;
        const bool hasEnded = step.fRestTime <= 0;
        const Experience now{step.nLevel, hasEnded ? step.nDstExp : static_cast<int>(step.fSrcExp)};
        // The flags are cleared as they are read, so a stretch that spans many frames announces
        // its level once, on its first frame.
        const bool announces = std::exchange(step.bLevelUp, false), shines = std::exchange(step.bShine, false);
        // Removed before the callbacks run, since one of them may call show or doUpEffect and
        // change the queue; step isn't touched after this.
        if (hasEnded) steps_.pop_front();
        if (announces && onLevelUp) onLevelUp(shines);
        updateProgress(now);
    }
    if (steps_.empty()) scheduler().cancel(this, kRunning);
}

void ExperienceBar::updateProgress(Experience now) {
    const bool isFull = rules_.isFull(now);
    const std::string said = words ? words(now, isFull) : "";
    if (isFull)
        bar_->showFull(said);
    else
        bar_->show(now.exp, rules_.needOf(now.level), said);
    if (onShown) onShown(now, isFull);
}

void floatLevelUp(Node* parent, const Spot& spot, float rise) {
    if (parent->childByTag(kWordsTag)) return;
    Sprite* const words = placePicture(parent, "Image/Public/Public_LevelUp.png", spot);
    words->setTag(kWordsTag);
    // Starts invisible so that the fade-in has something to do.
    words->setOpacity(0);
    words->run(sequence({together({fadeIn(kWordsCome), moveBy(kWordsCome, {0, scaled(rise)})}), delay(kWordsStay),
                         fadeOut(kWordsGo), removeSelf()}));
}

void flashLevelUp(Node* parent, const Spot& spot) { place(parent, createOnce("Icon_LevelUp", kFlashFrame), spot); }
