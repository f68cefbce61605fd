#pragma once
#include <map>
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "Classes/player/items/KovReward.h"

class SolrBaseSoldier;
namespace RuvEntity {
class CMD_RANDOMMONSTER_STC_BRIBEREWARD;
class CMD_RANDOMMONSTER_STC_SENDMONSTER;
}  // namespace RuvEntity

// The monster that the server has sent into the city, as it was last described. "MSG_MainViewMosterShow" tells of each
// offer and "MSG_MainViewMosterRemove" of its end, which "MSG_RandomMoster_BirbeSucceed" precedes after a bribe.
class KovRandomMosterManager : public Singleton<KovRandomMosterManager> {
public:
    static constexpr int kInGold = 0, kInDollars = 1;  // what a bribe is paid in

    void init();  // a step of loading

    const SolrBaseSoldier* visitor() const;     // null once it has gone, though the values below stay
    std::string getTalkInfoById(int id) const;  // empty when the table lacks it

    void onBribe_Req();

    KOV_READONLY(int, MainSceneMosterId)  // soldier templates: the one in the city, and the one in its popup
    KOV_READONLY(int, BossId)
    KOV_READONLY(int, TodayProgress)  // the day's first monster is 1
    KOV_READONLY(int, TotalProgress)  // driven out towards the collection's reward
    KOV_READONLY(int, Coin)           // for a win
    KOV_READONLY(int, Quality)
    KOV_READONLY(int, BribeCost)
    KOV_READONLY(int, BribeCostType, -1)
    KOV_READONLY(std::vector<int>, TalkContainList)
    KOV_READONLY(std::vector<KovReward>, RewardList)  // of the last bribe

private:
    void loadTalkContain();
    void onRandomMoster_Res(const RuvEntity::CMD_RANDOMMONSTER_STC_SENDMONSTER& offer);
    void onBribeSucceed_Res(const RuvEntity::CMD_RANDOMMONSTER_STC_BRIBEREWARD& gift);
    void withdraw();

    std::map<int, std::string> lines_;
    bool bCompleted = false;
};

inline KovRandomMosterManager& monsters() { return *KovRandomMosterManager::sharedInstance(); }
