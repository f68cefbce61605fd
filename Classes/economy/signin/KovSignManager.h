#pragma once
#include <map>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "Classes/player/items/KovReward.h"

class Table;
class TableRow;
namespace RuvEntity {
class CMD_GLOB_STC_NEWDAY;
class CMD_SIGNIN_STC_SENDSIGNININFO;
}  // namespace RuvEntity

// A day of the calendar, as the table has it.
class KovSignData {
public:
    explicit KovSignData(const TableRow& row);

    const KovPropTemplate* item() const;  // null for a currency, and for an item that no table knows

    KOV_READONLY(int, nIndex)  // from 1
    KOV_READONLY(KovRewardType, nType)
    KOV_READONLY(int, nItemId)
    KOV_READONLY(int, nAmount)
    KOV_READONLY(int, nHaveDouble)  // 1: the reward comes twice from this VIP level on
    KOV_READONLY(int, nNeedVipLevel)
};

enum class KovSignStatus { ahead, taken, due, secondDue };  // from 1 on, RuvEntity::SignInRewardStatus
enum class KovSignSuccessState { both, first, second, none };

class KovSignDayData {
public:
    KovSignDayData(const KovSignData* row, KovSignStatus status) : pTemplate(row), nStatus(status) {}

    bool isDue() const { return nStatus == KovSignStatus::due || nStatus == KovSignStatus::secondDue; }

    KOV_READONLY(const KovSignData*, pTemplate)  // as lasting as the manager
    KOV_READONLY(KovSignStatus, nStatus)
};

// The month's calendar of gifts. Its days count by sign-ins, not by date, so that a missed day costs nothing.
// "MSG_Sign_StatusUpdated" tells of a new state, "MSG_Sign_Refresh" of the list that follows from it.
class KovSignManager : public Singleton<KovSignManager> {
public:
    void init();  // a step of loading

    // The server decides what is due. Answered by "MSG_Sign_GetSuccess", "MSG_Sign_VipLimit" or not at all.
    void onDoSign_Req();

    KOV_READONLY(int, nCurrentMonth)  // January is 0
    KOV_READONLY(int, nTotalDay)      // with today, once it is signed
    KOV_READONLY(KovSignStatus, nTodayStatus)
    KOV_READONLY(KovSignSuccessState, nSuccessState, KovSignSuccessState::none)  // what the last sign-in gave
    KOV_READONLY(std::vector<KovSignDayData>, vDayList)

private:
    void initSignConfig(const Table& table);
    void updateDayList();
    void onSignInfo_Res(const RuvEntity::CMD_SIGNIN_STC_SENDSIGNININFO& message);
    void onNewDayRefresh(const RuvEntity::CMD_GLOB_STC_NEWDAY& message);
    void onDoSign_Res(int result);

    std::map<std::pair<int, int>, KovSignData> rows_;  // by month and day
};
