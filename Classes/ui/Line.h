#pragma once
#include <string>
#include <vector>

#include "Classes/ui/Place.h"

// Words, numbers and signs one behind the other, each as wide as it happens to be. Lengths are design pixels.

using Pieces = std::vector<engine::Node*>;  // a null one is left out
inline constexpr float kLineGap = 7;

// As wide as all its pieces together, which stand on its middle; so it can be centred, or fitted into a width.
engine::Node* createLine(const Pieces& pieces, float gap = kLineGap);
engine::Node* placeLine(engine::Node* parent, const Pieces& pieces, const Spot& spot, float gap = kLineGap);

// The picture of a currency or an item, small enough for a line; null for no picture.
engine::Node* createSign(const std::string& picture, float scale = 0.38f);
