#pragma once
#include "server/machinery/PracticeServer.h"

// How much a commander does, as his guild sees it. A made one's deeds follow from who he is.
namespace server {

int livenessOf(const Player& commander, int days);  // stamina that he has spent in so many days, today included
int livenessOf(Players& players, const Guild& guild, int days);
int battlesToday(const Player& commander);
int absenceOf(PracticeServer& server, const Player& commander);  // seconds; 0 while he is here

void countStamina(Player& player, int spent);
void countBattle(Player& player);
void forgetOldDeeds(Player& player);  // on a new day
void noteSeen(Player& player);        // to the minute, since each new time is a new text to save

}  // namespace server
