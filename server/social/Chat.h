#pragma once
#include "server/machinery/Session.h"
#include "server/player/Goods.h"

// The three channels and the black lists.
namespace server {

void sendChat(Session& session, Player& player);          // all that a login needs
void sendGuildChannel(Session& session, Player& player);  // whole, or empty for one without a guild
void turnChat(Session& session, Player& player);          // a new day gives new lines

}  // namespace server
