#pragma once
#include "server/Player.h"

namespace server {

// For commanders who haven't played their way up: gear and skills as if they had been raised until `level`.
void equipUpTo(Player& player, int level);
void teachUpTo(Player& player, int level);

std::vector<int> battleSkills(const Player& player);  // those that a formation may take

}  // namespace server
