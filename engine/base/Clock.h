#pragma once
#include <cstdint>
#include <ctime>

namespace engine {

// The one source of wall time. It follows the device's clock until it is set; from then on only `advance` moves
// it, which the director does with each step, so that a minute of play passes as fast as the machine allows.
class Clock {
public:
    double now() const;  // seconds since 1970
    int64_t seconds() const { return static_cast<int64_t>(now()); }
    std::tm local() const { return local(seconds()); }
    std::tm local(int64_t seconds) const;

    void set(double seconds);
    void follow() { driven_ = false; }  // the device's clock again
    bool isDriven() const { return driven_; }
    void advance(double seconds);  // no effect unless set

private:
    bool driven_ = false;
    double start_ = 0, elapsed_ = 0;  // apart, or frames would be rounded to the precision of dates
};

Clock& wallClock();

}  // namespace engine
