#pragma once
#include "server/machinery/Players.h"
#include "server/machinery/Session.h"

// Letters, with or without goods. They wait for a player who is away.
namespace server {

void sendMail(Session& session, Player& player);  // the whole box, for a login

}  // namespace server
