#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Object.h"

// Everything that a battle waits for. What is due at the same moment runs in this order, and two of one kind in the
// order in which they were set.
enum class BattleTimer {
    walk,
    layerChange,
    rivalsNotice,
    nextWave,
    energy,
    commander,
    second,
    tick,
    skills,
    result,
    // These run on while the field is held.
    closeUp,
    talk,
    coolDown,
    publicCoolDown,
};

// The battle's own time, in real seconds. It runs what is due in the order of due time, so that the length of frames
// decides nothing. An owner has one timer of each kind, and takes it along when it dies; a call may change any timer.
class BattleClock {
public:
    using Tick = std::function<void(float interval)>;

    // Setting a running one again changes its interval, and keeps the time that it has waited.
    void every(engine::Object* owner, BattleTimer kind, float interval, Tick tick);
    void once(engine::Object* owner, BattleTimer kind, float delay, std::function<void()> call);
    void cancel(const engine::Object* owner, BattleTimer kind);
    void cancelAll(const engine::Object* owner);
    void clear() { timers_.clear(); }

    bool isRunning(const engine::Object* owner, BattleTimer kind) const { return find(owner, kind) != nullptr; }
    float secondsLeft(const engine::Object* owner, BattleTimer kind) const;  // 0 unless it runs

    void holdField(bool isHeld) { isHeld_ = isHeld; }  // at once, also from inside a call
    void advance(float seconds);

private:
    using Micros = int64_t;
    struct Timer {
        engine::Weak<engine::Object> owner;
        BattleTimer kind;
        Micros due, interval;  // an interval of 0 calls once
        float seconds;
        Tick tick;
    };

    std::shared_ptr<Timer> find(const engine::Object* owner, BattleTimer kind) const;
    std::shared_ptr<Timer> nextUntil(Micros end) const;
    void moveTo(Micros time);

    std::vector<std::shared_ptr<Timer>> timers_;
    double framesSum_ = 0;
    Micros now_ = 0;
    bool isHeld_ = false;
};
