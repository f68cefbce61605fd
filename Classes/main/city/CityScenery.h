#pragma once
#include <vector>

#include "engine/nodes/Node.h"

// Builds sky, bay, headquarters and parade ground of the city, with all that moves there by itself, and answers these
// four layers. Who stands in the city stands on the last.
std::vector<engine::Node*> buildCity(engine::Node* view);
