/*
 * Decides from one task of the login event whether the soldier stands here, and writes the time
 * left under him. The update does all of this: it stops the old count, clears the layer or builds
 * it once, then starts a new count that rewrites the label each second. It has to be called again
 * whenever the events change.
 */
#include "Classes/main/city/ContinuousLogin.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/framework/time/KovCDLabel.h"
#include "Classes/main/HubSounds.h"
#include "Classes/main/city/Activities.h"
#include "Classes/main/city/MainViewFigure.h"
#include "Classes/player/KovProtagonistManager.h"

using namespace engine;

constexpr Point kSoldier{77, 20}, kTime{77, 0};
constexpr float kScale = 0.7f;
constexpr uint8_t kPlateOpacity = 125;
constexpr Color kDue{75, 226, 247}, kWaiting{255, 233, 173};
constexpr Lettering kTimeLetters{24, kWaiting, 2, kNightBlue, -3};

constexpr int kDay = 86400;  // seconds

// The setting counts days from 1, the tasks from 0. A setting of 0 gives -1, which update()
// refuses.
static int dayIndex() { return KovJsonManager::getGlobalConfig("ActivityContinuous_Day").i() - 1; }

ContinuousLogin* ContinuousLogin::create() { return make<ContinuousLogin>(); }

bool ContinuousLogin::init() {
    Layer::init(scaled(kSize));
    countDown_ = KovCountDown::create();
    return true;
}

void ContinuousLogin::onExit() {
    // The countdown calls back into this layer, so it ends before the layer leaves.
    countDown_->destroy();
    Layer::onExit();
}

void ContinuousLogin::update() {
    // This comes before the early return below, or a running count would reach for time_ after it
    // has been emptied.
    countDown_->stop();
    const auto event = Activities::byType(Activities::kContinuousLogin);
    const int day = dayIndex();
    // The last task of the event does not count as a day here: with seven tasks, the index may run
    // from 0 to 5.
    const bool isOn = event && day >= 0 && day + 1 < static_cast<int>(event->tasks.size());
    const int status = isOn ? event->tasks[static_cast<size_t>(day)].status : 0;
    if (status == 0 || status == Activities::kRewarded) {
        removeAllChildren();
        // time_ also tells whether the figure has been built, so it must go together with the
        // children.
        time_ = nullptr;
        return;
    }
    if (!time_) build(event->id);
    // Multiplied in 64 bits, so that a large day cannot overflow before bounded() sees it. For
    // index 2 and an event 100000 seconds old, 172800 - 100000 leaves 72800 seconds. A finished
    // task waits for nothing.
    const int left = status == Activities::kDone ? 0 : bounded(1LL * day * kDay - event->age);
    if (left > 0) countDown_->start(left, 1, this, [this](int) { updateContinuousCD(); });
    // With no time left no count starts, and this call alone writes the label.
    updateContinuousCD();
}

void ContinuousLogin::build(int activity) {
    const int soldier = KovJsonManager::getGlobalConfig("ActivityContinuous_Soldier").i();
    // The event's id is fixed when the figure is built; the day is read anew at each touch.
    const auto onContinuousButton = [activity] {
        play(HubSound::tap);
        features().activity(activity, dayIndex());
    };
    placePicture(this, "Main_ContinuousStand.png", middle());
    if (const SolrBaseSoldier* kind = KovProtagonistManager::sharedInstance()->GetSoldierById(soldier)) {
        if (Node* figure = MainViewFigure::create(*kind, kScale, onContinuousButton))
            place(this, figure, {kSoldier, {0.5f, 0}});
    }
    placePicture(this, "Main_ContinuousBg.png", {kTime})->setOpacity(kPlateOpacity);
    time_ = placeLabel(this, "", kTimeLetters, {kTime});
}

void ContinuousLogin::updateContinuousCD() {
    const int left = countDown_->getRestTime();
    time_->setTextColor(left > 0 ? kWaiting : kDue);
    time_->setText(left > 0 ? clockText(left) : text("Activity_Format_29"));
}
