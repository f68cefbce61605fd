#pragma once
#include <cstdint>

namespace engine {

// The one source of chance: same seed, same numbers, on every machine. Seeded from the device at start.
void seedRandom(uint32_t seed);
uint32_t randomNumber();  // 0 to 2^32 - 1, all alike
float randomFraction();   // 0 inclusive to 1 exclusive

}  // namespace engine
