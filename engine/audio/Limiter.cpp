#include "engine/audio/Limiter.h"

#include <algorithm>
#include <cmath>

namespace engine {

constexpr float kCeiling = 0.95f;  // leaves room for the device's own conversion
constexpr float kFallSeconds = 0.001f, kRiseSeconds = 0.15f;

void Limiter::apply(float* samples, size_t count, int samplesPerSecond) {
    // Aiming at the whole buffer's peak has the gain down before the peak comes, so that waves keep their shape.
    float peak = kCeiling;
    for (size_t i = 0; i < count; ++i) peak = std::max(peak, std::abs(samples[i]));
    const float goal = kCeiling / peak;
    const float pace = 1 / ((goal < gain_ ? kFallSeconds : kRiseSeconds) * static_cast<float>(samplesPerSecond));
    for (size_t i = 0; i < count; ++i) {
        gain_ += (goal - gain_) * pace;
        if (std::abs(samples[i]) * gain_ > kCeiling) gain_ = kCeiling / std::abs(samples[i]);
        samples[i] *= gain_;
    }
}

}  // namespace engine
