#pragma once
#include "server/Player.h"

namespace server {

void beginGuides(Player& player);  // of a new commander

// The screen of an interrupted lesson is gone, so the lesson begins again at its last key point.
void resumeGuides(Player& player);

}  // namespace server
