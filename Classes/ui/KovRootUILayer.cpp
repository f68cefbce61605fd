/*
 * Makes layers of a given size and places them on the device layer by an anchor and a part of the
 * screen. drawPanel passes fixed measures to DrawRootUILayer, which creates the layer, shifts it
 * by its anchor and adds it.
 */
#include "Classes/ui/KovRootUILayer.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/Place.h"
#include "engine/app/Director.h"

using namespace engine;

Point anchorOf(ROOTACHTYPE type) {
    switch (type) {
        case kBottomLeft:
            return {0, 0};
        case kTopLeft:
            return {0, 1};
        case kTopRight:
            return {1, 1};
        case kBottomRight:
            return {1, 0};
        case kCenter:
            return {0.5f, 0.5f};
        case kBottomCenter:
            return {0.5f, 0};
        case kTopCenter:
            return {0.5f, 1};
        case kLeftCenter:
            return {0, 0.5f};
        case kRightCenter:
            return {1, 0.5f};
    }
    // Reached only by a number outside the enum, which then counts as the lower left corner.
    return {};
}

KovRootUILayer* KovRootUILayer::create(float width, float height, bool swallow) {
    auto* const layer = make<KovRootUILayer>(Size{width, height});
    if (swallow) {
        // The first handler claims a touch only inside the rectangle, so others pass on to what
        // lies below.
        layer->listenToTouches(
            {[layer](Touch& touch) { return layer->containsWorldPoint(touch.location()); }, {}, {}, {}, true});
    }
    return layer;
}

KovRootUILayer* KovRootUILayer::DrawRootUILayer(float width, float height, float relX, float relY, ROOTACHTYPE type,
                                                bool swallow) {
    KovRootUILayer* const layer = create(width, height, swallow);
    const Size screen = director().frameSize();
    const Point anchor = anchorOf(type);
    // The anchor is worked into the position: a layer of 200 by 100 with kTopRight at (1, 1) on a
    // screen of 1000 by 600 lands at (800, 500).
    layer->setPosition(relX * screen.width - anchor.x * width, relY * screen.height - anchor.y * height);
    scenes().getpDeviceLayer()->addChild(layer);
    return layer;
}

KovRootUILayer* KovRootUILayer::drawPanel(bool swallow) {
    const Size game = scaled(Size{1136, 640});
    return DrawRootUILayer(game.width, game.height, 0.5f, 0.5f, kCenter, swallow);
}
