/*
 * Reports what the player's purchases entitle him to and pays out the month card's daily gold. The
 * three messages are worked out afresh from his set of bought goods and the card's day numbers, so
 * whatever changes those needs no other bookkeeping here.
 */
#include "server/player/Recharge.h"

#include <algorithm>

#include "resources.pb.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"

using namespace RuvEntity;

namespace server {

void sendRecharge(Session& session, const Player& player) {
    CMD_RECHARGE_STC_SENDINFO firsts;
    CMD_RECHARGE_STC_SENDEXTREMEINFO ultimate;
    ultimate.set_bhavebuy(false);
    for (const TableRow& good : table("Recharge_BaseConfig")) {
        const bool isBought = player.recharges.count(good.i("Id")) > 0;
        RechargeInfo& info = *firsts.add_infos();
        info.set_goodsid(good.i("Id"));
        info.set_havefirstreward(!isBought);
        if (isBought && good.i("Type") == kUltimateCard) ultimate.set_bhavebuy(true);
    }
    CMD_RECHARGE_STC_SENDMONTHINFO month;
    const bool isFetched = player.monthCardFetched == player.day;
    // With an end of 40 on day 12 this gives 28, or 27 once today's gold is fetched. Long after
    // the end it stays at 0.
    month.set_remaindays(std::max(player.monthCardEnd - player.day - isFetched, 0));
    month.set_todayhaveget(isFetched);

    session.push(firsts);
    session.push(month);
    session.push(ultimate);
}

// The game itself counts the day as used.
static ErrorCode fetchMonthReward(Session& session, Player& player, const CMD_RECHARGE_CTS_GETMONTHREWARD&) {
    // The end is the first day without the card: with 40, the last reward is that of day 39.
    if (player.monthCardEnd <= player.day) return Recharge_NoMonthCard;
    if (player.monthCardFetched == player.day) return Recharge_HaveGet;
    player.monthCardFetched = player.day;
    give(session, player, {{Gold, setting("MonthCardDayReward")}});
    return Success;
}

void addRecharge(Handlers& handlers) { handlers.add(fetchMonthReward); }

}  // namespace server
