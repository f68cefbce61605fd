#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Animation;
class Node;

// Something that a node does over time; made by the functions below and run by `Node::run`.
class Action : public Object {
public:
    virtual void start(Node& node) {
        node_ = &node;
        stopped_ = false;
    }
    // Moves on by `seconds`; answers what is left of them once it has ended, else a negative number. A sequence hands
    // the rest to its next step, so that long frames lose no time.
    virtual float step(float seconds) = 0;
    virtual void stop() { stopped_ = true; }

protected:
    ~Action() override = default;

    // Whether a callback on the way has stopped the action or frozen its node.
    bool mayGoOn() const;

    Node* node_ = nullptr;  // held by the runner during each call
    bool stopped_ = false;
};

// An action that knows how far it is; its last step lands exactly on the end.
class TimedAction : public Action {
public:
    explicit TimedAction(float duration) : duration_(duration) {}

    void start(Node& node) override {
        Action::start(node);
        elapsed_ = 0;
    }
    float step(float seconds) override;
    virtual void update(float part) = 0;  // 0 to 1
    float duration() const { return duration_; }

protected:
    ~TimedAction() override = default;

    float duration_, elapsed_ = 0;
};

using ActionRef = Ref<Action>;
using TimedActionRef = Ref<TimedAction>;

TimedActionRef moveTo(float seconds, Point to);
TimedActionRef moveBy(float seconds, Point by);
TimedActionRef scaleTo(float seconds, float scale);
TimedActionRef scaleTo(float seconds, float x, float y);
TimedActionRef rotateTo(float seconds, float degrees);
TimedActionRef rotateBy(float seconds, float degrees);
TimedActionRef fadeTo(float seconds, uint8_t opacity);
TimedActionRef fadeIn(float seconds);   // to 255
TimedActionRef fadeOut(float seconds);  // to 0
TimedActionRef bezierTo(float seconds, Point control1, Point control2, Point end);
TimedActionRef bezierBy(float seconds, Point control1, Point control2, Point end);
// On a sprite or a nine-slice, as many rounds as the animation says; the last frame stays.
ActionRef animate(Animation* animation);

ActionRef delay(float seconds);
ActionRef call(std::function<void()> function);
ActionRef removeSelf();  // takes the node out of its parent
ActionRef sequence(std::vector<ActionRef> steps);
ActionRef together(std::vector<ActionRef> actions);
ActionRef forever(ActionRef action);

TimedActionRef easeExponentialOut(TimedActionRef action);
TimedActionRef easeExponentialIn(TimedActionRef action);
TimedActionRef easeIn(TimedActionRef action, float rate);   // t^rate
TimedActionRef easeOut(TimedActionRef action, float rate);  // t^(1/rate)

}  // namespace engine
