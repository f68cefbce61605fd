#pragma once
#include "engine/nodes/Layer.h"

// The point of a panel that lies on its place.
enum ROOTACHTYPE {
    kBottomLeft,
    kTopLeft,
    kTopRight,
    kBottomRight,
    kCenter,
    kBottomCenter,
    kTopCenter,
    kLeftCenter,
    kRightCenter
};

engine::Point anchorOf(ROOTACHTYPE type);

// The invisible surface that a screen builds its panel on.
class KovRootUILayer : public engine::Layer {
public:
    // In points. With `swallow` it keeps touches from what lies below its rectangle.
    static KovRootUILayer* create(float width, float height, bool swallow);
    // On the device layer, at a place given as parts of the screen.
    static KovRootUILayer* DrawRootUILayer(float width, float height, float relX, float relY, ROOTACHTYPE type,
                                           bool swallow);
    // As most screens want it: the game area, in the middle.
    static KovRootUILayer* drawPanel(bool swallow = false);
};
