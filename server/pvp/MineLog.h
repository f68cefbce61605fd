#pragma once
#include "server/Player.h"
#include "server/machinery/Session.h"

// The fights for mines that a player has had. Each, won or lost, holds a small reward.
namespace server {

void logFight(Player& player, MineFight fight);  // gives it its id
void sendMineLog(Session& session, const Player& player);

}  // namespace server
