#pragma once
#include "Classes/ui/Place.h"

// What there is to know of the player's stamina now: when the next point comes back, and when all of them have.
engine::Node* placeStaminaPanel(engine::Node* parent, const Spot& spot);
