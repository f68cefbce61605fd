// Stamina for gold.
#include "Classes/player/PriceLadder.h"
#include "server/State.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"

using namespace RuvEntity;

namespace server {

// Sells one portion of stamina, at a price that depends on how many he has bought before.
static ErrorCode buyStamina(Session& session, Player& player, const CMD_STAMINA_CTS_BUYSTAMINA&) {
    Supply& supply = player.stamina;
    // Tested on what he has now, without the portion to come.
    if (supply.points >= setting("StaminaTheoryLimit")) return STAMINA_BeyondLimit;
    if (supply.bought >= stamina(player).totalcount()) return STAMINA_BuyCountLimit;
    const PriceLadder prices(table("Stamina_NeedGoldConfig"), "BuyCount", "NeedGold");
    // Whatever pay reports is replaced by stamina's own refusal. The purchase is counted only
    // after it has been paid.
    if (pay(session, player, {{Gold, prices.priceAfter(supply.bought)}})) return STAMINA_NotEnoughGold;
    ++supply.bought;
    give(session, player, {{Stamina, setting("EachBuyAddStamina")}});
    return Success;
}

void addStamina(Handlers& handlers) { handlers.add(buyStamina); }

}  // namespace server
