#pragma once
#include <string>

#include "server/machinery/Session.h"

// Whom a player doesn't want to hear. His game hides what they tell all; from whispers the server keeps them.
namespace server {

class Handlers;

bool isDeafTo(const Player& player, const std::string& name);
void sendBlackList(Session& session, const Player& player);
void addBlackList(Handlers& handlers);

}  // namespace server
