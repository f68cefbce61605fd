#pragma once
#include <string>

#include "errorcode.pb.h"
#include "server/machinery/Players.h"
#include "server/machinery/PracticeServer.h"

// How commanders come into guilds. Nobody needs a session here: made commanders apply and accept as players do.
namespace server {

// An open guild takes him at once, so nothing waits there.
bool isWaitingFor(const Guild& guild, const std::string& commander);

// Each answers why not, and then has changed nothing.
RuvEntity::ErrorCode apply(PracticeServer& server, const std::string& guild, const std::string& commander);
RuvEntity::ErrorCode admit(PracticeServer& server, const std::string& guild, const std::string& commander);

void withdrawApplications(World& world, const std::string& commander);

}  // namespace server
