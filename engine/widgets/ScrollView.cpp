/*
 * Moves a container under a clipped window, by finger, by fling or by a timed glide.
 * `onTouchMoved` turns a touch that leaves the slop into a drag, `release` turns the drag into
 * coasting, and `step` advances coasting or gliding once a frame until it rests. Changes of the
 * offset made here go through `moveTo`, which tells `scrolled`. Callbacks may remove the view or
 * start another movement, so state is settled before they run and the view is held meanwhile.
 */
#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Director.h"
#include "engine/base/Clock.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/Canvas.h"

namespace engine {

// Design pixels.
constexpr float kSlop = 12;     // a finger that stays within it taps
constexpr float kSlowest = 30;  // a second
constexpr float kFastest = 6000;

constexpr double kTrail = 0.1;  // seconds of the finger's way that make up a fling's speed
constexpr int kCatcherZ = 1 << 20;
constexpr const char* kTimer = "scroll";

ScrollView* ScrollView::create(Size viewSize, Direction direction) { return make<ScrollView>(viewSize, direction); }

bool ScrollView::init(Size viewSize, Direction direction) {
    direction_ = direction;
    container_ = Node::create();
    addChild(container_);
    setViewSize(viewSize);
    enableTouch(true);

    // A touch on moving content catches it, whatever button it would have hit.
    Node* const catcher = Node::create();
    // Claims a touch only while something moves; at rest it refuses, and the touch can reach the
    // buttons beneath.
    catcher->listenToTouches({[this](Touch& touch) { return motion_ != Motion::none && onTouchBegan(touch); },
                              [this](Touch& touch) { onTouchMoved(touch); },
                              [this](Touch& touch) { onTouchEnded(touch); },
                              [this](Touch& touch) { onTouchCancelled(touch); }});
    addChild(catcher, kCatcherZ);
    return true;
}

void ScrollView::setViewSize(Size size) { setContentSize(size); }

void ScrollView::setInnerSize(Size size) {
    container_->setContentSize(size);
    // Smaller content may leave the old offset out of bounds.
    moveTo(within(contentOffset()));
}

// --- the offset ---

Point ScrollView::minOffset() const {
    return {viewSize().width - innerSize().width, viewSize().height - innerSize().height};
}

Point ScrollView::within(Point offset) const {
    const Point least = minOffset();
    // Handles content smaller than the view as well. View 300 and content 500 allow -200 to 0;
    // content 200 allows 0 to 100.
    return {std::clamp(offset.x, std::min(least.x, 0.0f), std::max(least.x, 0.0f)),
            std::clamp(offset.y, std::min(least.y, 0.0f), std::max(least.y, 0.0f))};
}

void ScrollView::setContentOffset(Point offset) {
    stopMoving();
    // A drag may be under way, and it goes on from this value with the next move.
    pulled_ = within(offset);
    moveTo(pulled_);
}

void ScrollView::setContentOffset(Point offset, float seconds) {
    if (seconds <= 0) return setContentOffset(offset);
    from_ = contentOffset();
    to_ = within(offset);
    elapsed_ = 0;
    duration_ = seconds;
    // During a drag the finger wins and the glide does not start.
    if (!dragged_) startMoving(Motion::gliding);
}

void ScrollView::moveTo(Point offset) {
    // No change, no `onScroll`.
    if (offset == contentOffset()) return;
    const Ref<ScrollView> self(this);
    container_->setPosition(offset);
    scrolled();
}

void ScrollView::scrolled() {
    const auto tell = onScroll;  // it may set another
    if (tell) tell();
}

// --- movement without a finger ---

void ScrollView::startMoving(Motion motion) {
    motion_ = motion;
    scheduler().everyFrame(this, kTimer, [this](float seconds) { step(seconds); });
}

void ScrollView::stopMoving() {
    motion_ = Motion::none;
    // A drag keeps the timer, because `step` has to notice a lost finger and carry on the fling.
    if (!dragged_) scheduler().cancel(this, kTimer);
}

void ScrollView::step(float seconds) {
    frame_ = seconds;
    if (dragged_ && !finger_) release({});  // whoever handed the finger over has gone
    if (motion_ == Motion::gliding) {
        elapsed_ += seconds;
        // The glide slows towards its end: after half the time, 0.5 * 1.5 = 0.75 of the way is
        // done.
        const float part = std::min(elapsed_ / duration_, 1.0f);
        // Stopped before `moveTo`, so that a movement which `onScroll` starts is not cancelled.
        // The last step uses `to_` itself and so ends exactly there.
        if (part == 1) stopMoving();
        moveTo(part == 1 ? to_ : from_ + (to_ - from_) * (part * (2 - part)));
    } else if (motion_ == Motion::coasting) {
        const float scale = 1 / director().contentScale();
        // Turns the part kept in 1/60 s into an exponent for a second: 0.96 gives about 2.45. The
        // clamp keeps the logarithm finite and the friction above zero, as `coast` divides by it.
        const float friction = -60 * std::log(std::clamp(deceleration_, 0.01f, 0.999f));
        const Point least = minOffset(), at = contentOffset(), home = within(at);
        // An axis that the finger cannot move goes straight to its place within bounds.
        Momentum x{home.x, 0}, y{home.y, 0};
        if (moves(true)) x = coast({at.x, speed_.x}, {least.x, 0, friction, kSlowest * scale, bounces_}, seconds);
        if (moves(false)) y = coast({at.y, speed_.y}, {least.y, 0, friction, kSlowest * scale, bounces_}, seconds);
        speed_ = {x.speed, y.speed};
        // Speed 0 is not enough: content released beyond an edge without speed must still spring
        // back.
        const bool atRest = speed_ == Point{} && within({x.place, y.place}) == Point{x.place, y.place};
        const Ref<ScrollView> self(this);
        if (atRest) stopMoving();
        moveTo({x.place, y.place});
        const auto tell = onSettled;
        if (atRest && tell) tell();
    }
}

void ScrollView::onExit() {
    // The view leaves with no finger and nothing unfinished: a glide jumps to its end, anything
    // else to the nearest offset within bounds.
    finger_ = nullptr;
    dragged_ = false;
    const bool wasGliding = motion_ == Motion::gliding;
    stopMoving();
    moveTo(wasGliding ? to_ : within(contentOffset()));
    Layer::onExit();
}

// --- the finger ---

bool ScrollView::moves(bool horizontally) const {
    // Half a unit of tolerance keeps content that fits but for rounding from being dragged.
    const Point least = minOffset();
    return horizontally ? direction_ != Direction::vertical && least.x < -0.5f
                        : direction_ != Direction::horizontal && least.y < -0.5f;
}

bool ScrollView::onTouchBegan(Touch& touch) {
    if (!containsWorldPoint(touch.location())) return false;
    if (finger_) return true;  // one finger moves the content; the others only find it in their way
    finger_ = &touch;
    // A touch that stops moving content is never a tap, and it drags at once without waiting for
    // the slop.
    mayTap_ = motion_ == Motion::none;
    if (mayTap_) {
        onTouchMoved(touch);  // a button hands its touch over when it has already left the slop
    } else {
        beginDrag(touch);
    }
    return true;
}

void ScrollView::onTouchMoved(Touch& touch) {
    if (finger_.get() != &touch) return;
    if (!dragged_) {
        const Point way = touch.location() - touch.start();
        const float slop = kSlop / director().contentScale();
        // The whole way counts against a tap, but only a way along a movable axis starts a drag.
        // In a vertical list, 15 sideways at content scale 1 gives neither.
        if (way.length() >= slop) mayTap_ = false;
        if ((moves(true) && std::abs(way.x) >= slop) || (moves(false) && std::abs(way.y) >= slop)) beginDrag(touch);
        return;
    }
    // `beginDrag` puts in the first sample, so the trail is never empty here.
    const Point finger = convertToNodeSpace(touch.location()), way = finger - trail_.back().finger;
    // Bounds the trail in a long drag; the newest 32 samples stay.
    if (trail_.size() >= 64) trail_.erase(trail_.begin(), trail_.end() - 32);
    trail_.push_back({wallClock().now(), finger});

    const Point least = minOffset();
    // `pulled` adds up the finger's way without resistance, and the offset is derived from it
    // anew, so the way back retraces the way out. In a view of 400, 100 beyond the edge shows
    // about 48. Without bouncing it stops at the edge, and a finger that turns back moves the
    // content at once.
    const auto pull = [&](float& pulled, float by, float low, float view) {
        pulled += by;
        const float edge = std::clamp(pulled, low, 0.0f);
        if (!bounces_) pulled = edge;
        return pulled < edge ? edge - stretched(edge - pulled, view) : edge + stretched(pulled - edge, view);
    };
    Point offset = contentOffset();
    if (moves(true)) offset.x = pull(pulled_.x, way.x, least.x, viewSize().width);
    if (moves(false)) offset.y = pull(pulled_.y, way.y, least.y, viewSize().height);
    moveTo(offset);
}

void ScrollView::beginDrag(const Touch& touch) {
    motion_ = Motion::none;
    dragged_ = true;
    // The content may be caught in mid-overshoot. Undoing the stretch gives the pull that would
    // show this very offset, so nothing jumps.
    const Point offset = contentOffset(), edge = within(offset);
    const auto pulled = [](float at, float end, float view) {
        return at < end ? end - unstretched(end - at, view) : end + unstretched(at - end, view);
    };
    pulled_ = {pulled(offset.x, edge.x, viewSize().width), pulled(offset.y, edge.y, viewSize().height)};
    // The trail starts where the finger is now, so the way through the slop is not made up for.
    trail_.assign(1, {wallClock().now(), convertToNodeSpace(touch.location())});
    startMoving(Motion::none);  // so that a fling goes on in the very frame in which the finger lifts
}

Point ScrollView::fingerSpeed() const {
    // The window grows with slow frames, which bring few samples: frames of 0.1 s make it 0.25 s.
    const double now = wallClock().now(), since = now - std::max(kTrail, 2.5 * frame_);
    const auto first =
        std::find_if(trail_.begin(), trail_.end(), [&](const Sample& sample) { return sample.time >= since; });
    // A finger that rested before it lifted has only the sample of the lift in the window, so
    // there is no fling.
    if (trail_.end() - first < 2) return {};
    // The lower limit keeps samples of almost the same moment from giving a huge speed.
    const double time = std::max(now - first->time, 1.0 / 240);
    const Point speed = (trail_.back().finger - first->finger) / static_cast<float>(time);
    const float most = kFastest / director().contentScale();
    return speed.length() > most ? speed * (most / speed.length()) : speed;
}

void ScrollView::release(Point speed) {
    finger_ = nullptr;
    dragged_ = false;
    speed_ = {moves(true) ? speed.x : 0, moves(false) ? speed.y : 0};
    // The timer has run since `beginDrag`. Speed 0 coasts too: that brings an overshoot back and
    // reports `onSettled`.
    motion_ = Motion::coasting;
}

void ScrollView::onTouchEnded(Touch& touch) {
    if (finger_.get() != &touch) return;
    const Ref<ScrollView> self(this);
    onTouchMoved(touch);
    // `onScroll` may have taken the view off the stage during the last move, which clears
    // `finger_`.
    if (finger_.get() != &touch) return;
    if (dragged_) return release(fingerSpeed());
    finger_ = nullptr;
    if (mayTap_) tapped(touch);
}

void ScrollView::onTouchCancelled(Touch& touch) {
    if (finger_.get() != &touch) return;
    if (dragged_) return release({});
    finger_ = nullptr;
}

// --- drawing ---

void ScrollView::drawTree(Canvas& canvas, const Transform& toWorld, float opacity) {
    const Size size = viewSize();
    // Four transformed corners, so that the clip follows a rotated view.
    canvas.pushClip({toWorld * Point{0, 0}, toWorld * Point{size.width, 0}, toWorld * Point{size.width, size.height},
                     toWorld * Point{0, size.height}});
    // Content rests on whole pixels, so that its texts and pictures stay sharp and move as one.
    const Point origin = toWorld * contentOffset();
    Transform shifted = toWorld;
    // An origin at 10.4 shifts by -0.4. The clip above keeps the exact place.
    shifted.tx += std::round(origin.x) - origin.x;
    shifted.ty += std::round(origin.y) - origin.y;
    Layer::drawTree(canvas, shifted, opacity);
    canvas.popClip();
}

}  // namespace engine
