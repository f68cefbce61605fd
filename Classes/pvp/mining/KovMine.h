#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "Classes/battle/FormationStore.h"
#include "Classes/framework/time/KovCountDown.h"
#include "Classes/player/items/KovReward.h"
#include "Classes/pvp/Defender.h"
#include "Classes/pvp/mining/MineRules.h"
#include "engine/base/Geometry.h"

class TableRow;

// One kind of mine.
class KovMineTemplate {
public:
    explicit KovMineTemplate(const TableRow& row);

    int getOutputByFight(int fight) const { return yield.perHour(fight); }
    engine::Color getnColor() const;  // of its quality

    int nId, nType, nQuality;
    int nTotalTime;  // seconds
    std::string sName, sExtra;
    KovReward reward;  // without a count
    MineYield yield;
};

// A mine that is being dug, by the player or by another. The server's next list replaces it: screens keep its id.
class KovMine : public engine::Object {
public:
    KovMine(std::string id, const KovMineTemplate& kind) : sId(std::move(id)), pTemplate(&kind) {}

    int getOutputPerHout() const { return pTemplate->getOutputByFight(nOriginalFight); }
    int getBonusOutput() const { return pTemplate->yield.bonusPerHour(nOriginalFight); }

    void setnRestTime(int seconds);
    int getnRestTime() const;
    void startCountDown(int nextGain, std::function<void()> due);  // calls back once; never for 0 seconds

    const std::string sId;
    const KovMineTemplate* const pTemplate;
    int nOutput = 0;         // so far
    int nOriginalFight = 0;  // of the formation when it began

    // The player's own.
    bool bFinished = false;
    Lineup diggers;

    // Another's.
    bool isRobbable() const { return !bRobbed && !bFetched; }
    bool bRobbed = false, bFetched = false;
    std::string sPlayerName;
    Defender defender;

private:
    ~KovMine() override;

    int64_t endsAt_ = 0;
    engine::Ref<KovCountDown> pCountDown;
};

// A place for one of the player's mines.
struct KovMineSlot {
    bool isLevelValid() const;
    bool isVipValid() const;
    bool isOpen() const { return isLevelValid() && isVipValid(); }

    int nId = 0, nLevelLimit = 0, nVipLimit = 0;
    engine::Ref<KovMine> pMine;
};

// A fight for a mine, whichever side the player was on.
struct KovMineLog {
    int nId = 0;
    int64_t nTime = 0;  // by the device's clock
    bool bWin = false, bFetched = false;
    std::string sPlayerName;
    std::vector<KovReward> vRewards;  // what the other has won
};
