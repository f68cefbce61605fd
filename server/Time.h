#pragma once
#include "server/Player.h"

namespace server {

class Session;

int today();  // by local time, counted from 1970

// The first thing of a new day: what was counted by the day begins anew. Answers whether it is one.
bool beginDay(Player& player);

// What happens to a player by the clock, without his asking. Done at each step, before his requests.
void passTime(Session& session, Player& player);

}  // namespace server
