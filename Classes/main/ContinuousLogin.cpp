/*
 * Shows a soldier with a countdown for the current day of the continuous login event, and takes
 * both away when there is nothing to wait for or to fetch. `update` decides this from the event's
 * news and the configured day, calls `build` when the picture is missing, and starts the
 * countdown. The countdown then calls `showTime`, which reads the rest from it. `time_` also tells
 * whether the picture stands: it is null exactly while nothing is built.
 */
#include "Classes/main/ContinuousLogin.h"

#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/framework/KovJsonManager.h"
#include "Classes/framework/KovSceneManager.h"
#include "Classes/framework/Text.h"
#include "Classes/main/HubSounds.h"
#include "Classes/main/MainViewFigure.h"
#include "Classes/player/KovProtagonistManager.h"

using namespace engine;

constexpr Size kSize{154, 130};
constexpr Point kSoldier{77, 24}, kTime{77, 17};
constexpr float kScale = 0.7f;
constexpr uint8_t kPlateOpacity = 125;
constexpr Color kDue{75, 226, 247}, kWaiting{255, 233, 173};

constexpr int kEventType = 2, kDone = 2, kRewarded = 3;
constexpr int kDay = 86400;  // seconds

// The table counts days from 1 and the tasks from 0. A configured 0 becomes -1, which `update`
// takes as no event.
static int dayIndex() { return KovJsonManager::getGlobalConfig("ActivityContinuous_Day").i() - 1; }

ContinuousLogin* ContinuousLogin::create() { return make<ContinuousLogin>(); }

bool ContinuousLogin::init() {
    Layer::init(scaled(kSize));
    countDown_ = KovCountDown::create();
    update();
    return true;
}

void ContinuousLogin::onExit() {
    countDown_->destroy();
    Layer::onExit();
}

void ContinuousLogin::update() {
    countDown_->stop();
    const auto events = features().activities && !scenes().getbIsAppstoreAudit() ? features().activities()
                                                                                 : std::vector<ActivityNews>();
    const auto event =
        std::find_if(events.begin(), events.end(), [](const auto& one) { return one.type == kEventType; });
    const int day = dayIndex();
    // The last task of the event is left out. With 8 tasks the indexes 0 to 6 pass and 7 doesn't.
    const bool isOn = event != events.end() && day >= 0 && day + 1 < static_cast<int>(event->tasks.size());
    const int status = isOn ? event->tasks[static_cast<size_t>(day)].status : 0;
    if (status == 0 || status == kRewarded) {
        removeAllChildren();
        // The label went with the children, so the pointer must be cleared; this also makes the
        // next `update` build again.
        time_ = nullptr;
        return;
    }
    if (!time_) build(event->id);
    // The task of day index 2 is due 172800 seconds after the start. At an age of 100000 seconds
    // 72800 are left, shown as 20:13:20. A task that is done has no wait.
    const int left = status == kDone ? 0 : day * kDay - event->age;
    if (left > 0) countDown_->start(left, 1, this, [this](int) { showTime(); });
    showTime();
}

void ContinuousLogin::build(int activity) {
    const int soldier = KovJsonManager::getGlobalConfig("ActivityContinuous_Soldier").i();
    const auto open = [activity] {
        play(HubSound::tap);
        // The activity is fixed when the figure is built, but the day is looked up at the tap.
        features().activity(activity, dayIndex());
    };
    if (const SolrBaseSoldier* kind = KovProtagonistManager::sharedInstance()->GetSoldierById(soldier)) {
        if (Node* figure = MainViewFigure::create(*kind, kScale, open)) place(this, figure, {kSoldier, {0.5f, 0}});
    }
    placePicture(this, "Main_ContinuousBg.png", {kTime})->setOpacity(kPlateOpacity);
    time_ = placeLabel(this, "", {24}, {kTime});
}

void ContinuousLogin::showTime() {
    // Hours aren't cut at 24, so a wait of more than a day shows as, say, 30:00:00.
    const int left = countDown_->getRestTime();
    time_->setTextColor(left > 0 ? kWaiting : kDue);
    time_->setText(left > 0 ? formatText("%02d:%02d:%02d", {left / 3600, left / 60 % 60, left % 60})
                            : text("Activity_Format_29"));
}
