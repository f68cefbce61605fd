/*
 * Counts the player's deeds towards tasks, works out how each task stands, tells the game what has
 * changed and pays the rewards. A deed enters by `countDeed`, is added to the records in
 * `player.tasks`, and `updateTasks` then compares every listed task with what `session.toldTasks`
 * says the game knows. `sendTasks` has to clear that memory at a login, or the game would miss
 * tasks and rewards. A record holds for one round only, so tasks begin anew by a change of the
 * round's number, with no clearing.
 */
#include "server/economy/Tasks.h"

#include <algorithm>
#include <optional>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"
#include "engine/base/Clock.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Recharge.h"
#include "task.pb.h"

using namespace RuvEntity;
using engine::wallClock;

namespace server {

// The order matters: `presentRound` takes every type above the month card's for an event's.
enum TaskType { kMainTask = 1, kDailyTask, kMonthCardTask };  // the rest belong to events

static const Table& allTasks() { return table("Quest_PrototypeConfig"); }

// A name that isn't in this map gives nothing, and such a task neither counts nor reads off any
// deed. A new `Deed` therefore needs its name here too.
std::optional<Deed> deedOf(const TableRow& task) {
    static const std::map<std::string, Deed> kDeeds = {
        {"normalWin", Deed::normalWin},
        {"eliteWin", Deed::eliteWin},
        {"supplyWin", Deed::supplyWin},
        {"trainingWin", Deed::trainingWin},
        {"arenaFight", Deed::arenaFight},
        {"towerFloor", Deed::towerFloor},
        {"skillRaised", Deed::skillRaised},
        {"equipmentRaised", Deed::equipmentRaised},
        {"equipmentAdvanced", Deed::equipmentAdvanced},
        {"soldierRaised", Deed::soldierRaised},
        {"soldierEquipped", Deed::soldierEquipped},
        {"manualRead", Deed::manualRead},
        {"draw", Deed::draw},
        {"exchange", Deed::exchange},
        {"purchase", Deed::purchase},
        {"signIn", Deed::signIn},
        {"goldSpent", Deed::goldSpent},
        {"rechargedAmount", Deed::rechargedAmount},
        {"recharge", Deed::recharge},
        {"rechargeDay", Deed::rechargeDay},
        {"loginDay", Deed::loginDay},
        {"level", Deed::level},
        {"fieldPassed", Deed::fieldPassed},
        {"stars", Deed::stars},
        {"soldierKinds", Deed::soldierKinds},
        {"soldierLevel", Deed::soldierLevel},
        {"soldierStar", Deed::soldierStar},
        {"ultimateCard", Deed::ultimateCard},
        {"pageTasks", Deed::pageTasks},
    };
    const Deed* const deed = lookUp(kDeeds, task.s("Deed"));
    return deed ? std::optional(*deed) : std::nullopt;
}

// --- where a task stands ---

static TaskRound presentRound(const Player& player, const TableRow& task) {
    const int type = task.i("Type");
    // Events have their own rounds. A daily task's round is the day itself, so a record of day 100
    // no longer fits on day 101, while the other tasks stay in round 0 for good.
    if (type > kMonthCardTask) return roundOf(player, task);
    return {true, type == kDailyTask ? player.day : 0};
}

// Gives a copy. A record of another round is answered with an empty one that bears the present
// number, and nothing is kept until the caller stores it.
static TaskRecord recordOf(const Player& player, const TableRow& task, TaskRound round) {
    const TaskRecord* const kept = lookUp(player.tasks, task.i("ID"));
    return kept && kept->round == round.number ? *kept : TaskRecord{round.number};
}

// The game follows the month card by itself.
static bool isListed(const Player& player, const TableRow& task) {
    if (task.i("Type") == kMonthCardTask || player.level < task.i("Level")) return false;
    // Without a record the task before counts as not fetched, so the next in the chain stays
    // hidden.
    return task.i("After") == 0 || lookUp(player.tasks, task.i("After"), {}).isFetched;
}

// 0 if he has no soldiers.
static int highest(const Player& player, int Soldier::*what) {
    int most = 0;
    for (const Soldier& soldier : player.soldiers) most = std::max(most, soldier.*what);
    return most;
}

static int starsOf(const Player& player) {
    int stars = 0;
    for (const auto& [id, field] : player.passed) stars += field.stars;
    return stars;
}

static int kindsOf(const Player& player) {
    // Several soldiers of one kind count once: the ids 3, 3 and 7 make 2.
    std::set<int> kinds;
    for (const Soldier& soldier : player.soldiers) kinds.insert(soldier.id);
    return static_cast<int>(kinds.size());
}

static bool hasUltimateCard(const Player& player) {
    return player.recharges.count(table("Recharge_BaseConfig").find("Type", kUltimateCard).i("Id")) > 0;
}

// Declared ahead because it and `finishedPageTasks` reach each other by way of `readOff`.
static std::pair<TaskStatus, int> statusAndProgress(const Player& player, const TableRow& task);

static int finishedPageTasks(const Player& player) {
    int finished = 0;
    for (const TableRow& task : allTasks()) {
        // Tasks that count page tasks are left out, or they would ask for their own status without
        // end. A fetched task still counts as finished.
        if (task.i("Page") != 0 && deedOf(task) != Deed::pageTasks)
            finished += statusAndProgress(player, task).first != Proccessing;
    }
    return finished;
}

// 0 for the deeds that are counted.
static int readOff(const Player& player, const TableRow& task) {
    // A task without a known deed is treated like a counted one and ends at the 0 below.
    switch (deedOf(task).value_or(Deed::normalWin)) {
        case Deed::level:
            return player.level;
        case Deed::fieldPassed:
            // 1 once the field has been passed, otherwise 0.
            return static_cast<int>(player.passed.count(task.i("BattleField")));
        case Deed::stars:
            return starsOf(player);
        case Deed::soldierKinds:
            return kindsOf(player);
        case Deed::soldierLevel:
            return highest(player, &Soldier::level);
        case Deed::soldierStar:
            return highest(player, &Soldier::star);
        case Deed::ultimateCard:
            return hasUltimateCard(player);
        case Deed::pageTasks:
            return finishedPageTasks(player);
        default:
            return 0;
    }
}

static std::pair<TaskStatus, int> statusAndProgress(const Player& player, const TableRow& task) {
    const TaskRound round = presentRound(player, task);
    const TaskRecord record = recordOf(player, task, round);
    const int target = task.i("Target");
    if (record.isFetched) return {Fetched, target};
    // With "12|14" the task is in progress at 11, finished at 12 and 13, and shown as fetched from
    // 14 on even if nobody fetched it. The hour is the local one, and the record's progress plays
    // no part.
    if (const std::vector<int> hours = task.numbers("Hours"); hours.size() == 2) {
        const int hour = wallClock().local().tm_hour;
        if (hour < hours[0]) return {Proccessing, 0};
        return {hour < hours[1] ? Finished : Fetched, target};
    }
    // What is read off isn't stored, so it is looked up afresh here. Before an event begins it
    // counts as 0.
    const int reached = round.isRunning || round.isOver ? readOff(player, task) : 0;
    // The greater of the counted and the read value holds, up to the target: level 12 against a
    // target of 10 shows 10 and is finished.
    const int progress = std::min(target, std::max(record.progress, reached));
    return {progress < target ? Proccessing : Finished, progress};
}

bool isWaiting(const Player& player, int task) {
    const TableRow row = allTasks().find("ID", task);
    return row && isListed(player, row) && statusAndProgress(player, row).first == Finished;
}

// --- counting ---

// Tasks that aren't listed yet count too, so that a chain goes on where its last task ended.
static void count(Player& player, Deed deed, int amount, int subject) {
    const bool isOnceADay = deed == Deed::loginDay || deed == Deed::rechargeDay;
    // Relies on the order of `Deed`: from `level` on, everything is read off the player and has
    // nothing to add.
    if (amount <= 0 || deed >= Deed::level) return;
    for (const TableRow& task : allTasks()) {
        if (deedOf(task) != deed || (task.i("Subject") != 0 && task.i("Subject") != subject)) continue;
        const TaskRound round = presentRound(player, task);
        TaskRecord record = recordOf(player, task, round);
        // The exchange marks today and yields the day marked before. A second login on day 100
        // finds 100 already there and is skipped, and the changed copy is dropped.
        if (!round.isRunning || (isOnceADay && std::exchange(record.day, player.day) == player.day)) continue;
        const int64_t sum = int64_t{record.progress} + (isOnceADay ? 1 : amount);
        // Added in 64 bits and cut to the target before it goes back into an int, so a large
        // amount can't overflow: 2,000,000,000 and 500,000,000 simply give the target.
        record.progress = static_cast<int>(std::min<int64_t>(sum, task.i("Target")));
        player.tasks[task.i("ID")] = record;
    }
}

// Looks at the records whatever their round, so progress from an earlier day still answers yes
// while its record stands. A deed that no task counts leaves no trace here.
bool hasCounted(const Player& player, Deed deed) {
    return std::any_of(player.tasks.begin(), player.tasks.end(), [deed](const auto& task) {
        return task.second.progress > 0 && deedOf(allTasks().find("ID", task.first)) == deed;
    });
}

void countDeed(Session& session, Player& player, Deed deed, int amount, int subject) {
    count(player, deed, amount, subject);
    updateTasks(session, player);
}

// Rounds and days from the future are lowered to the present. With the clock back from day 105 to
// 100, a daily record of round 105 becomes one of 100 and keeps its progress and its fetched mark.
// The lowered day also keeps a login from counting twice today. Older rounds stay as they are and
// begin anew.
void resumeTasks(Player& player) {
    for (auto& [id, record] : player.tasks) {
        record.round = std::min(record.round, presentRound(player, allTasks().find("ID", id)).number);
        record.day = std::min(record.day, player.day);
    }
}

// --- what the game is told ---

// The game adds the rewards of an update to those that it has, so they go only with a task that is new to it.
void updateTasks(Session& session, Player& player) {
    CMD_Task_STC_TaskLIST changed, unheardOf;
    changed.set_isupdate(true);
    unheardOf.set_isupdate(false);
    for (const TableRow& task : allTasks()) {
        if (!isListed(player, task)) continue;
        const auto [status, progress] = statusAndProgress(player, task);
        const std::pair<int, int> now{status, progress};
        // `emplace` leaves an entry that is already there alone. A new task goes out with its
        // rewards; for a known one the exchange below stores the present state and skips the task
        // if it equals the old.
        const auto [told, isNew] = session.toldTasks.emplace(task.i("ID"), now);
        if (!isNew && std::exchange(told->second, now) == now) continue;
        TaskInfo& info = *(isNew ? unheardOf : changed).add_tasks();
        info.set_id(static_cast<uint32_t>(task.i("ID")));
        info.set_status(status);
        info.set_progress(static_cast<uint32_t>(progress));
        info.set_maxprogress(static_cast<uint32_t>(task.i("Target")));
        if (isNew) addTo(*info.mutable_rewards(), rewardsIn(task));
    }
    for (const auto* const list : {&changed, &unheardOf}) {
        if (list->tasks_size() > 0) session.pushList(*list, &CMD_Task_STC_TaskLIST::mutable_tasks, [](auto&) {});
    }
}

// Whole hours of local time. The zone's offset goes in before the division, so that the number
// also changes on the local hour where the zone is off by half an hour.
static int64_t thisHour() { return (wallClock().seconds() + wallClock().local().tm_gmtoff) / 3600; }

void sendTasks(Session& session, Player& player) {
    // With nothing told, every listed task is new again and goes out with its rewards. `countDeed`
    // below does the sending, after it has counted the login.
    session.toldTasks.clear();
    session.toldHour = thisHour();
    countDeed(session, player, Deed::loginDay);
}

void turnHour(Session& session, Player& player) {
    // Tasks with hours change by the clock alone, with no deed to set off an update. Further calls
    // within the same hour find it stored and do nothing. An empty guid means that there is no
    // commander yet.
    if (!player.guid.empty() && std::exchange(session.toldHour, thisHour()) != thisHour()) updateTasks(session, player);
}

// --- fetching ---

static ErrorCode takeReward(Session& session, Player& player, const TableRow& task) {
    if (!task || !isListed(player, task)) return Task_FetchFail;
    const TaskRound round = presentRound(player, task);
    TaskRecord record = recordOf(player, task, round);
    if (record.isFetched) return Task_HasFetched;
    // An event that is over may still show a finished task, but it can't be fetched any more.
    if (!round.isRunning || statusAndProgress(player, task).first != Finished) return Task_FetchFail;
    record.isFetched = true;
    // Tasks that are read off or go by hours may get their first record here. It has to be stored
    // before `updateTasks`, which then shows this task as fetched and lists those that come after
    // it.
    player.tasks[task.i("ID")] = record;
    give(session, player, rewardsIn(task));
    updateTasks(session, player);
    return Success;
}

static CMD_Task_STC_Fetch fetch(Session& session, Player& player, const CMD_Task_CTS_Fetch& request) {
    CMD_Task_STC_Fetch reply;
    reply.set_result(takeReward(session, player, allTasks().find("ID", bounded(request.id()))));
    reply.set_taskid(request.id());
    return reply;
}

void addTasks(Handlers& handlers) { handlers.add(fetch); }

}  // namespace server
