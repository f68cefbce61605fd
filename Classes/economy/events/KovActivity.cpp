/*
 * Tells from the manager's clock and the task states whether an event shows, counts, has ended or
 * deserves a red dot. The time checks go through holds(), and hasNotify() then looks, by the
 * event's type, at its own tasks, at those of today's part or at the new-server tabs. A notice's
 * dot depends on no task: it lasts until setRead() has stored the notice in the local cache.
 */
#include "Classes/economy/events/KovActivity.h"

#include <algorithm>
#include <functional>

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/tasks/KovTask.h"
#include "Classes/framework/data/KovLocalCache.h"
#include "engine/base/Notifications.h"

using Type = KovActivityType;

constexpr const char* kNoticeCache = "KovActivity_NoticeCache.json";

static int now() { return KovActivityManager::sharedInstance()->getnSystemTime(); }

// The end is no longer inside: a window from 100 to 200 holds at 199 but not at 200.
static bool holds(int begin, int end) { return (begin == 0 && end == 0) || (begin <= now() && now() < end); }

static bool hasFinished(const std::vector<KovTask*>& tasks) {
    return std::any_of(tasks.begin(), tasks.end(),
                       [](const KovTask* task) { return task->getnStatus() == KovTaskStatus::finished; });
}

// A notice that is put up again, until another time, is a new one.
static std::string keyOf(const KovActivity& notice) {
    return std::to_string(notice.getnId()) + "_" + std::to_string(notice.getnVisibleEndTime());
}

bool KovActivity::isVisible() const { return holds(nVisibleBeginTime, nVisibleEndTime); }
bool KovActivity::isValid() const { return holds(nValidBeginTime, nValidEndTime); }
// Without the check of isValid(), a window of 0 and 0, which always holds, would count as over,
// since now() is past 0.
bool KovActivity::isExpired() const { return !isValid() && now() >= nValidEndTime; }

bool KovActivity::countsByDay() const {
    return nType == Type::dayAccumulativeConsume || nType == Type::dayTotalRecharge ||
           nType == Type::dayTotalCountRecharge || nType == Type::rechargeOnce;
}

const KovActivity* KovActivity::getValidSubActivity() const {
    if (!countsByDay()) return nullptr;
    const auto today = std::find_if(vSubActivities.begin(), vSubActivities.end(), std::mem_fn(&KovActivity::isValid));
    return today == vSubActivities.end() ? nullptr : &*today;
}

bool KovActivity::hasNotify() const {
    if (!bShowNotify || isExpired()) return false;
    switch (nType) {
        case Type::notice:
            return !KovLocalCache::readBoolValue(kNoticeCache, keyOf(*this));
        case Type::newServer: {
            const auto& tabs = KovActivityManager::sharedInstance()->getvNewServerTabs();
            return std::any_of(tabs.begin(), tabs.end(), std::mem_fn(&KovActivityTab::hasNotify));
        }
        case Type::continuousLogin:
        case Type::firstRecharge:
        case Type::accumulativeLogin:
        case Type::totalLottery:
        case Type::accumulativeConsume:
        case Type::totalRecharge:
        case Type::totalRechargeDay:
            return hasFinished(vTasks);
        default: {
            // Types that don't count by the day and aren't named above end here as well: they get
            // null, and so no dot.
            const KovActivity* const today = getValidSubActivity();
            return today && hasFinished(today->vTasks);
        }
    }
}

void KovActivity::setRead() const {
    // hasNotify() turns false once this is stored, so opening the notice again neither writes nor
    // posts a second time.
    if (nType != Type::notice || !hasNotify()) return;
    KovLocalCache::writeBoolValue(kNoticeCache, keyOf(*this), true);
    engine::notifications().post("MSG_Task_ActivityUpdated");
}

bool KovActivityTab::isOpen() const { return nBeginTime == 0 || now() >= nBeginTime; }
bool KovActivityTab::hasNotify() const { return isOpen() && hasFinished(vTasks); }
