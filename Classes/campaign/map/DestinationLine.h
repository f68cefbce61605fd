#pragma once
#include "Classes/framework/MapTarget.h"
#include "engine/nodes/Node.h"

// Reminds the player on the map what he has come for, and how far he is with it. Null when that is neither a task nor
// an item.
engine::Node* createDestinationLine(const MapTarget& target);
