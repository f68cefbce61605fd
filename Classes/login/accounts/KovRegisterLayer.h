#pragma once
#include "engine/nodes/Layer.h"

// The page that asks the login server to make up an account.
class KovRegisterLayer : public engine::Layer {
public:
    static KovRegisterLayer* create();
    bool init();
};
