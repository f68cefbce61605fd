#pragma once
#include <functional>

#include "engine/nodes/Layer.h"

namespace engine {

// A window onto a larger container that the finger drags and flings. Children go to the container. The offset is the
// container's position: (0, view height - content height) shows the top.
class ScrollView : public Layer {
public:
    enum class Direction { horizontal, vertical, both };

    static ScrollView* create(Size viewSize, Direction direction = Direction::vertical);
    bool init(Size viewSize, Direction direction);

    Node* container() const { return container_; }
    Size viewSize() const { return Node::contentSize(); }
    virtual void setViewSize(Size size);
    Size innerSize() const { return container_->contentSize(); }
    virtual void setInnerSize(Size size);

    Point contentOffset() const { return container_->position(); }
    void setContentOffset(Point offset);                  // at once, ending any movement
    void setContentOffset(Point offset, float seconds);   // on the way there over this time
    Point minOffset() const;                              // shows the right and upper edge
    Point maxOffset() const;                              // shows the left and lower edge

    void setBounces(bool bounces) { bounces_ = bounces; }
    void setDirection(Direction direction) { direction_ = direction; }
    void setTouchEnabled(bool enabled);
    void setDeceleration(float keptPerFrame) { deceleration_ = keptPerFrame; }  // of a fling's speed, at 60 frames a second
    bool isDragged() const { return dragged_; }

    std::function<void()> onScroll;   // after every change of the offset
    std::function<void()> onSettled;  // when a drag or fling of the player's has come to rest

    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onTouchEnded(Touch& touch) override;
    void onTouchCancelled(Touch& touch) override;

protected:
    virtual void scrolled();          // the offset changed
    virtual void tapped(Touch&) {}    // a touch ended without having dragged
    void drawTree(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    Ref<Node> container_;
    Direction direction_ = Direction::vertical;
    bool bounces_ = true, dragged_ = false;
    float deceleration_ = 0.95f;
};

}  // namespace engine
