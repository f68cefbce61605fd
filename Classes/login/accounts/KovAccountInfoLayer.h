#pragma once
#include "engine/nodes/Layer.h"

// The page about who is logged in.
class KovAccountInfoLayer : public engine::Layer {
public:
    static KovAccountInfoLayer* create();
    bool init();
};
