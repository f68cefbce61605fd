#pragma once

namespace engine {

// One axis of something that was let go while it moved.
struct Momentum {
    float place, speed;
};

struct Track {
    float low, high;      // a spring brings back what lies outside
    float friction;       // part of the speed lost in a second, as an exponent
    float slowest;        // speed at which a slide ends
    bool springs = true;  // else it stops at the edge
};

// Where it is after some time: one long step leads to the same place as many short ones. Speed 0 means at rest.
Momentum coast(Momentum from, const Track& track, float seconds);

// How far the content follows a finger that pulls it this far out of its bounds: less and less, never a whole view.
float stretched(float pulled, float viewLength);
float unstretched(float shown, float viewLength);

}  // namespace engine
