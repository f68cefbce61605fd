/*
 * Stores the moment at which the points will be full and derives the current number from the time
 * left until then.
 */
#include "Classes/player/Regeneration.h"

#include <algorithm>

#include "Classes/framework/data/Bounded.h"
#include "engine/base/Clock.h"

void Regeneration::start(int points, int limit, int interval, int untilNext) {
    const bool grows = points < limit && interval > 0;
    points_ = points;
    limit_ = limit;
    interval_ = grows ? interval : 0;
    // With 7 of 10 points, an interval of 60 and 20 seconds to the next, it is full in 2 * 60 + 20
    // = 140 seconds.
    fullAt_ = engine::wallClock().seconds() + (int64_t{limit} - points - 1) * interval + untilNext;
}

int Regeneration::untilFull() const {
    return interval_ > 0 ? std::max(bounded(fullAt_ - engine::wallClock().seconds()), 0) : 0;
}

int Regeneration::points() const {
    if (interval_ == 0) return points_;
    const int64_t left = std::max<int64_t>(fullAt_ - engine::wallClock().seconds(), 0);
    // A started interval counts as a missing point, so the division rounds up: 140 seconds left
    // mean 3 missing, so 7; at 120 it is 2, so 8. The result doesn't fall below the starting
    // points, even if the clock is set back.
    return std::max(points_, bounded(limit_ - (left + interval_ - 1) / interval_));
}
