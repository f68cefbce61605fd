#pragma once
#include "engine/nodes/Layer.h"

// Carries the scenes; as large as the game area, in the middle of the screen.
class KovRootLayer : public engine::Layer {
public:
    static KovRootLayer* create(float width, float height);
};
