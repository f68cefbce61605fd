#pragma once
#include <functional>
#include <vector>

#include "engine/nodes/Layer.h"
#include "engine/widgets/Momentum.h"

namespace engine {

// A window onto a larger container that the finger drags and flings; what scrolls is added to the container. The offset
// is the container's position: (0, view height - content height) shows the top. Content that fits stays where it was
// put.
class ScrollView : public Layer {
public:
    enum class Direction { horizontal, vertical, both };

    static ScrollView* create(Size viewSize, Direction direction = Direction::vertical);
    bool init(Size viewSize, Direction direction);

    Node* container() const { return container_; }
    Size viewSize() const { return Node::contentSize(); }
    virtual void setViewSize(Size size);
    Size innerSize() const { return container_->contentSize(); }
    void setInnerSize(Size size);

    // Both keep within what there is to see.
    Point contentOffset() const { return container_->position(); }
    void setContentOffset(Point offset);                 // at once, ending any movement
    void setContentOffset(Point offset, float seconds);  // on the way there over this time
    Point minOffset() const;                             // shows the right and upper edge
    Point maxOffset() const { return {0, 0}; }           // shows the left and lower edge

    void setBounces(bool bounces) { bounces_ = bounces; }
    Direction direction() const { return direction_; }
    void setDeceleration(float kept) { deceleration_ = kept; }  // of a fling's speed, each 1/60 s
    bool isDragged() const { return dragged_; }

    std::function<void()> onScroll;   // after every change of the offset
    std::function<void()> onSettled;  // when a drag or fling of the player's has come to rest

    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onTouchEnded(Touch& touch) override;
    void onTouchCancelled(Touch& touch) override;
    void onExit() override;

protected:
    ~ScrollView() override = default;

    virtual void scrolled();        // the offset changed
    virtual void tapped(Touch&) {}  // a touch ended without having dragged
    bool isHeld() const { return finger_.get() != nullptr; }
    void drawTree(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    enum class Motion { none, coasting, gliding };
    struct Sample {
        double time;
        Point finger;
    };

    bool moves(bool horizontally) const;  // by the finger
    Point within(Point offset) const;
    void moveTo(Point offset);
    void startMoving(Motion motion);
    void stopMoving();
    void step(float seconds);
    void beginDrag(const Touch& touch);
    void release(Point speed);
    Point fingerSpeed() const;

    Ref<Node> container_;
    Direction direction_ = Direction::vertical;
    bool bounces_ = true;
    float deceleration_ = 0.96f;

    Weak<Touch> finger_;
    bool dragged_ = false, mayTap_ = false;
    Point pulled_;               // where the offset would be if the edges did not resist
    std::vector<Sample> trail_;  // of the finger, in the view's space
    double frame_ = 0;           // length of the last one

    Motion motion_ = Motion::none;
    Point speed_;      // coasting
    Point from_, to_;  // gliding
    float elapsed_ = 0, duration_ = 0;
};

}  // namespace engine
