#pragma once
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Place.h"

// A panel of so many design pixels that keeps to a corner or an edge of the screen, whatever its shape.
inline engine::Node* drawCorner(engine::Size size, ROOTACHTYPE corner) {
    const engine::Point at = anchorOf(corner);
    return KovRootUILayer::DrawRootUILayer(scaled(size.width), scaled(size.height), at.x, at.y, corner, false);
}
