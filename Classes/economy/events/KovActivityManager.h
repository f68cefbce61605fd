#pragma once
#include <list>
#include <string>
#include <vector>

#include "Classes/economy/events/KovActivity.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/time/KovCountDown.h"

namespace RuvEntity {
class CMD_ACTIVITY_STC_EXCHANGEREDEEMCODERESPONSE;
class CMD_ACTIVITY_STC_FIRSTRECHARGEINFO;
class CMD_ACTIVITY_STC_NEWSERVERINFO;
class CMD_ACTIVITY_STC_QUESTGROUPINFO;
class CMD_ACTIVITY_STC_UPDATEINFO;
}  // namespace RuvEntity

// The timed events, which the server defines down to their pages, and a clock that follows the server's. Their tasks
// belong to the task manager; whoever shows them follows "MSG_Task_TaskUpdated".
class KovActivityManager : public Singleton<KovActivityManager> {
public:
    void init();  // a step of loading
    void shutDown() override;

    bool hasNotify() const;  // some listed event has a red dot

    // By this clock.
    bool isToday(int moment) const;      // in local time
    int secondsUntil(int moment) const;  // below 0 once it has passed

    // Each is null when there is none.
    const KovActivity* getActivityByType(KovActivityType type) const;  // the first
    const KovActivity* getActivityById(int id) const;

    // Both show what they have brought.
    void sendRedeemCode(const std::string& code);
    void fetchFirstRecharge();

    KOV_PROPERTY(int, nSystemTime)
    KOV_PROPERTY(std::list<KovActivity>, vActivities)  // in the order of their arrival
    KOV_READONLY(std::vector<KovActivityTab>, vNewServerTabs)
    KOV_READONLY(std::vector<KovTask*>, vNewServerTasks)  // the milestones of that event
    KOV_READONLY(int, nNewServerTotalReward)              // what they give together

private:
    KovActivity& recordOf(int id);
    void onCountDownFunc(int elapsed);
    void onActivityUpdate(const RuvEntity::CMD_ACTIVITY_STC_UPDATEINFO& message);
    void onSubActivityInfo(const RuvEntity::CMD_ACTIVITY_STC_QUESTGROUPINFO& message);
    void onNewServerUpdate(const RuvEntity::CMD_ACTIVITY_STC_NEWSERVERINFO& message);
    void onFirstRechargeUpdate(const RuvEntity::CMD_ACTIVITY_STC_FIRSTRECHARGEINFO& message);
    void onRedeemResult(const RuvEntity::CMD_ACTIVITY_STC_EXCHANGEREDEEMCODERESPONSE& message);
    void onFirstRechargeResult();

    engine::Ref<KovCountDown> clock;
};
