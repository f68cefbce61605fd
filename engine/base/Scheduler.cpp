/*
 * Keeps named timers in one list and calls them as frames pass. Scheduling builds a timer and
 * hands it to `add`, which puts it in the place of the one with the same owner and name, or at the
 * end. The run methods walk the list by index, since a callback may append to it, and ask `mayRun`
 * before each call. Cancelling only marks a timer; `runIntervals` sweeps the marked ones out once
 * its loop is done.
 */
#include "engine/base/Scheduler.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Sweep.h"

namespace engine {

// Frames of 1/60 s add up to a tenth of a second only nearly; without this the call would slip to the next frame.
constexpr float kTolerance = 1e-4f;

void Scheduler::everyFrame(Object* owner, const std::string& name, Tick tick, Phase phase) {
    Timer timer;
    timer.tick = std::move(tick);
    timer.phase = phase;
    // The old birth frame carries over, so that a callback scheduled anew in each frame still
    // runs; with a fresh one `mayRun` would refuse it every time.
    const TimerRef old = find(owner, name);
    timer.born = old ? old->born : frame_;
    add(owner, name, std::move(timer));
}

void Scheduler::every(Object* owner, const std::string& name, float interval, Tick tick) {
    Timer timer;
    timer.tick = std::move(tick);
    timer.interval = interval;
    timer.born = frame_;
    // A clock that changes its speed keeps the part of the beat that has passed, and misses no frame.
    if (const TimerRef old = find(owner, name); old && !old->once && old->interval > 0) {
        // Capped at one interval: 0.9 s waited would otherwise make nine calls at once when the
        // interval drops to 0.1.
        timer.waited = std::min(old->waited, interval);
        timer.born = old->born;
    }
    add(owner, name, std::move(timer));
}

void Scheduler::every(Object* owner, const std::string& name, float interval, float delay, Tick tick) {
    Timer timer;
    timer.tick = std::move(tick);
    timer.interval = interval;
    // With interval 2 and delay 0.5 it starts at 1.5, half a second short of its first call. A
    // delay longer than the interval starts below 0 and simply waits longer.
    timer.waited = interval - delay;
    timer.born = frame_;
    add(owner, name, std::move(timer));
}

void Scheduler::once(Object* owner, const std::string& name, float delay, std::function<void()> call) {
    Timer timer;
    timer.tick = [call = std::move(call)](float) { call(); };
    timer.interval = delay;
    // Also sends a delay of 0 through `runIntervals`, where ending at the first call stops a loop
    // that a zero interval would keep going.
    timer.once = true;
    timer.born = frame_;
    add(owner, name, std::move(timer));
}

void Scheduler::add(Object* owner, const std::string& name, Timer timer) {
    timer.owner = owner;
    timer.name = name;
    auto added = std::make_shared<Timer>(std::move(timer));
    for (TimerRef& known : timers_) {
        if (known->ended || known->owner.get() != owner || known->name != name) continue;
        known->ended = true;  // for the loop that may be calling it
        // Taking over the slot keeps the order of calls. The run methods hold a reference of their
        // own to the old timer, so it outlives its call.
        known = std::move(added);
        return;
    }
    timers_.push_back(std::move(added));
}

Scheduler::TimerRef Scheduler::find(const Object* owner, const std::string& name) const {
    for (const TimerRef& timer : timers_) {
        if (!timer->ended && timer->owner.get() == owner && timer->name == name) return timer;
    }
    return nullptr;
}

bool Scheduler::isScheduled(Object* owner, const std::string& name) const { return find(owner, name) != nullptr; }

void Scheduler::cancel(Object* owner, const std::string& name) {
    // Erasing here would shift the list under a loop that is calling back.
    if (const TimerRef timer = find(owner, name)) timer->ended = true;
}

void Scheduler::cancelAll(Object* owner) {
    for (const TimerRef& timer : timers_) {
        if (timer->owner.get() == owner) timer->ended = true;
    }
}

bool Scheduler::mayRun(const Timer& timer) const {
    if (timer.ended || paused_ || timer.born == frame_) return false;
    const Object* owner = timer.owner.get();
    return owner && owner->isTicking();
}

void Scheduler::fire(const TimerRef& timer, float seconds) {
    const Ref<Object> owner(timer->owner.get());
    // Marked before the call, so that the callback can schedule the same name again as a new
    // timer.
    if (timer->once) timer->ended = true;
    timer->tick(seconds);
}

void Scheduler::runFrameCallbacks(Phase phase, float seconds) {
    for (size_t i = 0; i < timers_.size(); ++i) {
        const Timer& timer = *timers_[i];
        if (timer.interval <= 0 && !timer.once && timer.phase == phase && mayRun(timer))
            fire(TimerRef(timers_[i]), seconds);  // held, since it may replace itself
    }
}

void Scheduler::runIntervals(float seconds) {
    for (size_t i = 0; i < timers_.size(); ++i) {
        // A timer skipped here gains no waiting time, so there is nothing to catch up on later.
        if ((timers_[i]->interval <= 0 && !timers_[i]->once) || !mayRun(*timers_[i])) continue;
        const TimerRef timer = timers_[i];
        timer->waited += seconds;
        // A frame of 0.25 s at interval 0.1 makes two calls and leaves 0.05. `mayRun` is asked
        // again each time, since a call may cancel the timer or pause everything. The tolerance
        // can leave `waited` just below 0, so an early call doesn't shift the beat.
        while (timer->waited + kTolerance >= timer->interval && mayRun(*timer)) {
            timer->waited -= timer->interval;
            fire(timer, timer->interval);
        }
        // A burst that a pause has cut short is not made up for.
        if (!timer->ended && timer->waited >= timer->interval)
            timer->waited = std::fmod(timer->waited, timer->interval);
    }
    sweep(timers_, [](const TimerRef& timer) { return timer->ended || !timer->owner; });
}

Scheduler& scheduler() {
    static Scheduler scheduler;
    return scheduler;
}

}  // namespace engine
