#pragma once
#include "engine/nodes/Sprite.h"

// A line of light that sweeps down its area again and again.
class KovScanLineLayer : public engine::Node {
public:
    static KovScanLineLayer* create(engine::Size size);
    bool init(engine::Size size);

    void setLineTop();  // begins the sweep anew

private:
    engine::Ref<engine::Sprite> line_;
};
