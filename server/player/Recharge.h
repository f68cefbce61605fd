#pragma once
#include "server/Player.h"
#include "server/machinery/Session.h"

namespace server {

// What real money has brought: first purchases, the month card and the ultimate card.
void sendRecharge(Session& session, const Player& player);

}  // namespace server
