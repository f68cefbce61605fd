/*
 * Tells wall time from the system clock or, once set, from a start plus the steps added since.
 */
#include "engine/base/Clock.h"

#include <chrono>

namespace engine {

double Clock::now() const {
    if (driven_) return start_ + elapsed_;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::tm Clock::local(int64_t seconds) const {
    const std::time_t time = static_cast<std::time_t>(seconds);
    std::tm parts{};
    // Converts to the device's time zone, also while the clock is driven.
    localtime_r(&time, &parts);
    return parts;
}

void Clock::set(double seconds) {
    driven_ = true;
    start_ = seconds;
    elapsed_ = 0;
}

// While the device's clock is followed, now ignores this sum, and set begins it at 0 again.
void Clock::advance(double seconds) { elapsed_ += seconds; }

Clock& wallClock() {
    static Clock clock;
    return clock;
}

}  // namespace engine
