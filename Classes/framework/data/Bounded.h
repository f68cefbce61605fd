#pragma once
#include <algorithm>
#include <climits>

// A number from outside may lie at the very end of its range. Reckon wide with it, as in `bounded(count + 1LL)`: what
// no int can hold becomes the nearest one that can.
constexpr int bounded(long long number) { return static_cast<int>(std::clamp<long long>(number, INT_MIN, INT_MAX)); }
