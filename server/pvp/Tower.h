#pragma once
#include "chapter.pb.h"
#include "server/battle/Battles.h"

// The tower: a row of fields, each held by another commander and followed by a box. What a fight leaves of both sides
// is what the next one begins with.
namespace server {

void sendTower(Session& session, Player& player);  // all of it, after soldiers and skills
void openTower(Session& session, Player& player);  // after a new level, which may be the one that it waits for

RuvEntity::CMD_TOWER_STC_TOWERCOIN towerCoins(const Player& player);
RuvEntity::CMD_TOWER_STC_TOWERRESETCOUNT towerResets(const Player& player);  // that his VIP level leaves him today

void settleTower(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome);

}  // namespace server
