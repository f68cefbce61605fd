/*
 * Works out the player's standing by walking the new-server tasks in the manager's order and
 * adding up the item counts of their first rewards until one is under way.
 */
#include "Classes/economy/events/panels/Milestones.h"

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/tasks/KovTask.h"
#include "common.pb.h"

static const KovReward* itemRewardOf(const KovTask& task) {
    const std::vector<KovReward>& rewards = task.getvRewards();
    return !rewards.empty() && rewards.front().getnType() == RuvEntity::Item ? &rewards.front() : nullptr;
}

std::optional<Milestones> readMilestones() {
    const KovActivityManager& events = *KovActivityManager::sharedInstance();
    if (events.getvNewServerTasks().empty()) return {};
    Milestones state;
    // Stays the current one if the loop meets no counted task under way.
    state.current = events.getvNewServerTasks().back();
    state.total = events.getnNewServerTotalReward();
    for (const KovTask* task : events.getvNewServerTasks()) {
        const KovReward* const reward = itemRewardOf(*task);
        if (!reward) continue;
        // With counts 5, 10 and 20 and the second under way, earned stops at 5 and withCurrent at
        // 15. With all three done both end at 35.
        state.withCurrent = state.earned + reward->getnCount();
        if (task->getnStatus() == KovTaskStatus::underWay) {
            state.current = task;
            break;
        }
        state.earned = state.withCurrent;
    }
    if (const KovReward* reward = itemRewardOf(*state.current)) state.item = reward->getpProp();
    return state;
}
