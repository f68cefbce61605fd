/*
 * Works out where the player stands in this month's sign-in calendar, pays the day's reward and
 * shows the calendar to the game. Both the view and the payment pass the saved calendar through
 * `calendarOf`, which turns a copy to the month of `player.day`. `statusOf` then tells whether a
 * first reward, a later VIP share or nothing is open. `takeReward` alone writes the copy back,
 * once its checks have passed, so a refusal leaves the saved calendar as it was.
 */
#include "server/economy/SignIn.h"

#include <ctime>

#include "Classes/framework/data/Lookup.h"
#include "server/State.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"

using namespace RuvEntity;

namespace server {

constexpr int kMonths = 12;

// Takes days since 1970 and counts months from January 1900: day 0 gives 70 * 12 + 0 = 840. Every
// January is a multiple of 12, so the remainder by `kMonths` is the month of the year.
static int monthOf(int day) {
    const std::time_t midnight = std::time_t{day} * 86400;
    std::tm date{};
    gmtime_r(&midnight, &date);
    return date.tm_year * kMonths + date.tm_mon;
}

// Another month begins empty, but one that comes back with a mended clock goes on where it was.
static SignIns calendarOf(const Player& player) {
    SignIns calendar = player.signIns;
    const int month = monthOf(player.day);
    if (calendar.month == month) return calendar;
    // An empty month needs no entry, since the look-up below answers 0 for it.
    if (calendar.days > 0) calendar.others[calendar.month] = calendar.days;
    calendar.month = month;
    calendar.days = lookUp(calendar.others, month, 0);
    calendar.isDoubled = true;  // or what was signed in the other month would be paid here
    return calendar;
}

// The row of the last day signed, or of the day being signed if `days` has been raised first.
static TableRow latestDay(const SignIns& calendar) {
    return table("SignIn_BaseConfig").find("Month", calendar.month % kMonths, "Index", calendar.days);
}

static SignInRewardStatus statusOf(const SignIns& calendar, int day) {
    // A day is open only if it lies after the last one signed. With `last` at 100, day 101 is
    // open, but 100 and a clock put back to 99 are not.
    if (calendar.last < day) return CanGetReward;
    return latestDay(calendar).b("HaveDouble") && !calendar.isDoubled ? CanGetVipReward : NoReward;
}

CMD_SIGNIN_STC_SENDSIGNININFO signIns(const Player& player) {
    const SignIns calendar = calendarOf(player);
    CMD_SIGNIN_STC_SENDSIGNININFO info;
    info.set_month(static_cast<uint32_t>(calendar.month % kMonths));
    info.set_totalsignindays(static_cast<uint32_t>(calendar.days));
    info.set_status(statusOf(calendar, player.day));
    return info;
}

static ErrorCode takeReward(Session& session, Player& player) {
    SignIns calendar = calendarOf(player);
    const SignInRewardStatus status = statusOf(calendar, player.day);
    if (status == NoReward) return SignIn_HaveGet;
    const bool isFirst = status == CanGetReward;
    // The count rises before the row is read: after 4 signed days the fifth row is paid.
    if (isFirst) ++calendar.days, calendar.last = player.day;

    const TableRow day = latestDay(calendar);
    const Good reward{static_cast<RewardType>(day.i("Type")), day.i("Amount"), day.i("ItemId")};
    // Checked before anything is saved, so a missing row or item doesn't use up the day.
    if (!day || (reward.type == Item && !table("Prop_ItemPrototype").find("Id", reward.item)))
        return SignIn_RewardItemNotExist;
    // Too low a VIP level leaves this false, which keeps the second share open for later the same
    // day.
    calendar.isDoubled = day.b("HaveDouble") && vip(player).viplevel() >= day.i("NeedVipLevel");
    if (!isFirst && !calendar.isDoubled) return SignIn_VipLimit;

    // With the VIP level reached at once, both shares are paid together. Otherwise one is paid now
    // and one by a later request, which isn't counted as another sign-in.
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
