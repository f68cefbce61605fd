#pragma once
#include "engine/nodes/Node.h"

class KovCMDOpenHint;

// The picture of a feature, whichever kind its hint has, within a square of so many design pixels. Yet to be placed;
// empty for a kind that the game doesn't know.
engine::Node* createHintPicture(const KovCMDOpenHint& hint, float side);
