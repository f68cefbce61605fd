/*
 * Keeps one list of timers and a time in whole microseconds. `advance` moves that time from one
 * due timer to the next and runs each, so one long frame calls the same timers in the same order
 * as several short ones. While the field is held, its timers are passed over and pushed along with
 * the clock.
 */
#include "Classes/battle/rules/BattleClock.h"

#include <algorithm>
#include <cmath>

using namespace engine;

static int64_t micros(float seconds) {
    constexpr float kDay = 86400;  // lengths come from tables
    return seconds > 0 ? std::llround(std::min(seconds, kDay) * 1e6) : 0;
}

// Rests on the order of the enum: whatever stands before `closeUp` stops with the field.
static bool belongsToField(BattleTimer kind) { return kind < BattleTimer::closeUp; }

void BattleClock::every(Object* owner, BattleTimer kind, float interval, Tick tick) {
    constexpr Micros kShortest = 1000;
    const Micros length = std::max(micros(interval), kShortest);
    const std::shared_ptr<Timer> old = find(owner, kind);
    // Counts from the start of the running interval. Started at 6 s and changed at 7 s to a length
    // of 2 s, it is due at 8 s; changed at 9 s, it is due at once.
    const Micros due = old ? std::max(now_, old->due - old->interval + length) : now_ + length;
    const auto timer = std::make_shared<Timer>(Timer{owner, kind, due, length, interval, std::move(tick)});
    if (old)
        *std::find(timers_.begin(), timers_.end(), old) = timer;
    else
        timers_.push_back(timer);
}

void BattleClock::once(Object* owner, BattleTimer kind, float delay, std::function<void()> call) {
    cancel(owner, kind);
    const Tick tick = [call = std::move(call)](float) { call(); };
    timers_.push_back(std::make_shared<Timer>(Timer{owner, kind, now_ + micros(delay), 0, delay, tick}));
}

void BattleClock::cancel(const Object* owner, BattleTimer kind) {
    const auto isOver = [&](const auto& timer) {
        return !timer->owner || (timer->owner.get() == owner && timer->kind == kind);
    };
    timers_.erase(std::remove_if(timers_.begin(), timers_.end(), isOver), timers_.end());
}

void BattleClock::cancelAll(const Object* owner) {
    const auto isOver = [&](const auto& timer) { return timer->owner.get() == owner; };
    timers_.erase(std::remove_if(timers_.begin(), timers_.end(), isOver), timers_.end());
}

std::shared_ptr<BattleClock::Timer> BattleClock::find(const Object* owner, BattleTimer kind) const {
    for (const auto& timer : timers_) {
        if (timer->owner.get() == owner && timer->kind == kind) return timer;
    }
    return nullptr;
}

float BattleClock::secondsLeft(const Object* owner, BattleTimer kind) const {
    const std::shared_ptr<Timer> timer = find(owner, kind);
    return timer ? static_cast<float>(timer->due - now_) / 1e6f : 0;
}

void BattleClock::advance(float seconds) {
    // Frames end on whole milliseconds, so that a tap meets the same time however its frames were rounded. The step
    // from one to the next lies where no common frame rate ends a frame.
    constexpr double kStep = 0.29;
    framesSum_ += seconds;
    // The sum itself is never rounded, so errors don't add up: at 60 frames a second the first
    // ends at 16 ms, the second at 33, the third at 50.
    const Micros end = static_cast<Micros>(framesSum_ * 1000 + kStep) * 1000;

    // Searches anew after each call, as a call may set or cancel timers.
    while (const std::shared_ptr<Timer> timer = nextUntil(end)) {
        moveTo(timer->due);
        // Keeps the owner alive until its call returns.
        const Ref<Object> owner(timer->owner.get());
        if (timer->interval > 0)
            timer->due += timer->interval;
        else
            cancel(owner, timer->kind);
        timer->tick(timer->seconds);
    }
    moveTo(end);
}

std::shared_ptr<BattleClock::Timer> BattleClock::nextUntil(Micros end) const {
    const std::shared_ptr<Timer>* next = nullptr;
    for (const auto& timer : timers_) {
        if (timer->due > end || !timer->owner || (isHeld_ && belongsToField(timer->kind))) continue;
        if (!next || std::pair(timer->due, timer->kind) < std::pair((*next)->due, (*next)->kind)) next = &timer;
    }
    return next ? *next : nullptr;
}

void BattleClock::moveTo(Micros time) {
    if (isHeld_) {
        for (const auto& timer : timers_) {
            // Due at 5 s with the clock at 3, it becomes due at 6 when the clock reaches 4: still
            // 2 s left.
            if (belongsToField(timer->kind)) timer->due += time - now_;
        }
    }
    now_ = time;
}
