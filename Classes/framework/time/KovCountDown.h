#pragma once
#include <cstdint>
#include <functional>

#include "engine/base/Object.h"

// Counts down to a moment of wall time in steps of some seconds; the device layer ticks it once a second. What passed
// while the game was away is reported with the first tick after it.
class KovCountDown : public engine::Object {
public:
    using Callback = std::function<void(int steps)>;

    static KovCountDown* create();

    // Reports the steps that have passed since the last report, for as long as `target` lives.
    void start(int total, int step, engine::Object* target, Callback callback);
    void stop();
    void destroy();  // stops for good; also safe within its own callback
    void ticktock();

    int getRestTime() const { return rest; }  // seconds
    bool isAbandoned() const { return callback && !target; }

private:
    int total = 0, step = 0, rest = 0;
    int64_t endTime = 0;
    int lent = 0;   // seconds by which late ticks have put that off
    int steps = 0;  // still to report
    engine::Weak<engine::Object> target;
    Callback callback;
};
