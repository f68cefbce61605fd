/*
 * Turns the rows of the quest table into tasks once, while loading, and sorts pointers to them
 * into the daily, main and event lists. The lists are what the rest works on: lookups, the two
 * reward questions and the server's news go through them, so a task that place() puts in none is
 * out of reach there. State comes later, from the server's task list and, for the month card, from
 * the recharge manager. Both ways end in the same notification, which tells the screens to read
 * the tasks again.
 */
#include "Classes/economy/tasks/KovTaskManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovRechargeManager.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "task.pb.h"

using namespace engine;
using namespace RuvEntity;

void KovTaskManager::init() {
    observe<CMD_Task_STC_TaskLIST>(this, [this](const auto& list) { onTaskUpdate(list); });
    notifications().observe(this, "MSG_Recharge_GoodsUpdated", [this](Object*) { onMonthCardUpdate(); });

    for (const TableRow& row : Table("Quest_PrototypeConfig")) {
        // The lists and pMonthCardTask keep pointers to these elements. A deque leaves its
        // elements where they are when it grows at the end; a vector would move them and leave
        // those pointers dangling.
        KovTask& task = tasks_.emplace_back();
        task.setnId(row.i("ID"));
        task.setnType(KovTaskType{row.i("Type")});
        task.setnSubType(KovTaskSubType{row.i("SubType")});
        task.setnPlayType(KovTaskPlayType{row.i("PlayType")});
        task.setnIconIndex(row.i("Icon"));
        task.setsName(row.s("Name"));
        task.setsDesc(row.s("Desc"));
        task.setpBF(campaign().getBattleFieldById(row.i("BattleField")));
        // Comes last, because place() sorts by the type and play type set above.
        place(task);
    }
}

// The store's reviewers see nothing of the two cards.
void KovTaskManager::place(KovTask& task) {
    const KovTaskType type = task.getnType();
    if (type == KovTaskType::monthCard) {
        // The amount is taken over here, during loading; onMonthCardUpdate() later touches nothing
        // but the status.
        KovReward gold;
        gold.setnType(Gold);
        gold.setnCount(KovRechargeManager::sharedInstance()->getnMonthCardReward());
        task.setvRewards({gold});
        pMonthCardTask = &task;
    }
    // The ultimate card is known by its play type, whatever its type is. This test has to stand
    // before the others, or a card of type daily would reach the daily list during an audit too.
    if (type == KovTaskType::monthCard || task.getnPlayType() == KovTaskPlayType::ultimateCard) {
        if (!scenes().getbIsAppstoreAudit()) vDailyTask.push_back(&task);
    } else if (type == KovTaskType::main) {
        vMainTask.push_back(&task);
    } else if (type == KovTaskType::daily) {
        vDailyTask.push_back(&task);
    } else if (type >= KovTaskType::firstOfEvents && type <= KovTaskType::lastOfEvents) {
        vActivityTask.push_back(&task);
    }
}

// --- asking ---

static KovTask* findIn(const std::vector<KovTask*>& list, int id) {
    const auto found = std::find_if(list.begin(), list.end(), [id](KovTask* task) { return task->getnId() == id; });
    return found == list.end() ? nullptr : *found;
}

KovTask* KovTaskManager::getTaskById(int id) {
    // place() puts a task in one list at most, so the order matters only if two rows share an id:
    // then the daily one wins.
    for (const auto* list : {&vDailyTask, &vMainTask, &vActivityTask}) {
        if (KovTask* const task = findIn(*list, id)) return task;
    }
    return nullptr;
}

KovTask* KovTaskManager::getActivityTaskById(int id) { return findIn(vActivityTask, id); }

static bool isFinished(const KovTask* task) { return task->getnStatus() == KovTaskStatus::finished; }

bool KovTaskManager::getbDailyReward() const { return std::any_of(vDailyTask.begin(), vDailyTask.end(), isFinished); }
bool KovTaskManager::getbMainReward() const { return std::any_of(vMainTask.begin(), vMainTask.end(), isFinished); }

// --- news ---

static void tell() { notifications().post("MSG_Task_TaskUpdated"); }

void KovTaskManager::onTaskUpdate(const CMD_Task_STC_TaskLIST& list) {
    for (const TaskInfo& info : list.tasks()) {
        KovTask* const task = getTaskById(bounded(info.id()));
        // Skips ids that no list holds, such as those of the cards during an audit.
        if (!task) continue;
        task->setnStatus(KovTaskStatus{info.status()});
        task->setnProgress(bounded(info.progress()));
        task->setnTarget(bounded(info.maxprogress()));
        std::vector<KovReward> rewards = readRewards(info.rewards());
        // With the update flag, the rewards sent go behind those the task already has; without it
        // they replace them. A task that holds two and is sent one ends up with three or with one.
        if (list.isupdate()) rewards.insert(rewards.begin(), task->getvRewards().begin(), task->getvRewards().end());
        task->setvRewards(std::move(rewards));
        logInfo("Task: %d-%s isUpdate: %d reward: %ld status: %d", task->getnId(), task->getsName().c_str(),
                list.isupdate(), static_cast<long>(task->getvRewards().size()), info.status());
    }
    // Posted once, after the loop, so that listeners find the whole message applied.
    tell();
}

void KovTaskManager::onMonthCardUpdate() {
    const KovRechargeManager& card = *KovRechargeManager::sharedInstance();
    // With 5 days left and nothing fetched yet, the card counts as finished, and getbDailyReward()
    // sees it if it is in the daily list. Once fetched, or with 0 days left, it is under way.
    const bool waits = card.getnMonthCardRemain() >= 1 && !card.getbMonthCardFetched();
    // Null when the table has no row for the month card.
    if (pMonthCardTask) pMonthCardTask->setnStatus(waits ? KovTaskStatus::finished : KovTaskStatus::underWay);
    tell();
}

// --- fetching ---

void KovTaskManager::fetchReward(int id) {
    CMD_Task_CTS_Fetch message;
    message.set_id(static_cast<uint32_t>(id));
    request(this, message).answer<CMD_Task_STC_Fetch>([this](const auto& reply) { onFetchResult(reply); }).send();
}

// The task's new state and the goods come by themselves.
void KovTaskManager::onFetchResult(const CMD_Task_STC_Fetch& reply) {
    // The reply names just the task, so the goods shown are those the task holds at this moment.
    // An id that no list knows shows nothing.
    if (const KovTask* const task = getTaskById(bounded(reply.taskid())))
        features().rewards(task->getvRewards(), text("Task_Done") + task->getsName());
}
