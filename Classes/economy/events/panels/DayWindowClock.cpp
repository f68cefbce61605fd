/*
 * Shows what is left of an event's current day and reports when another day begins. Beats and task
 * changes both lead to update, which asks the event for its valid day. The event is kept by
 * pointer and must outlive this node.
 */
#include "Classes/economy/events/panels/DayWindowClock.h"

#include <limits>

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/events/panels/TaskParts.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/time/KovCDLabel.h"

using namespace engine;

DayWindowClock* DayWindowClock::create(const KovActivity& event, const Spot& words, DayBegan began) {
    return make<DayWindowClock>(event, words, std::move(began));
}

// The countdown only gives the beat. The time is the manager's, which decides what is valid and which a server may set.
bool DayWindowClock::init(const KovActivity& event, const Spot& words, DayBegan began) {
    event_ = &event;
    began_ = std::move(began);
    words_ = placeLabel(this, "", {22, kCream}, words);
    ticks_ = KovCountDown::create();
    ticks_->start(std::numeric_limits<int>::max(), 1, this, [this](int) { update(); });
    // follow also calls update at once, so began_ and words_ must be set by now.
    follow(this, {kTasksChanged}, [this] { update(); });
    return true;
}

void DayWindowClock::update() {
    const KovActivity* const today = event_->getValidSubActivity();
    // Remembering the day makes the callback run once a day, not at each beat.
    if (today && today != day_) began_(*(day_ = today));
    if (!day_) return;
    const int end = day_->getnValidEndTime();
    words_->setText(end == 0 ? "" : clockText(KovActivityManager::sharedInstance()->secondsUntil(end)));
}
