#pragma once
#include <string>
#include <vector>

#include "Classes/battle/FormationStore.h"
#include "server/Player.h"

namespace server {

class Session;

// What a formation holds beside the commander.
constexpr size_t kMostSoldiers = Lineup::kMostSoldiers, kMostInRow = Lineup::kMostInRow;
constexpr size_t kMostSkills = Lineup::kMostSkills;

// Whether the player may fight like this: with soldiers of his own, skills that he has learned for battle, none of
// them twice, and in a form that his level has opened.
bool isAllowed(const Player& player, const Formation& formation);

// Those who are new take what places are free. Soldiers leave one that a reserve could have had.
void callUp(Session& session, Player& player, const std::vector<int>& skills);
void callUp(Session& session, Player& player, const std::vector<Soldier>& recruits);

int fightOf(const Player& player, const Formation& formation);  // as the game sums it: commander, soldiers and skills

}  // namespace server
