#pragma once
#include "server/Player.h"
#include "server/machinery/Session.h"

namespace server {

// The whole list, for a login. What has run out meanwhile is stocked anew, or gone.
void sendShops(Session& session, Player& player);

void openShops(Session& session, Player& player);  // those that a new level brings

// The paid renewals are counted by the day.
void forgetRenewals(Player& player);
void updateShops(Session& session, Player& player);

bool isTrader(int shop);
// From his level on, the trader comes with every new VIP level and after every few wins, unless he is here already.
enum class Occasion { wonBattle, vipRise };
void mayBringTrader(Session& session, Player& player, Occasion occasion);

}  // namespace server
