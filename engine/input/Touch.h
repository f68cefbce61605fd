#pragma once
#include <functional>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

// One finger from its landing to its lifting. May be kept and handed on: a button that turns out to be dragged
// replays its touch to the list beneath it.
class Touch : public Object {
public:
    static Touch* create(int finger, Point location);

    int finger() const { return finger_; }
    Point start() const { return start_; }  // all in world space
    Point previous() const { return previous_; }
    Point location() const { return location_; }
    void moveTo(Point location);

protected:
    ~Touch() override = default;

private:
    int finger_ = 0;
    Point start_, previous_, location_;
};

// What a node wants to hear of touches. Listeners are asked from the topmost node down; `began` answers whether it
// claims the touch. Only who claimed hears the rest, and always hears an end: `ended`, or `cancelled` (which clicks
// nothing) when the node left the stage or the system took the touch away. A claimed touch goes no further down
// where the listener swallows. A node that is hidden, or lies under a hidden one, is not asked.
struct TouchListener {
    std::function<bool(Touch&)> began;
    std::function<void(Touch&)> moved;
    std::function<void(Touch&)> ended;
    std::function<void(Touch&)> cancelled;
    bool swallows = true;
};

}  // namespace engine
