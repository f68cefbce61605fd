#pragma once
#include "server/Player.h"

namespace server {

// The screen of an interrupted lesson is gone, so the lesson begins again at its last key point.
void resumeGuides(Player& player);

}  // namespace server
