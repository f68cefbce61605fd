#pragma once
#include "server/Player.h"
#include "server/machinery/Session.h"

namespace server {

// What happens to a player by the clock, without his asking. Done at each step, before his requests.
void passTime(Session& session, Player& player);

}  // namespace server
