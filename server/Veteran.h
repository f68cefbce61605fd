#pragma once
#include "server/Player.h"

namespace server {

// Makes the player one who has everything, for tests and benchmarks: every screen is open to her and well filled, and
// nothing is at its top yet, so that all can still be raised. No step of the tutorial is open. She is "Ada" unless the
// player has a name; two veterans of one server need two. A feature that adds to `Player` adds its share here.
void makeVeteran(Player& player);

}  // namespace server
