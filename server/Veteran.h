#pragma once
#include <string>

#include "server/Player.h"

namespace server {

// Makes the player one who has everything, for tests and benchmarks: every screen is open to her and well filled, and
// nothing is at its top yet, so that all can still be raised. No step of the tutorial is open. She is "Ada" unless the
// player has a name; two veterans of one server need two. A feature that adds to `Player` adds its share here.
void makeVeteran(Player& player);

// Adds an account of this name to the data folder, which no server may have now; its commander is a veteran of the same
// name. Answers what is wrong, or nothing.
std::string addVeteran(const std::string& name);

}  // namespace server
