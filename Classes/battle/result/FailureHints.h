#pragma once
#include <vector>

namespace engine {
class Node;
}

// The ids of two different hints out of so many, by chance; or as many as there are.
std::vector<int> drawFailureHints(int count);

// Puts such hints side by side on the panel of a lost battle.
void placeFailureHints(engine::Node* panel);
