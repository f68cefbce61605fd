#pragma once
#include "server/battle/Battles.h"

// The monsters that come into the city one by one, and are driven out by a fight or a bribe.
namespace server {

void mayBringMonster(Session& session, Player& player);    // when its time has come
void sendMonster(Session& session, const Player& player);  // the one that stands there, or that none does
void settleMonster(Session& session, Player& player, const Outcome& outcome);

}  // namespace server
