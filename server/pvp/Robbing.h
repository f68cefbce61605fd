#pragma once
#include "server/battle/Battles.h"
#include "server/machinery/Players.h"

// The mines of others, and who robs whom. A mine is robbed once at most.
namespace server {

void sendPrey(Session& session, Player& player);  // the offer as it is now; a win brings what this has shown
void sendRations(Session& session, const Player& player);

// Won or lost, it goes into both logs. The owner hears of it at once if he is there.
void settleRobbery(Session& session, Player& player, const Outcome& outcome);

// Made commanders come for some of a player's mines. When is decided as one begins; how it ends, once the time is past.
void planRaid(Mine& mine);
bool sufferRaids(Players& players, Player& player);  // answers whether one was due
void watchMines(Session& session, Player& player);   // the same, and tells the game

}  // namespace server
