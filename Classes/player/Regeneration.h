#pragma once
#include <cstdint>

// Points that come back by themselves, one each interval up to a limit, from where the server last saw them: stamina,
// skill points, rations. Nothing ticks here: whoever asks gets what the wall clock says.
class Regeneration {
public:
    // Seconds. None come back when the interval is 0.
    void start(int points, int limit, int interval, int untilNext);

    int points() const;  // what lay above the limit stays there
    int limit() const { return limit_; }
    int untilFull() const;

private:
    int points_ = 0, limit_ = 0, interval_ = 0;
    int64_t fullAt_ = 0;
};
