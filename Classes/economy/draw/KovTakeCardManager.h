#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"
#include "Classes/framework/time/KovCountDown.h"
#include "Classes/player/items/KovReward.h"

namespace RuvEntity {
class CMD_CARDLOTTERY_STC_DRAWRESPONSE;
class CMD_CARDLOTTERY_STC_HOTRESPONSE;
class CMD_CARDLOTTERY_STC_LOTTERYINFO;
class LotteryInfo;
}  // namespace RuvEntity

enum class KovBoxType { none = -1, yellow, blue, vip };

// Lottery types: each box has one for a single draw, and all but the VIP box one for ten.
constexpr int oneDrawOf(KovBoxType box) { return static_cast<int>(box) * 2; }
constexpr int tenDrawsOf(KovBoxType box) { return oneDrawOf(box) + 1; }

// A lottery type: the good that it sells, which the cards come with, and the player's free draws of it.
class KovLotteryData {
public:
    explicit KovLotteryData(const TableRow& row);

    bool isFree() const { return nRemainCount != 0 && nRemianTime == 0; }
    std::string getGoodName() const;  // empty for an item that the tables lack

    KOV_READONLY(KovRewardType, nGoodCurrencyType)
    KOV_READONLY(int, nGoodId)
    KOV_READONLY(int, nGoodPrice)
    KOV_READONLY(int, nFreeCount)  // a day
    KOV_READONLY(std::string, sDesc)
    KOV_PROPERTY(int, nRemianTime)  // seconds to the next free draw
    KOV_PROPERTY(int, nRemainCount)
};

// The card draw: prices, free draws and their clocks, the hot items of the VIP box, and what the last draw has brought.
// "MSG_TCard_OnRedPoint" follows each change of the free draws, "MSG_TCard_OnGetReward" a draw, and
// "MSG_TCard_OnBoxRefresh" says that the boxes can be shown.
class KovTakeCardManager : public Singleton<KovTakeCardManager> {
public:
    void init();  // a step of loading

    const KovLotteryData* getLotteryConfigByType(int type) const;

    void onTakeCard_Req(int type, bool buyAgain);
    void onTakeCardHotItem_Req();  // asks once a day, and after a reconnect

    void openBox(KovBoxType box);  // or none; "MSG_TCard_OnCheckClick" has the one before it closed

    KOV_READONLY(std::vector<KovReward>, vRewardList)  // in the order to be shown in
    KOV_READONLY(std::vector<int>, vHotDayItemList)
    KOV_READONLY(int, nHotWeekItem, -1)
    KOV_PROPERTY(KovBoxType, nCurrentBox, KovBoxType::none)
    KOV_READONLY(KovBoxType, nPreBox, KovBoxType::none)
    KOV_READONLY(int, nBuyType, -1)  // of the last draw that was asked for
    KOV_READONLY(bool, bFreeStatus)  // some draw is free

private:
    void onTakeCardInfo_Res(const RuvEntity::CMD_CARDLOTTERY_STC_LOTTERYINFO& message);
    void onTakeCard_Res(const RuvEntity::CMD_CARDLOTTERY_STC_DRAWRESPONSE& message);
    void onTakeCardHotItem_Res(const RuvEntity::CMD_CARDLOTTERY_STC_HOTRESPONSE& message);
    void onClearHotItem();
    void onRefreshTime();
    void onCheckFreeStatus();
    void setFreeDraws(const RuvEntity::LotteryInfo& info);
    void changeRewardPosition();

    std::map<int, KovLotteryData> mapLotteryData;
    engine::Ref<KovCountDown> pCountDown;
    int64_t countedUntil_ = 0;  // the second of wall time that the waiting times hold for
};

inline KovTakeCardManager& draws() { return *KovTakeCardManager::sharedInstance(); }
