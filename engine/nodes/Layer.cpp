/*
 * Gives a node a size and touch operations to override, and a variant that fills its rectangle
 * with a colour. Touches reach the operations only after enableTouch, whose lambdas make virtual
 * calls and so find a subclass's overrides.
 */
#include "engine/nodes/Layer.h"

#include "engine/draw/Canvas.h"

namespace engine {

Layer* Layer::create() { return make<Layer>(); }
Layer* Layer::create(Size size) { return make<Layer>(size); }

bool Layer::init() { return true; }

bool Layer::init(Size size) {
    setContentSize(size);
    return true;
}

void Layer::enableTouch(bool swallows) {
    listenToTouches({[this](Touch& touch) { return onTouchBegan(touch); },
                     [this](Touch& touch) { onTouchMoved(touch); }, [this](Touch& touch) { onTouchEnded(touch); },
                     [this](Touch& touch) { onTouchCancelled(touch); }, swallows});
}

ColorLayer* ColorLayer::create(Color color, Size size) { return make<ColorLayer>(color, size); }

bool ColorLayer::init(Color color, Size size) {
    setColor(color);
    // setColor keeps the opacity the node had, so the colour's alpha is set separately.
    setOpacity(color.a);
    return Layer::init(size);
}

void ColorLayer::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    canvas.fill({0, 0, contentSize().width, contentSize().height}, toWorld, color(), opacity);
}

}  // namespace engine
