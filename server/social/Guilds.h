#pragma once
#include <string>
#include <vector>

#include "league.pb.h"
#include "server/machinery/Players.h"
#include "server/machinery/Session.h"

// The guilds of the world: who is in which, and what is told of it. Players and made commanders are members alike.
namespace server {

Guild* guildOf(World& world, const std::string& commander);                 // by his guid; null for one without a guild
std::string guidOfGuild(const World& world, const std::string& commander);  // empty for one without a guild
std::vector<Session*> present(PracticeServer& server, const Guild& guild);  // the members who are playing

void sendGuild(Session& session, Player& player);  // what a login needs

}  // namespace server
