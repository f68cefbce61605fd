#pragma once
#include <string>
#include <vector>

#include "server/Player.h"

namespace server {

// What a formation holds beside the commander.
constexpr size_t kMostSoldiers = 6, kMostInRow = 4, kMostSkills = 4;

// Whether the player may fight like this: with soldiers of his own, skills that he has learned for battle, none of
// them twice, and in a form that his level has opened.
bool isAllowed(const Player& player, const Formation& formation);

int fightOf(const Player& player, const Formation& formation);  // as the game sums it: commander, soldiers and skills

}  // namespace server
