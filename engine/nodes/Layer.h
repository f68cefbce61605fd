#pragma once
#include "engine/nodes/Node.h"

namespace engine {

// A surface that holds others: anchored at its lower left corner, with touch operations to override.
class Layer : public Node {
public:
    static Layer* create();
    static Layer* create(Size size);
    bool init();
    bool init(Size size);

    // Public, since a button hands a drag that began on it to the list around it by calling these.
    virtual bool onTouchBegan(Touch&) { return true; }
    virtual void onTouchMoved(Touch&) {}
    virtual void onTouchEnded(Touch&) {}
    virtual void onTouchCancelled(Touch&) {}

protected:
    ~Layer() override = default;

    void enableTouch(bool swallows);  // routes the node's touches to the operations above
};

// A layer filled with one colour. Fully transparent it draws nothing, yet takes touches and clips like any other.
class ColorLayer : public Layer {
public:
    static ColorLayer* create(Color color, Size size);
    bool init(Color color, Size size);

protected:
    ~ColorLayer() override = default;

    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
};

}  // namespace engine
