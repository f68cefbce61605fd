/*
 * Implements the actions behind the factory functions: changes of a node's state over time, frame
 * animation, instant steps, and the containers that combine them. Time flows down through step and
 * the unused rest flows back up, a negative answer meaning that the action still runs. Timed
 * actions turn elapsed time into a part from 0 to 1 for update, which Eased bends before passing
 * it to its inner action. Containers start their children themselves and ask mayGoOn between them,
 * since a callback may stop the action or pause the game midway. An action must be started before
 * it is stepped, and starting it again rewinds it.
 */
#include "engine/actions/Action.h"

#include <algorithm>
#include <cmath>

#include "engine/actions/Animation.h"
#include "engine/base/Scheduler.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/Sprite.h"

namespace engine {

constexpr float kTolerance = 1e-5f;  // of frame lengths that should add up to a duration

// Reads node_ unchecked, so it is meant for actions that have been started.
bool Action::mayGoOn() const { return !stopped_ && node_->isTicking() && !scheduler().isPaused(); }

float TimedAction::step(float seconds) {
    elapsed_ += seconds;
    // Sixty frames of 1/60 may add up to slightly less than 1, and without the tolerance the
    // action would need one more frame. A duration of 0 never gets to the division, since it goes
    // straight to the end.
    if (elapsed_ + kTolerance < duration_) {
        update(elapsed_ / duration_);
        return -1;
    }
    update(1);
    // With a duration of 1, 0.98 elapsed and a step of 0.05, 0.03 is left. The tolerance can make
    // the difference slightly negative, which would read as still running, hence the floor at 0.
    return std::max(0.0f, elapsed_ - duration_);
}

namespace {

// From the state at the start to a target, by a function of both.
template <class Value>
class Change : public TimedAction {
public:
    using Read = Value (*)(Node&);
    using Write = void (*)(Node&, Value);

    Change(float seconds, Value target, bool relative, Read read, Write write)
        : TimedAction(seconds), target_(target), relative_(relative), read_(read), write_(write) {}

    void start(Node& node) override {
        TimedAction::start(node);
        // The state is read at the start, not when the action is made, so a step late in a
        // sequence sets out from where the earlier ones left the node. Setting last_ too makes the
        // first drift 0.
        from_ = last_ = read_(node);
        to_ = relative_ ? from_ + target_ : target_;
    }
    // A relative change adds to what others do to the node meanwhile: two slides at once both count.
    void update(float part) override {
        // The target is taken as it is at the end, so no rounding from the interpolation remains.
        Value now = part == 1 ? to_ : from_ + (to_ - from_) * part;
        if (relative_) {
            // Drift is what others changed since the last write. Sliding by 100 from 0, the action
            // has written 50 and someone moves the node to 80: the drift is 30, the way becomes 30
            // to 130, and at part 0.6 the node stands at 90.
            const Value present = read_(*node_), drift = present - last_;
            from_ = from_ + drift;
            to_ = to_ + drift;
            now = now + drift;
        }
        write_(*node_, now);
        last_ = now;
    }

private:
    Value target_, from_{}, to_{}, last_{};
    bool relative_;
    Read read_;
    Write write_;
};

Point readPosition(Node& node) { return node.position(); }
void writePosition(Node& node, Point position) { node.setPosition(position); }
Point readScale(Node& node) { return {node.scaleX(), node.scaleY()}; }
void writeScale(Node& node, Point scale) { node.setScale(scale.x, scale.y); }
float readRotation(Node& node) { return node.rotation(); }
void writeRotation(Node& node, float degrees) { node.setRotation(degrees); }
float readOpacity(Node& node) { return node.opacity(); }
// Rounded to the nearest whole step. Fades are absolute and read the opacity only at their start,
// so the rounding does not build up from frame to frame.
void writeOpacity(Node& node, float opacity) { node.setOpacity(static_cast<uint8_t>(std::lround(opacity))); }

class Bezier : public TimedAction {
public:
    Bezier(float seconds, Point control1, Point control2, Point end, bool relative)
        : TimedAction(seconds), control1_(control1), control2_(control2), end_(end), relative_(relative) {}

    void start(Node& node) override {
        TimedAction::start(node);
        from_ = node.position();
    }
    void update(float t) override {
        // Relative points count from where the node stood at the start, absolute ones from the
        // origin. The position is set outright in each update, so unlike in a relative Change,
        // moves made by others meanwhile are overwritten.
        const Point base = relative_ ? from_ : Point{};
        // Halfway, the start and the end weigh 1/8 each and the two control points 3/8 each.
        const float u = 1 - t;
        node_->setPosition(t == 1 ? base + end_
                                  : from_ * (u * u * u) + (base + control1_) * (3 * u * u * t) +
                                        (base + control2_) * (3 * u * t * t) + (base + end_) * (t * t * t));
    }

private:
    Point control1_, control2_, end_, from_;
    bool relative_;
};

class Eased : public TimedAction {
public:
    // The inner action must not be null: its duration is read here, before the reference is moved
    // into the member.
    Eased(TimedActionRef inner, float (*curve)(float, float), float rate = 1)
        : TimedAction(inner->duration()), inner_(std::move(inner)), curve_(curve), rate_(rate) {}

    void start(Node& node) override {
        TimedAction::start(node);
        inner_->start(node);
    }
    // The inner action gets only update, never step, so its own elapsed time stays at 0. An exact
    // 1 goes past the curve, because exponentialOut ends at about 0.999 and the node would stop
    // short of its target.
    void update(float part) override { inner_->update(part == 1 ? 1 : curve_(part, rate_)); }

private:
    TimedActionRef inner_;
    float (*curve_)(float, float);
    float rate_;
};

class Animate : public Action {
public:
    explicit Animate(Animation* animation) : animation_(animation) {}

    void start(Node& node) override {
        Action::start(node);
        // A node that is neither kind shows nothing, but the action still takes its full time.
        sprite_ = dynamic_cast<Sprite*>(&node);
        slices_ = dynamic_cast<NineSlice*>(&node);
        shown_ = -1;
        waited_ = 0;
    }
    // The delay is read anew each time: whoever shares the animation may change its pace.
    float step(float seconds) override {
        const int count = static_cast<int>(animation_->frames().size()), total = count * animation_->loops();
        // Without frames or rounds there is nothing to wait for, so the whole time is handed back.
        if (total <= 0) return seconds;
        const float delay = std::max(animation_->delay(), kTolerance);
        waited_ += seconds;
        // shown_ counts frames across all rounds, with -1 before the first step. With a delay of
        // 0.1, a first step of 0.25 goes on to frame 2 and keeps 0.05; the frames between are
        // skipped, not drawn late.
        int next = shown_ < 0 ? 0 : shown_;
        while (waited_ + kTolerance >= delay && next < total) {
            waited_ -= delay;
            ++next;
        }
        // Once the last frame's delay is over, next equals total. The index is held at the last
        // frame, which is already showing, so the sprite is left alone and the action ends.
        const int frame = std::min(next, total - 1);
        if (frame != shown_) show(animation_->frames()[static_cast<size_t>(frame % count)]);
        shown_ = next;
        return next < total ? -1 : std::max(0.0f, waited_);
    }

private:
    void show(SpriteFrame* frame) {
        if (sprite_) sprite_->setFrame(frame);
        if (slices_) slices_->setFrame(frame);
    }

    Ref<Animation> animation_;
    Sprite* sprite_ = nullptr;
    NineSlice* slices_ = nullptr;
    int shown_ = -1;
    float waited_ = 0;
};

class Delay : public TimedAction {
public:
    using TimedAction::TimedAction;
    // Nothing to change: the waiting and the handing on of the rest come from TimedAction::step.
    void update(float) override {}
};

class Call : public Action {
public:
    explicit Call(std::function<void()> function) : function_(std::move(function)) {}
    float step(float seconds) override {
        function_();
        // A call takes no time, so the next step of a sequence still runs in the same frame with
        // all of it.
        return seconds;
    }

private:
    std::function<void()> function_;
};

class RemoveSelf : public Action {
public:
    float step(float seconds) override {
        // The node may lose its last owner here. It outlives the step only because the runner
        // holds a reference to it.
        node_->removeFromParent();
        return seconds;
    }
};

class Sequence : public Action {
public:
    explicit Sequence(std::vector<ActionRef> steps) : steps_(std::move(steps)) {}

    void start(Node& node) override {
        Action::start(node);
        next_ = 0;
        started_ = false;
    }
    float step(float seconds) override {
        while (next_ < steps_.size()) {
            // Asked before each step, since the one just finished may have been a callback that
            // stopped the sequence or paused the game. next_ stays where it is, so a paused
            // sequence goes on from there.
            if (!mayGoOn()) return -1;
            const ActionRef action = steps_[next_];
            // started_ lasts from frame to frame, so a step that needs several frames is started
            // once. With a delay of 0.1 before a move of 0.2, a frame of 0.25 ends the delay and
            // gives the move its first 0.15.
            if (!started_) action->start(*node_);
            started_ = true;
            seconds = action->step(seconds);
            if (seconds < 0) return -1;
            started_ = false;
            ++next_;
        }
        return seconds;
    }
    void stop() override {
        Action::stop();
        // Passed on to the children, so that a nested container also notices through its own
        // mayGoOn and breaks off.
        for (const ActionRef& action : steps_) action->stop();
    }

private:
    std::vector<ActionRef> steps_;
    size_t next_ = 0;
    bool started_ = false;
};

class Together : public Action {
public:
    explicit Together(std::vector<ActionRef> actions) : actions_(std::move(actions)) {}

    void start(Node& node) override {
        Action::start(node);
        // An ended child must not be stepped again, or a call inside would fire in each frame
        // until the longest child is done.
        ended_.assign(actions_.size(), false);
        for (const ActionRef& action : actions_) action->start(node);
    }
    float step(float seconds) override {
        float left = seconds;
        bool running = false;
        for (size_t i = 0; i < actions_.size(); ++i) {
            if (ended_[i]) continue;
            if (!mayGoOn()) return -1;
            const float rest = actions_[i]->step(seconds);
            ended_[i] = rest >= 0;
            running |= rest < 0;
            // The child that took longest decides the rest. Lengths of 0.1 and 0.2 in a frame of
            // 0.25 leave 0.15 and 0.05, so 0.05 is handed on. An empty group hands back
            // everything.
            left = std::min(left, rest);
        }
        return running ? -1 : left;
    }
    void stop() override {
        Action::stop();
        for (const ActionRef& action : actions_) action->stop();
    }

private:
    std::vector<ActionRef> actions_;
    std::vector<bool> ended_;
};

class Forever : public Action {
public:
    explicit Forever(ActionRef action) : action_(std::move(action)) {}

    void start(Node& node) override {
        Action::start(node);
        action_->start(node);
    }
    // An action without length runs once a frame instead of for ever in one.
    float step(float seconds) override {
        // The rest of a round goes into the next one: an action of 0.1 in a frame of 0.25 runs two
        // full rounds and 0.05 of a third.
        while (mayGoOn()) {
            const float left = action_->step(seconds);
            if (left < 0) break;
            // Comes before the restart, since start would clear the inner action's stopped mark.
            if (!mayGoOn()) break;
            action_->start(*node_);
            // A rest as large as what went in means that the round used no time, and looping on
            // would never end. The action is already restarted here, so the next frame begins a
            // new round.
            if (left <= 0 || left >= seconds) break;
            seconds = left;
        }
        return -1;
    }
    void stop() override {
        Action::stop();
        action_->stop();
    }

private:
    ActionRef action_;
};

float exponentialOut(float t, float) { return 1 - std::pow(2.0f, -10 * t); }
// Begins at about 0.001 rather than 0, a jump too small to see in most moves.
float exponentialIn(float t, float) { return std::pow(2.0f, 10 * (t - 1)); }
float power(float t, float rate) { return std::pow(t, rate); }

}  // namespace

TimedActionRef moveTo(float seconds, Point to) {
    return new Change<Point>(seconds, to, false, readPosition, writePosition);
}
TimedActionRef moveBy(float seconds, Point by) {
    return new Change<Point>(seconds, by, true, readPosition, writePosition);
}
TimedActionRef scaleTo(float seconds, float scale) { return scaleTo(seconds, scale, scale); }
TimedActionRef scaleTo(float seconds, float x, float y) {
    return new Change<Point>(seconds, {x, y}, false, readScale, writeScale);
}
TimedActionRef rotateTo(float seconds, float degrees) {
    return new Change<float>(seconds, degrees, false, readRotation, writeRotation);
}
TimedActionRef rotateBy(float seconds, float degrees) {
    return new Change<float>(seconds, degrees, true, readRotation, writeRotation);
}
TimedActionRef fadeTo(float seconds, uint8_t opacity) {
    return new Change<float>(seconds, opacity, false, readOpacity, writeOpacity);
}
TimedActionRef fadeIn(float seconds) { return fadeTo(seconds, 255); }
TimedActionRef fadeOut(float seconds) { return fadeTo(seconds, 0); }
TimedActionRef bezierTo(float seconds, Point control1, Point control2, Point end) {
    return new Bezier(seconds, control1, control2, end, false);
}
TimedActionRef bezierBy(float seconds, Point control1, Point control2, Point end) {
    return new Bezier(seconds, control1, control2, end, true);
}
ActionRef animate(Animation* animation) { return animation ? new Animate(animation) : nullptr; }

ActionRef delay(float seconds) { return new Delay(seconds); }
ActionRef call(std::function<void()> function) { return new Call(std::move(function)); }
ActionRef removeSelf() { return new RemoveSelf; }

// A null step stands for something missing, such as an animation without its sheet: the others still run.
static std::vector<ActionRef> present(std::vector<ActionRef> actions) {
    // Keeps the order of the remaining steps. If all were null, the container is empty and ends in
    // its first step.
    actions.erase(std::remove(actions.begin(), actions.end(), nullptr), actions.end());
    return actions;
}
ActionRef sequence(std::vector<ActionRef> steps) { return new Sequence(present(std::move(steps))); }
ActionRef together(std::vector<ActionRef> actions) { return new Together(present(std::move(actions))); }
ActionRef forever(ActionRef action) { return action ? new Forever(std::move(action)) : nullptr; }

TimedActionRef easeExponentialOut(TimedActionRef action) { return new Eased(std::move(action), exponentialOut); }
TimedActionRef easeExponentialIn(TimedActionRef action) { return new Eased(std::move(action), exponentialIn); }
// For t = 0.25 and a rate of 2, easeIn gives 0.0625 and easeOut 0.5. Rates above 1 make the first
// start slowly and the second quickly; easeOut divides by the rate, so it must not be 0.
TimedActionRef easeIn(TimedActionRef action, float rate) { return new Eased(std::move(action), power, rate); }
TimedActionRef easeOut(TimedActionRef action, float rate) { return new Eased(std::move(action), power, 1 / rate); }

}  // namespace engine
