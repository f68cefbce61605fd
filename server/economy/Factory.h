#pragma once
#include "resources.pb.h"
#include "server/Player.h"

namespace server {

// Today's exchanges in the dollar factory, and how many the player's VIP level allows.
RuvEntity::CMD_GOLDHAND_STC_GOLDHANDINFO factory(const Player& player);

}  // namespace server
