#pragma once

namespace engine {
class Node;
}

float G_GetProgressScale(float value, float maximum);  // at most 1

// Puts a tips panel beside the node that opened it, where the screen has room. The panel is anchored at its lower left
// corner and stands on the device layer.
void AdjustTipsPosition(engine::Node* tips, const engine::Node* anchor);
