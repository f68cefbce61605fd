#pragma once
#include <deque>
#include <vector>

#include "Classes/economy/tasks/KovTask.h"
#include "Classes/framework/data/DataManager.h"

namespace RuvEntity {
class CMD_Task_STC_Fetch;
class CMD_Task_STC_TaskLIST;
}  // namespace RuvEntity

// Every task of the table, with what the server has said of it; "MSG_Task_TaskUpdated" tells of each change. A task
// stays at its address until the return to the login.
class KovTaskManager : public Singleton<KovTaskManager> {
public:
    void init();  // a step of loading

    KovTask* getTaskById(int id);  // null for one that is in no list
    KovTask* getActivityTaskById(int id);

    void fetchReward(int id);  // and shows it

    bool getbDailyReward() const;  // one waits to be fetched
    bool getbMainReward() const;

    KOV_READONLY(std::vector<KovTask*>, vDailyTask)
    KOV_READONLY(std::vector<KovTask*>, vMainTask)
    KOV_READONLY(KovTask*, pMonthCardTask)  // follows the recharge manager, and is fetched there

private:
    void place(KovTask& task);
    void onTaskUpdate(const RuvEntity::CMD_Task_STC_TaskLIST& list);
    void onMonthCardUpdate();
    void onFetchResult(const RuvEntity::CMD_Task_STC_Fetch& reply);

    std::deque<KovTask> tasks_;
    std::vector<KovTask*> vActivityTask;
};
