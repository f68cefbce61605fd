#pragma once
#include <cstddef>

namespace engine {

// Keeps a mix under full scale. While the sum is too loud it turns all of it down, at once, and then slowly up again;
// a quieter mix passes untouched.
class Limiter {
public:
    void apply(float* samples, size_t count, int samplesPerSecond);  // of all channels together

private:
    float gain_ = 1;
};

}  // namespace engine
