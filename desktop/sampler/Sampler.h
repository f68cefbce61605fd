#pragma once
#include "engine/nodes/Node.h"

// Pages that show all that the engine can do, to be looked at and played with.
engine::Node* createSampler();
