#pragma once
#include <string>

namespace engine {

// A shader program, built when it is first used.
class Program {
public:
    Program(std::string matrixName, std::string fragmentBody)
        : matrixName_(std::move(matrixName)), fragmentBody_(std::move(fragmentBody)) {}

    // Makes it the current one, for positions on a screen of this size in pixels.
    void use(int width, int height, const float* matrix) const;

    // Where the vertex shader takes what a Vertex holds.
    enum Attribute : unsigned { kPosition, kPlace, kTint };

private:
    void build() const;

    std::string matrixName_, fragmentBody_;
    mutable unsigned id_ = 0;
    mutable int perPixel_ = -1, matrix_ = -1;
};

}  // namespace engine
