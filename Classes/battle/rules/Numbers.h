#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>

// All chance of a fight comes from one of these, so that the same numbers give the same fight.
using BattleRandom = std::function<uint32_t()>;

inline int randomBelow(const BattleRandom& random, size_t limit) { return static_cast<int>(random() % limit); }

// Cuts off the fraction. Figures come from the server, so the result is kept where two of them can still be added.
inline int whole(double number) {
    constexpr double kLargest = 1e9;
    return number > -kLargest ? static_cast<int>(std::min(number, kLargest)) : static_cast<int>(-kLargest);
}

// Seconds that are summed in steps fall a little short of what they should be; that must not cost another step.
constexpr float kInstant = 0.001f;
inline bool hasPassed(float seconds, float limit) { return seconds >= limit - kInstant; }

// Between 0 and 1, also for a whole of nothing.
inline float shareOf(float part, float all) { return all > 0 ? std::clamp(part / all, 0.0f, 1.0f) : 0; }
inline float shareOf(int part, int all) { return shareOf(static_cast<float>(part), static_cast<float>(all)); }
