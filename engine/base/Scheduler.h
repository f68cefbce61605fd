#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

// Calls owners back as game time passes. A timer has a name within its owner: scheduling that name again
// replaces it. Timers of an owner that is not ticking (a node off the stage, a frozen one) stand still and make up
// for nothing; those of a dead owner are gone. A callback may cancel, replace or destroy anything.
class Scheduler {
public:
    using Tick = std::function<void(float seconds)>;

    enum class Phase { beforeActions, afterActions };

    // Each frame, with the frame's length.
    void everyFrame(Object* owner, const std::string& name, Tick tick, Phase phase = Phase::afterActions);

    // First after one full interval (or `delay`), then each interval, carrying the remainder: a long frame may call
    // it several times, each call with one interval. Scheduling a known name changes its interval.
    void every(Object* owner, const std::string& name, float interval, Tick tick);
    void every(Object* owner, const std::string& name, float interval, float delay, Tick tick);

    void once(Object* owner, const std::string& name, float delay, std::function<void()> call);

    size_t count() const { return timers_.size(); }
    bool isScheduled(Object* owner, const std::string& name) const;
    void cancel(Object* owner, const std::string& name);
    void cancelAll(Object* owner);

    // While paused nothing is called, from inside a callback on.
    void setPaused(bool paused) { paused_ = paused; }
    bool isPaused() const { return paused_; }

    // The director's part of the frame, in this order. What is scheduled during a frame starts with the next.
    void beginFrame() { ++frame_; }
    void runFrameCallbacks(Phase phase, float seconds);
    void runIntervals(float seconds);

    void clear() { std::exchange(timers_, {}); }

private:
    struct Timer {
        Weak<Object> owner;
        std::string name;
        Tick tick;
        float interval = 0;  // 0: each frame
        float waited = 0;
        Phase phase = Phase::afterActions;
        bool once = false, ended = false;
        uint64_t born = 0;  // the frame in which it does not run yet
    };
    using TimerRef = std::shared_ptr<Timer>;

    void add(Object* owner, const std::string& name, Timer timer);
    TimerRef find(const Object* owner, const std::string& name) const;
    bool mayRun(const Timer& timer) const;
    void fire(const TimerRef& timer, float seconds);

    std::vector<TimerRef> timers_;
    uint64_t frame_ = 0;
    bool paused_ = false;
};

Scheduler& scheduler();

}  // namespace engine
