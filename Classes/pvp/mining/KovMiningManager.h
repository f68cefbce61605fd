#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/player/Regeneration.h"
#include "Classes/pvp/mining/KovMine.h"

namespace RuvEntity {
class CMD_MINING_STC_CURRENTOUTPUT;
class CMD_MINING_STC_EMPTYMINES;
class CMD_MINING_STC_FETCHREWARDINLOGS;
class CMD_MINING_STC_MININGLOGS;
class CMD_MINING_STC_OTHERSMINES;
class CMD_MINING_STC_RATIONS;
class CMD_MINING_STC_SELFMINES;
}  // namespace RuvEntity

// The day's refreshes of one of the two offers.
struct MineRefreshes {
    RefreshPrice next() const { return prices.after(count); }

    RefreshPrices prices;
    int count = 0;
};

// The player's mines, those on offer to dig and to rob, the rations that robbing takes, and the log of the fights. All
// of it follows the server: a request changes nothing here, and a "MSG_Mine_…Updated" tells when a list has come.
class KovMiningManager : public Singleton<KovMiningManager> {
public:
    void init();  // a step of loading
    void shutDown() override;

    // --- what there is; null for what isn't ---
    std::vector<const KovMineSlot*> getSlots() const;  // the open ones first, then those that open soonest
    const KovMineSlot* getSlotById(int id) const;
    const KovMineTemplate* getTemplateById(int id) const;
    const KovMine* getOtherMineById(const std::string& id) const;
    const KovMineLog* getLogById(int id) const;
    bool hasLogNotify() const;  // a reward waits there

    KOV_READONLY(std::vector<const KovMineTemplate*>, vEmptyMines)
    KOV_READONLY(std::vector<engine::Ref<KovMine>>, vOtherMines)
    KOV_READONLY(std::vector<KovMineLog>, vLogs)  // newest first
    KOV_READONLY(MineRefreshes, EmptyRefreshes)
    KOV_READONLY(MineRefreshes, OtherRefreshes)

    // --- digging ---
    void refreshEmpty();
    std::shared_ptr<FormationStore> newDigFormation();  // the commander alone, with the skills of the last dig
    void beginDig(int slotId, int templateId, std::function<void()> begun);
    void fetchMine(const std::string& mineId);

    // --- robbing ---
    void refreshOther();
    void refreshOtherEx();  // the same mines as they are now; it costs nothing
    void rob(const std::string& mineId);
    std::vector<KovReward> takeRobRewards() { return std::exchange(vRobRewards, {}); }
    void fetchReward(int logId);
    void fetchRewardAll();

    const Regeneration& rations() const { return rations_; }
    int untilNextRation() const;  // 0 when none is coming
    KOV_READONLY(int, nRobRationCost)
    KOV_READONLY(int, nRobBasePercentage)

private:
    class DigFormation;

    void loadTables();
    KovMine* ownMine(const std::string& id);
    engine::Ref<KovMine> createMine(const std::string& id, int templateId) const;
    template <class Info>
    void readOwnProgress(KovMine& mine, const Info& info);
    void updateOutput(const std::string& mineId);

    void onMineInfo(int emptyCount, int otherCount);
    void onSlotUpdate(const RuvEntity::CMD_MINING_STC_SELFMINES& message);
    void onOutputUpdate(const RuvEntity::CMD_MINING_STC_CURRENTOUTPUT& message);
    void onEmptyUpdate(const RuvEntity::CMD_MINING_STC_EMPTYMINES& message);
    void onOtherUpdate(const RuvEntity::CMD_MINING_STC_OTHERSMINES& message);
    void onLogUpdate(const RuvEntity::CMD_MINING_STC_MININGLOGS& message);
    void onRationUpdate(const RuvEntity::CMD_MINING_STC_RATIONS& message);
    void onRationCD();
    static void onFetchRewardResult(const RuvEntity::CMD_MINING_STC_FETCHREWARDINLOGS& reply);

    std::map<int, KovMineSlot> vSlots;
    std::map<int, KovMineTemplate> vTemplates;
    Lineup digLineup_;
    std::vector<KovReward> vRobRewards;  // until they have been shown

    Regeneration rations_;
    int nRations = 0;  // as the screens were last told
    int nRationsLimit = 0, nRationsRestorePeriod = 0;
    engine::Ref<KovCountDown> pRationCountDown;
};

inline KovMiningManager& mining() { return *KovMiningManager::sharedInstance(); }
