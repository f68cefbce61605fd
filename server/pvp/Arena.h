#pragma once
#include "arena.pb.h"
#include "server/battle/Battles.h"

// The fights for the ranks of the ladder. Players fight them in their game; made commanders attack by themselves.
namespace server {

class Players;

RuvEntity::CMD_ARENA_STC_BASEINFO arenaInfo(const Players& players, const Player& player);

void sendArena(Session& session, Player& player);  // at a login, with the attacks of the time away
void openArena(Session& session, Player& player);  // after a new level, which may let him join
void turnArena(Session& session, Player& player);  // the attack that is due, if any
void settleArena(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome);

}  // namespace server
