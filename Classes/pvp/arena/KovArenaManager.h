#pragma once
#include <deque>
#include <string>
#include <vector>

#include "Classes/battle/FormationStore.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/time/KovCountDown.h"
#include "Classes/player/items/KovReward.h"
#include "Classes/pvp/arena/KovArenaEnemy.h"

namespace RuvEntity {
class CMD_ARENA_STC_BASEINFO;
class CMD_ARENA_STC_BUYCHALLENGECOUNT;
class CMD_ARENA_STC_CHALLENGELOG;
class CMD_ARENA_STC_MAXRANKCHANGE;
class CMD_ARENA_STC_REFRESH;
class CMD_ARENA_STC_SETFORMATION;
}  // namespace RuvEntity

// A fight that the player has begun or suffered.
struct KovArenaRecord {
    std::string sName, sIcon;  // of the other
    bool bWin = false;
    int64_t nTime = 0;  // by the device's clock
    int nRank = 0;      // that he has risen by; negative for a fall
};

// What the ranks from nUpper to just before nLower get each day.
struct KovArenaReward {
    int nUpper = 0, nLower = 0;
    std::vector<KovReward> goods;
};

// The player's place on the ladder: his rank and defence, the day's fights, his rivals and his last fights. The server
// decides all of it; "MSG_Arena_DataUpdated", "MSG_Arena_EnemyUpdated" and "MSG_Arena_RecordUpdated" tell of changes.
class KovArenaManager : public Singleton<KovArenaManager> {
public:
    void init();  // a step of loading
    void shutDown() override;

    void refreshEnemy();
    void challenge(int rank, const std::string& guid, std::function<void()> rivalHasMoved);
    void buyChallenge();
    void resetCD();
    void clearNotify();

    Lineup getDefence() const;
    static std::shared_ptr<FormationStore> defenceStore();  // for the pickers
    const KovArenaReward* getRewardByRank(int rank) const;  // null for a rank in no tier

    KOV_READONLY(int, nRank)
    KOV_READONLY(int, nHighestRank)
    KOV_READONLY(int, nChallengeTimes)  // used today
    KOV_READONLY(int, nMaxChallengeTimes)
    KOV_READONLY(int, nBuyTimes)  // today; a purchase gives all used challenges back
    KOV_READONLY(int, nMaxBuyTimes)
    KOV_READONLY(int, nBuyCost)    // gold
    KOV_READONLY(int, nCountDown)  // seconds until the next challenge
    KOV_READONLY(int, nResetCost)  // gold, to end that wait
    KOV_READONLY(int, nArenaCoin)
    KOV_READONLY(bool, bRedPointVisible)  // there are records that he hasn't seen
    KOV_PROPERTY(std::vector<KovArenaEnemy>, vEnemies)
    KOV_READONLY(std::deque<KovArenaRecord>, vRecords)  // newest first

private:
    void onDataUpdate(const RuvEntity::CMD_ARENA_STC_BASEINFO& message);
    void onFormationUpdate(const RuvEntity::CMD_ARENA_STC_SETFORMATION& message);
    void onEnemyUpdate(const RuvEntity::CMD_ARENA_STC_REFRESH& message);
    void onRecordUpdate(const RuvEntity::CMD_ARENA_STC_CHALLENGELOG& message);
    static void onHighestRankChanged(const RuvEntity::CMD_ARENA_STC_MAXRANKCHANGE& message);
    void onShowNotify() { updateRedPoint(true); }
    void onNewDayRefresh();
    void onBuyResult(const RuvEntity::CMD_ARENA_STC_BUYCHALLENGECOUNT& message);
    static void onResetResult();
    void onCD(int elapsed) { nCountDown -= elapsed; }

    void updateRedPoint(bool visible);
    void setDefence(const Lineup& lineup);

    std::vector<std::string> vDefLandIds, vDefSkyIds;
    std::vector<int> vDefSkillIndexes;
    std::vector<KovArenaReward> vRewards;
    int nMaxRecord = 0;
    engine::Ref<KovCountDown> pCountDown;
};

inline KovArenaManager& arena() { return *KovArenaManager::sharedInstance(); }
