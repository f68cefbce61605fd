#pragma once
#include "character.pb.h"
#include "server/Player.h"

namespace server {

// This month's calendar: how far the player has come, and what waits for him today. January is month 0.
RuvEntity::CMD_SIGNIN_STC_SENDSIGNININFO signIns(const Player& player);

}  // namespace server
