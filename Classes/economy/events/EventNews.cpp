/*
 * Hooks the events into features() as functions that are called later, so that the manager is
 * asked anew each time and no copy of its state grows old. news() turns the events that haven't
 * ended into plain numbers, and two of the city's buttons take their red dots from hasNotify().
 */
#include "Classes/economy/events/EventNews.h"

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/tasks/KovTask.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/main/KovMainButtonId.h"

static KovActivityManager& events() { return *KovActivityManager::sharedInstance(); }

// Not those that have ended: the city would go on offering rewards that can't be fetched.
static std::vector<ActivityNews> news() {
    std::vector<ActivityNews> all;
    for (const KovActivity& event : events().getvActivities()) {
        if (event.isExpired()) continue;
        ActivityNews& one = all.emplace_back();
        one.id = event.getnId();
        one.type = static_cast<int>(event.getnType());
        one.isVisible = event.isVisible();
        // Reckoned in 64 bits, because the difference of two ints can overflow an int. It is
        // negative while the event has yet to begin.
        one.age = bounded(0LL + events().getnSystemTime() - event.getnValidBeginTime());
        for (const KovTask* task : event.getvTasks())
            one.tasks.push_back({task->getnId(), static_cast<int>(task->getnStatus())});
    }
    return all;
}

void addEventNews() {
    features().loadingSteps["KovActivityManager"] = [] { events().init(); };
    features().activities = news;
    features().hub[KovMainButtonId::activities].hasNotify = [] { return events().hasNotify(); };
    features().hub[KovMainButtonId::firstRecharge].hasNotify = [] {
        const KovActivity* const offer = events().getActivityByType(KovActivityType::firstRecharge);
        return offer && offer->hasNotify();
    };
}
