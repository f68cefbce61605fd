#pragma once
#include <vector>

namespace engine {
class Node;
}

// Builds sky, town, barracks and ground of the city, with their smoke and light, and answers these four layers. What
// stands in the city stands on the last.
std::vector<engine::Node*> buildCity(engine::Node* view);
