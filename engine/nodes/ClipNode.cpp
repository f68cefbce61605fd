/*
 * Confines the drawing of a subtree to a shape: drawTree opens a clip, lets Node::drawTree draw
 * the node and its children inside it, and closes it again. The shape is worked out anew at each
 * draw, from the stencil if there is one.
 */
#include "engine/nodes/ClipNode.h"

#include "engine/draw/Canvas.h"

namespace engine {

ClipNode* ClipNode::create(Size size) { return make<ClipNode>(size); }
ClipNode* ClipNode::create(Node* stencil) { return make<ClipNode>(stencil); }

bool ClipNode::init(Size size) {
    setContentSize(size);
    return true;
}

bool ClipNode::init(Node* stencil) {
    stencil_ = stencil;
    return true;
}

void ClipNode::setAlphaThreshold(float alpha) {
    alphaThreshold_ = alpha;
    changed();
}

void ClipNode::drawTree(Canvas& canvas, const Transform& toWorld, float opacity) {
    // A stencil that is a child as well stands where it would stand on the stage.
    const Transform shape = stencil_ ? toWorld * stencil_->toParent() : toWorld;
    const Size size = stencil_ ? stencil_->contentSize() : contentSize();
    // A threshold of 0 already cuts by picture; without a stencil the threshold has no effect.
    if (stencil_ && alphaThreshold_ >= 0) {
        canvas.beginMask(alphaThreshold_);
        stencil_->drawTree(canvas, shape, 1);
        canvas.beginClipped();
    } else {
        canvas.pushClip({shape * Point{0, 0}, shape * Point{size.width, 0}, shape * Point{size.width, size.height},
                         shape * Point{0, size.height}});
    }
    Node::drawTree(canvas, toWorld, opacity);
    // Ends the clip of either branch.
    canvas.popClip();
}

}  // namespace engine
