#pragma once
#include "Classes/framework/data/Property.h"
#include "Classes/framework/screens/KovLayerIndex.h"
#include "engine/nodes/Layer.h"

// An overlay that takes every touch, such as a step of the tutorial. It is on the screen from its `init` on;
// KovSceneManager::pushModalLayer records it, so that it can be found and closed.
class KovBaseModalLayer : public engine::Layer {
public:
    static KovBaseModalLayer* create(KovLayerIndex index, bool transparent);
    virtual bool init(KovLayerIndex index, bool transparent);

    void onExit() override;

    KOV_READONLY(KovLayerIndex, nIndex)

protected:
    engine::Ref<engine::Node> pMaskLayer;
    engine::Ref<engine::Layer> pContentLayer;  // of the screen's size, above the mask
};
