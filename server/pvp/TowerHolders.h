#pragma once
#include "server/machinery/Players.h"

// Who holds the fields of a player's tower.
namespace server {

// With holders from weak to strong, by the player's best army and the shares of Tower_RivalConfig. Other players who
// fit take the places of made commanders.
Climb newClimb(Players& players, const Player& player, bool isSenior);

const Player* holderOf(Players& players, const Climb& climb, int place);  // from 0; null where there is none

}  // namespace server
