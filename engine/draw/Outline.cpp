/*
 * Clips textured quads against a four-cornered convex shape. cut() takes a quad through the four
 * sides in turn, each pass keeping what distance() finds inside and adding new corners where an
 * edge crosses, then splits the remaining polygon into quads again.
 */
#include "engine/draw/Outline.h"

#include <algorithm>

namespace engine {

static float cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }

Outline::Outline(const Point (&corners)[4]) {
    std::copy(std::begin(corners), std::end(corners), corners_);
    // The cross product of the diagonals gives the winding: corners (0,0), (1,0), (1,1), (0,1)
    // yield 2, so not clockwise with y up.
    clockwise_ = cross(corners[2] - corners[0], corners[3] - corners[1]) < 0;
}

float Outline::distance(size_t side, const Vertex& vertex) const {
    const Point from = corners_[side], to = corners_[(side + 1) % 4];
    const float left = cross(to - from, Point{vertex.x, vertex.y} - from);
    return clockwise_ ? -left : left;
}

static Vertex between(const Vertex& from, const Vertex& to, float part) {
    const auto mix = [part](auto a, auto b) {
        const auto start = static_cast<float>(a);
        return static_cast<decltype(a)>(start + (static_cast<float>(b) - start) * part + 0.5f);
    };
    return {from.x + (to.x - from.x) * part,
            from.y + (to.y - from.y) * part,
            mix(from.u, to.u),
            mix(from.v, to.v),
            mix(from.r, to.r),
            mix(from.g, to.g),
            mix(from.b, to.b),
            mix(from.a, to.a)};
}

void Outline::cut(const Vertex* quad, std::vector<Vertex>& quads) const {
    // Quads store their corners in zigzag order; swapping the last two makes a walk round the
    // edge.
    std::vector<Vertex> shape{quad[0], quad[1], quad[3], quad[2]}, rest;
    for (size_t side = 0; side < 4; ++side) {
        rest.clear();
        for (size_t i = 0; i < shape.size(); ++i) {
            const Vertex &from = shape[i], &to = shape[(i + 1) % shape.size()];
            const float a = distance(side, from), b = distance(side, to);
            if (a >= 0) rest.push_back(from);
            // Distances 3 and -1 cross at 3 / 4 of the way. The signs differ, so the divisor
            // cannot be zero.
            if ((a < 0) != (b < 0)) rest.push_back(between(from, to, a / (a - b)));
        }
        shape.swap(rest);
    }
    for (size_t i = 1; i + 1 < shape.size(); i += 2) {
        // Five corners give 0, 1, 3, 2 and then 0, 3, 4, 4, whose second triangle has no area.
        // Fewer than three corners add nothing.
        quads.insert(quads.end(), {shape[0], shape[i], shape[std::min(i + 2, shape.size() - 1)], shape[i + 1]});
    }
}

}  // namespace engine
