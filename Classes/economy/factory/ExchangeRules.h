#pragma once
#include <cstdint>

#include "Classes/framework/data/Bounded.h"

// What game and server must reckon alike: an answer names only the multipliers, not the dollars.

enum class DollarFactoryType { once = 1, ten };  // RuvEntity::FetchCoinType

constexpr int exchangesOf(DollarFactoryType type) { return type == DollarFactoryType::ten ? 10 : 1; }

inline int dollarsOfExchange(int base, int multiplier, float rate) {
    return bounded(static_cast<int64_t>(static_cast<float>(int64_t{base} * multiplier) * rate));
}
