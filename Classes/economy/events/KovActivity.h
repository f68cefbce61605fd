#pragma once
#include <list>
#include <memory>
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"

class KovTask;

// The numbers of RuvEntity::ActivityType.
enum class KovActivityType : int {
    notice = 0,
    redeem = 1,
    continuousLogin = 2,
    newServer = 3,
    firstRecharge = 4,
    fight = 1001,
    accumulativeLogin = 1002,
    totalLottery = 1003,
    accumulativeConsume = 2001,
    dayAccumulativeConsume = 2002,
    totalRecharge = 3001,
    totalRechargeDay = 3002,
    dayTotalRecharge = 3003,
    dayTotalCountRecharge = 3004,
    rechargeOnce = 3005,
    doubleNormalChapter = 8001,
    doubleSeniorChapter = 8002,
    doubleArena = 8003,
    doubleForwardBattle = 8004,  // the dungeons of list 2
    doubleLeaderDungeon = 8005,  // those of list 1
    doubleTower = 8006,
    none = 8007,  // no message has told it yet
};

// A timed event as the server has described it, or one day of an event that counts by the day. Its times are seconds
// of the manager's clock; a window whose two times are 0 always holds. A record stays where it is for as long as the
// manager lives, while later messages change what it says.
class KovActivity {
public:
    bool isVisible() const;  // in the list of events
    bool isValid() const;    // it counts, and its rewards can be fetched
    bool isExpired() const;

    bool countsByDay() const;                        // its tasks are those of its days
    const KovActivity* getValidSubActivity() const;  // today, of such an event; null when there is none

    bool hasNotify() const;
    void setRead() const;  // takes a notice's red dot away, for good

    KOV_PROPERTY(int, nId)
    KOV_PROPERTY(KovActivityType, nType, KovActivityType::none)
    KOV_PROPERTY(std::string, sName)
    KOV_PROPERTY(std::string, sTitle)
    KOV_PROPERTY(std::string, sIcon)  // a file of Image/Activity/Icon, without ".png"
    KOV_PROPERTY(int, nVisibleBeginTime)
    KOV_PROPERTY(int, nVisibleEndTime)
    KOV_PROPERTY(int, nValidBeginTime)
    KOV_PROPERTY(int, nValidEndTime)
    KOV_PROPERTY(bool, bShowNotify)
    KOV_PROPERTY(std::string, sContent)     // the markup of its page
    KOV_PROPERTY(std::string, sPrediction)  // and of the page before it has begun; may be empty
    KOV_PROPERTY(int, nOrder)
    KOV_PROPERTY(std::vector<KovTask*>, vTasks)  // the task manager's, but for that of the first recharge

private:
    friend class KovActivityManager;

    std::list<KovActivity> vSubActivities;
    std::shared_ptr<KovTask> pOwnTask;  // of the first recharge
};

// A page of the new-server event.
class KovActivityTab {
public:
    bool isOpen() const;
    bool hasNotify() const;

    KOV_PROPERTY(int, nId)
    KOV_PROPERTY(std::string, sTitle)
    KOV_PROPERTY(int, nBeginTime)  // 0: open from the start
    KOV_PROPERTY(std::vector<KovTask*>, vTasks)
};
