/*
 * Trades gold for dollars, a limited number of times a day. fetchCoin() turns the type of a
 * request into a number of exchanges, and exchange() checks level and VIP limit, prices the
 * exchanges, draws their luck and pays. They share player.exchanges: factory() reports it, while
 * exchange() holds it against the limit and raises it after payment.
 */
#include "server/economy/Factory.h"

#include "Classes/economy/factory/ExchangeRules.h"
#include "engine/base/Random.h"
#include "server/State.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"

using namespace RuvEntity;

namespace server {

CMD_GOLDHAND_STC_GOLDHANDINFO factory(const Player& player) {
    const int allowed = table("Vip_LevelConfig").find("VipLevel", vip(player).viplevel()).i("GoldHandTimes");
    CMD_GOLDHAND_STC_GOLDHANDINFO message;
    message.mutable_info()->set_count(static_cast<uint32_t>(player.exchanges));
    message.mutable_info()->set_tottime(static_cast<uint32_t>(allowed));
    return message;
}

// Takes the percentages off a lot of 0 to 99 until it falls below 0: lot 0 gives 10, lots 1 to 3
// give 5, 4 to 19 give 2, and 20 to 99 give 1. The percentages must not add up to more than 100.
static int drawMultiplier() {
    constexpr struct { int multiplier, percent; } kLuck[] = {{10, 1}, {5, 3}, {2, 16}};
    int lot = static_cast<int>(engine::randomNumber() % 100);
    for (const auto& luck : kLuck) {
        if ((lot -= luck.percent) < 0) return luck.multiplier;
    }
    return 1;
}

static ErrorCode exchange(Session& session, Player& player, int times, CMD_GOLDHAND_STC_REQUESTCOINRESPONSE& reply) {
    if (player.level < setting("DollarFactoryOpenLevel")) return Fail;
    if (player.exchanges + times > static_cast<int>(factory(player).info().tottime())) return GOLDHAND_TimeLimit;

    const int base = table("GoldHandLevel_Config").find("Level", player.level).i("BasePaperMoney");
    std::vector<int> multipliers;
    Goods price, gain;
    // Price and rate depend on the exchanges done before: with 3 done and 10 asked for, rows 4 to
    // 13 count. The player isn't changed in this loop, so a missing row refuses the whole request.
    for (int count = player.exchanges + 1; count <= player.exchanges + times; ++count) {
        const TableRow step = table("GoldHandTime_Config").find("GoldHandTime", count);
        if (!step || base <= 0) return GOLDHAND_AddPaperMoneyFail;
        multipliers.push_back(drawMultiplier());
        price.push_back({Gold, step.i("GoldRequirement")});
        gain.push_back({Coin, dollarsOfExchange(base, multipliers.back(), step.f("IncreaseRate"))});
    }
    if (pay(session, player, price)) return GOLDHAND_NotEnoughGold;
    player.exchanges += times;
    give(session, player, gain);
    countDeed(session, player, Deed::exchange, times);
    reply.mutable_multipiles()->Add(multipliers.begin(), multipliers.end());
    return Success;
}

static CMD_GOLDHAND_STC_REQUESTCOINRESPONSE fetchCoin(Session& session, Player& player,
                                                      const CMD_GOLDHAND_CTS_FETCHCOIN& request) {
    CMD_GOLDHAND_STC_REQUESTCOINRESPONSE reply;
    // Must come before the info is read, because exchange() raises the count that the info
    // reports.
    reply.set_result(exchange(session, player, exchangesOf(static_cast<DollarFactoryType>(request.type())), reply));
    *reply.mutable_info() = factory(player).info();
    return reply;
}

void addFactory(Handlers& handlers) { handlers.add(fetchCoin); }

}  // namespace server
