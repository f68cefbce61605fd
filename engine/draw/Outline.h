#pragma once
#include <vector>

#include "engine/draw/Canvas.h"

namespace engine {

// A convex shape of four corners on the screen that cuts quads to what lies inside it.
class Outline {
public:
    Outline() = default;
    explicit Outline(const Point (&corners)[4]);

    void cut(const Vertex* quad, std::vector<Vertex>& quads) const;  // adds the pieces that remain

private:
    float distance(size_t side, const Vertex& vertex) const;  // positive inside

    Point corners_[4];
    bool clockwise_ = false;
};

}  // namespace engine
