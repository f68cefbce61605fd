#pragma once
#include "engine/nodes/Layer.h"

// The spinner over the whole screen while a request waits for its answer. It takes every touch; reach it through
// KovSceneManager::SetWaitNetLayer.
class KovWaitNetLayer : public engine::Layer {
public:
    static KovWaitNetLayer* create();
    bool init();
};
