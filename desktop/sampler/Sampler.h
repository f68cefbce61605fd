#pragma once
#include "engine/nodes/Node.h"

// Pages that show all that screens are made of, to be looked at and played with.
engine::Node* createSampler();
