/*
 * Joins the configured rows, keyed by month and day, with the state the server sends, to give the
 * month's calendar. The rows are loaded before the observers are set, since both message handlers
 * end in a rebuild of the list from them. Each handler stores the new state first, announces it,
 * then rebuilds. A sign-in's answer changes only the outcome; the list stays as it is until the
 * next message about the state.
 */
#include "Classes/economy/signin/KovSignManager.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/data/Table.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/player/items/KovPropManager.h"
#include "character.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "system.pb.h"

using namespace engine;
using namespace RuvEntity;

constexpr int kMostDays = 31;

KovSignData::KovSignData(const TableRow& row)
    : nIndex(row.i("Index")),
      nType(row.i("Type")),
      nItemId(row.i("ItemId")),
      nAmount(row.i("Amount")),
      nHaveDouble(row.i("HaveDouble")),
      nNeedVipLevel(row.i("NeedVipLevel")) {}

const KovPropTemplate* KovSignData::item() const {
    return nType == Item ? KovPropManager::sharedInstance()->getPropTemplateById(nItemId) : nullptr;
}

void KovSignManager::init() {
    initSignConfig(Table("SignIn_BaseConfig"));
    observe<CMD_SIGNIN_STC_SENDSIGNININFO>(this, [this](const auto& message) { onSignInfo_Res(message); });
    observe<CMD_GLOB_STC_NEWDAY>(this, [this](const auto& message) { onNewDayRefresh(message); });
}

void KovSignManager::initSignConfig(const Table& table) {
    // A repeated month and day replaces the earlier row. The day list points into this map, which
    // leaves its elements in place when others are inserted.
    for (const TableRow& row : table) rows_.insert_or_assign({row.i("Month"), row.i("Index")}, KovSignData(row));
}

// --- what the server tells ---

void KovSignManager::updateDayList() {
    // The total includes today once it is signed. With a total of 5, a due day means 5 are past
    // and day 6 is due; in any other state 4 are past and day 5 carries today's status.
    const int past = nTodayStatus == KovSignStatus::due ? nTotalDay : nTotalDay - 1;
    vDayList.clear();
    for (int day = 1; day <= kMostDays; ++day) {
        const KovSignData* const row = lookUp(rows_, {nCurrentMonth, day});
        // The first day without a row ends the month, so a gap in the table would also hide the
        // days after it.
        if (!row) break;
        vDayList.emplace_back(row, day <= past       ? KovSignStatus::taken
                                   : day == past + 1 ? nTodayStatus
                                                     : KovSignStatus::ahead);
    }
    notifications().post("MSG_Sign_Refresh");
}

void KovSignManager::onSignInfo_Res(const CMD_SIGNIN_STC_SENDSIGNININFO& message) {
    nCurrentMonth = bounded(int64_t{message.month()});
    nTotalDay = bounded(int64_t{message.totalsignindays()});
    nTodayStatus = static_cast<KovSignStatus>(message.status());
    notifications().post("MSG_Sign_StatusUpdated");
    updateDayList();
}

void KovSignManager::onNewDayRefresh(const CMD_GLOB_STC_NEWDAY& message) {
    const std::tm date = wallClock().local(message.servertime());
    // tm_mon counts from 0, as nCurrentMonth does: on 1 March it is 2. With the total back at 0,
    // day 1 becomes the due one. On other dates the total stays, so a missed day moves nothing.
    if (date.tm_mday == 1) nCurrentMonth = date.tm_mon, nTotalDay = 0;
    nTodayStatus = KovSignStatus::due;
    notifications().post("MSG_Sign_StatusUpdated");
    updateDayList();
}

// --- signing in ---

void KovSignManager::onDoSign_Req() {
    const auto refused = [](int result, const auto&) {
        if (result == SignIn_VipLimit) notifications().post("MSG_Sign_VipLimit");
        return true;
    };
    request(this, CMD_SIGNIN_CTS_GETREWARD())
        .answer<CMD_SIGNIN_STC_GETREWARDRESPONSE>([this](const auto& reply) { onDoSign_Res(reply.returncode()); },
                                                  refused)
        .send();
}

void KovSignManager::onDoSign_Res(int result) {
    // Stored before the notification, so that a listener can already read the outcome.
    nSuccessState = result == SignIn_Success_Two     ? KovSignSuccessState::both
                    : result == SignIn_Success_First ? KovSignSuccessState::first
                                                     : KovSignSuccessState::second;
    notifications().post("MSG_Sign_GetSuccess");
    play(UiSound::box);
}
