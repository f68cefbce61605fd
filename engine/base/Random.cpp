/*
 * Draws whole numbers and fractions from one shared generator, so a draw of either moves the same
 * sequence on.
 */
#include "engine/base/Random.h"

#include <random>

namespace engine {

static std::mt19937& source() {
    static std::mt19937 source(std::random_device{}());
    return source;
}

void seedRandom(uint32_t seed) { source().seed(seed); }

uint32_t randomNumber() { return static_cast<uint32_t>(source()()); }

// 24 bits fit a float exactly, so the result can't round up to 1.
float randomFraction() { return static_cast<float>(randomNumber() >> 8) / 16777216.0f; }

}  // namespace engine
