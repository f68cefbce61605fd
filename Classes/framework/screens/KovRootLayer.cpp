/*
 * Makes the layer from a width and a height.
 */
#include "Classes/framework/screens/KovRootLayer.h"

KovRootLayer* KovRootLayer::create(float width, float height) {
    return engine::make<KovRootLayer>(engine::Size{width, height});
}
