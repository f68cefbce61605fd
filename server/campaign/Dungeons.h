#pragma once
#include "chapter.pb.h"
#include "server/battle/Battles.h"

namespace server {

RuvEntity::CMD_DUPRES_STC_BASEINFO dungeons(const Player& player);  // all of them, as they are today

// A win takes stamina and one of the dungeon's tries, and brings experience. A loss changes nothing.
void settleDungeon(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome);

}  // namespace server
