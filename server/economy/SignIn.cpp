#include "server/economy/SignIn.h"

#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/Time.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"

using namespace RuvEntity;

namespace server {

constexpr int kMonths = 12;

// An earlier month's counts for nothing.
static SignIns calendarOf(const Player& player) {
    const std::tm now = engine::wallClock().local();
    const int month = now.tm_year * kMonths + now.tm_mon;
    return player.signIns.month == month ? player.signIns : SignIns{month};
}

static TableRow latestDay(const SignIns& calendar) {
    return table("SignIn_BaseConfig").find("Month", calendar.month % kMonths, "Index", calendar.days);
}

static SignInRewardStatus statusOf(const SignIns& calendar) {
    if (calendar.last < today()) return CanGetReward;
    return latestDay(calendar).b("HaveDouble") && !calendar.isDoubled ? CanGetVipReward : NoReward;
}

CMD_SIGNIN_STC_SENDSIGNININFO signIns(const Player& player) {
    const SignIns calendar = calendarOf(player);
    CMD_SIGNIN_STC_SENDSIGNININFO info;
    info.set_month(static_cast<uint32_t>(calendar.month % kMonths));
    info.set_totalsignindays(static_cast<uint32_t>(calendar.days));
    info.set_status(statusOf(calendar));
    return info;
}

static ErrorCode takeReward(Session& session, Player& player) {
    SignIns calendar = calendarOf(player);
    const SignInRewardStatus status = statusOf(calendar);
    if (status == NoReward) return SignIn_HaveGet;
    const bool isFirst = status == CanGetReward;
    if (isFirst) calendar = {calendar.month, calendar.days + 1, today()};

    const TableRow day = latestDay(calendar);
    const Good reward{static_cast<RewardType>(day.i("Type")), day.i("Amount"), day.i("ItemId")};
    if (!day || (reward.type == Item && !table("Prop_ItemPrototype").find("Id", reward.item)))
        return SignIn_RewardItemNotExist;
    calendar.isDoubled = day.b("HaveDouble") && vip(player).viplevel() >= day.i("NeedVipLevel");
    if (!isFirst && !calendar.isDoubled) return SignIn_VipLimit;

    const bool isBoth = isFirst && calendar.isDoubled;
    player.signIns = calendar;
    give(session, player, Goods(isBoth ? 2 : 1, reward));
    if (!isFirst) return SignIn_Success_Second;
    countDeed(session, player, Deed::signIn);
    return isBoth ? SignIn_Success_Two : SignIn_Success_First;
}

// The game shows the reward by its calendar as it was, so the new one follows the answer.
static void signIn(Session& session, Player& player, const CMD_SIGNIN_CTS_GETREWARD&) {
    session.reply(takeReward(session, player));
    session.push(signIns(player));
}

void addSignIn(Handlers& handlers) { handlers.add(signIn); }

}  // namespace server
