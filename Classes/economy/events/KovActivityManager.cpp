/*
 * Turns the server's messages about events into the records that screens read, and keeps a clock
 * that follows the server's. init subscribes to four messages; their handlers find a record by its
 * id or its time window, or add a blank one, then write its fields and merge its tasks. The tasks
 * are looked up in the task manager, except for the first recharge, whose record gets a task of
 * its own. Redeeming and fetching go out as requests, whose answers show the rewards.
 */
#include "Classes/economy/events/KovActivityManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/device/Device.h"
#include "Classes/framework/text/Text.h"
#include "activity.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

constexpr int kClockLife = 30 * 86400;  // seconds

// Null when nothing passes the test. The pointer leads into the container itself, so in a vector
// it lasts only until the next insertion.
template <class Records, class Test>
static auto* firstOf(Records& records, Test isMeant) {
    const auto found = std::find_if(records.begin(), records.end(), isMeant);
    return found == records.end() ? nullptr : &*found;
}

// The server says everything again after a reconnect and at midnight: what is known keeps its place.
template <class Records, class Test>
static auto& knownOrNew(Records& records, Test isMeant) {
    auto* const known = firstOf(records, isMeant);
    // A new record is blank: the caller must at once write the fields that isMeant compares, or
    // the next message would add it a second time.
    return known ? *known : records.emplace_back();
}

// Merges and never removes: tasks {A, B} with the ids of B, C and an unknown D give {A, B, C}. An
// id that the task manager doesn't know is left out until a later message names it again.
template <class Ids>
static std::vector<KovTask*> withTasks(std::vector<KovTask*> tasks, const Ids& ids) {
    for (const auto id : ids) {
        KovTask* const task = KovTaskManager::sharedInstance()->getActivityTaskById(bounded(id));
        if (task && std::count(tasks.begin(), tasks.end(), task) == 0) tasks.push_back(task);
    }
    return tasks;
}

// Both ends belong to the range: with this app id 90001 and 90010 are dropped, while 90011 is
// kept. With other app ids nothing is.
static bool isBannedByChannel(int id) { return id >= 90001 && id <= 90010 && GetAppID() == "com.brenx.kov.uc"; }

void KovActivityManager::init() {
    observe<CMD_ACTIVITY_STC_UPDATEINFO>(this, [this](const auto& message) { onActivityUpdate(message); });
    observe<CMD_ACTIVITY_STC_QUESTGROUPINFO>(this, [this](const auto& message) { onSubActivityInfo(message); });
    observe<CMD_ACTIVITY_STC_NEWSERVERINFO>(this, [this](const auto& message) { onNewServerUpdate(message); });
    observe<CMD_ACTIVITY_STC_FIRSTRECHARGEINFO>(this, [this](const auto& message) { onFirstRechargeUpdate(message); });
    // onActivityUpdate uses the clock without a test, so it has to exist before the first message
    // is handled.
    clock = KovCountDown::create();
    clock->start(kClockLife, 1, this, [this](int elapsed) { onCountDownFunc(elapsed); });
}

void KovActivityManager::shutDown() {
    // There is no clock yet if the shutdown comes before init.
    if (clock) clock->destroy();
    DataManager::shutDown();
}

// The 0LL makes the sum 64 bits wide, so it can't overflow before bounded brings it back to an
// int.
void KovActivityManager::onCountDownFunc(int elapsed) { nSystemTime = bounded(0LL + nSystemTime + elapsed); }

// --- questions ---

bool KovActivityManager::hasNotify() const {
    // The pointer serves as the answer, null being false. A red dot on an event that isn't visible
    // doesn't count.
    return firstOf(vActivities, [](const KovActivity& event) { return event.isVisible() && event.hasNotify(); });
}

bool KovActivityManager::isToday(int moment) const {
    // The day of the year starts again each January, so the year has to match too: 1 January has
    // tm_yday 0 in every year.
    const std::tm today = wallClock().local(nSystemTime), then = wallClock().local(moment);
    return then.tm_year == today.tm_year && then.tm_yday == today.tm_yday;
}

// At clock time 160 a moment of 100 gives -60. The difference is taken in 64 bits, as two distant
// ints could overflow.
int KovActivityManager::secondsUntil(int moment) const { return bounded(0LL + moment - nSystemTime); }

const KovActivity* KovActivityManager::getActivityByType(KovActivityType type) const {
    return firstOf(vActivities, [type](const KovActivity& event) { return event.getnType() == type; });
}

const KovActivity* KovActivityManager::getActivityById(int id) const {
    return firstOf(vActivities, [id](const KovActivity& event) { return event.getnId() == id; });
}

// --- what the server tells ---

KovActivity& KovActivityManager::recordOf(int id) {
    // Adding to a list leaves the other records where they are. Screens hold pointers to them, so
    // a container that moves its elements would break those.
    KovActivity& event = knownOrNew(vActivities, [id](const KovActivity& one) { return one.getnId() == id; });
    event.setnId(id);
    return event;
}

void KovActivityManager::onActivityUpdate(const CMD_ACTIVITY_STC_UPDATEINFO& message) {
    clock->ticktock();  // or the time that the game was away would be added to the server's
    nSystemTime = message.currenttime();
    // An event that the message doesn't name stays in the list with its old fields.
    for (const ActivityInfo& info : message.activities()) {
        if (isBannedByChannel(info.id())) continue;
        KovActivity& event = recordOf(info.id());
        event.setnType(static_cast<KovActivityType>(info.type()));
        event.setsName(info.name());
        event.setsTitle(info.title());
        event.setsIcon(info.icon());
        event.setnVisibleBeginTime(info.visiblebegintime());
        event.setnVisibleEndTime(info.visibleendtime());
        event.setnValidBeginTime(info.validbegintime());
        event.setnValidEndTime(info.validendtime());
        event.setbShowNotify(info.shownotify());
        event.setsContent(info.content());
        event.setsPrediction(info.tag());
        event.setnOrder(info.order());
        event.setvTasks(withTasks(event.getvTasks(), info.tasks()));
    }
}

void KovActivityManager::onSubActivityInfo(const CMD_ACTIVITY_STC_QUESTGROUPINFO& message) {
    if (isBannedByChannel(message.activityid())) return;
    // If this message comes before the event's own description, the record holds just its id and
    // its days until onActivityUpdate fills in the rest.
    KovActivity& event = recordOf(message.activityid());
    for (const QuestGroupInfo& group : message.groups()) {
        // Groups carry no id here, so the window is the key: 1000 to 2000 sent twice is one day,
        // but 1000 to 2500 is another beside it.
        KovActivity& day = knownOrNew(event.vSubActivities, [&group](const KovActivity& one) {
            return one.getnValidBeginTime() == group.starttime() && one.getnValidEndTime() == group.endtime();
        });
        day.setnValidBeginTime(group.starttime());
        day.setnValidEndTime(group.endtime());
        day.setvTasks(withTasks(day.getvTasks(), group.questids()));
    }
}

void KovActivityManager::onNewServerUpdate(const CMD_ACTIVITY_STC_NEWSERVERINFO& message) {
    nNewServerTotalReward = message.totalreward();
    for (const NewServerPageInfo& page : message.pages()) {
        const int id = bounded(page.pageid());
        // The tabs lie in a vector, where a new one can move the others. The reference is
        // therefore good for this pass of the loop only.
        KovActivityTab& tab =
            knownOrNew(vNewServerTabs, [id](const KovActivityTab& one) { return one.getnId() == id; });
        tab.setnId(id);
        tab.setsTitle(page.title());
        tab.setnBeginTime(page.starttime());
        tab.setvTasks(withTasks(tab.getvTasks(), page.questids()));
    }
    vNewServerTasks = withTasks(vNewServerTasks, message.tasks());
}

void KovActivityManager::onFirstRechargeUpdate(const CMD_ACTIVITY_STC_FIRSTRECHARGEINFO& message) {
    if (isBannedByChannel(message.id())) return;
    // Has to be asked before recordOf, which adds the event and would make the answer false every
    // time.
    const bool isNew = !getActivityById(message.id());
    KovActivity& event = recordOf(message.id());
    // Later messages leave these fields alone and bring only the end and the status.
    if (isNew) {
        event.setnType(KovActivityType::firstRecharge);
        event.setsName(message.name());
        event.setsIcon(message.icon());
        event.setbShowNotify(true);
        event.setsContent(message.content());
        event.setnOrder(message.order());
    }
    // The record keeps this task alive through pOwnTask, while vTasks holds a plain pointer as it
    // does for the task manager's. Once there is a task, the rewards of later messages aren't
    // read.
    if (event.vTasks.empty()) {
        event.pOwnTask = std::make_shared<KovTask>();
        event.pOwnTask->setvRewards(readRewards(message.rewards()));
        event.vTasks.push_back(event.pOwnTask.get());
    }
    event.setnVisibleEndTime(message.endtime());
    event.setnValidEndTime(message.endtime());

    constexpr KovTaskStatus kStates[] = {KovTaskStatus::underWay, KovTaskStatus::finished, KovTaskStatus::fetched};
    // The status is an index: 0 is under way, 1 finished, 2 fetched. A negative one becomes huge
    // as a size_t, so the single comparison below rejects it as well, and the old status stays.
    const auto state = static_cast<size_t>(message.status());
    if (state < std::size(kStates)) event.vTasks.front()->setnStatus(kStates[state]);
    // This task's status is set here and not by the task manager, so its change is announced here
    // too.
    notifications().post("MSG_Task_TaskUpdated");
}

// --- requests ---

void KovActivityManager::sendRedeemCode(const std::string& code) {
    CMD_ACTIVITY_CTS_EXCHANGEREDEEMCODE message;
    message.set_code(code);
    request(this, message)
        .answer<CMD_ACTIVITY_STC_EXCHANGEREDEEMCODERESPONSE>([this](const auto& reply) { onRedeemResult(reply); })
        .send();
}

void KovActivityManager::onRedeemResult(const CMD_ACTIVITY_STC_EXCHANGEREDEEMCODERESPONSE& message) {
    features().rewards(readRewards(message.items()), text("Activity_Format_1"));
}

void KovActivityManager::fetchFirstRecharge() {
    request(this, CMD_ACTIVITY_CTS_FIRSTRECHARGEFETCH())
        .answer<CMD_ACTIVITY_STC_FIRSTRECHARGEFETCHRESULT>([this](const auto&) { onFirstRechargeResult(); })
        .send();
}

void KovActivityManager::onFirstRechargeResult() {
    const KovActivity* const event = getActivityByType(KovActivityType::firstRecharge);
    // The answer's content isn't used: what is shown comes from the record's own task. Its status
    // stays as it is until onFirstRechargeUpdate brings a new one.
    if (!event || event->getvTasks().empty()) return;
    features().rewards(event->getvTasks().front()->getvRewards(), text("Activity_Format_28"));
}
