#pragma once
#include "benchmarks/PracticeGame.h"
#include "server/battle/Battles.h"

// Battles for a player who is in the city, begun without the screens that lead to them. The doors close with the next
// frames.

void challenge(int field);  // of a chapter, by the game's own request

// The server sends these unasked.
void startEncounter(PracticeGame& game, RuvEntity::BattleSourceType source, const server::Encounter& encounter);
void startDuel(PracticeGame& game, RuvEntity::BattleSourceType source);  // against another veteran
