#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

// Lengths are points, and a point is a pixel of the screen; y grows upwards from the lower left corner.
struct Point {
    float x = 0, y = 0;

    Point operator+(Point o) const { return {x + o.x, y + o.y}; }
    Point operator-(Point o) const { return {x - o.x, y - o.y}; }
    Point operator*(float f) const { return {x * f, y * f}; }
    Point operator/(float f) const { return {x / f, y / f}; }
    bool operator==(Point o) const { return x == o.x && y == o.y; }
    bool operator!=(Point o) const { return !(*this == o); }
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float width = 0, height = 0;

    Size operator*(float f) const { return {width * f, height * f}; }
    Size operator/(float f) const { return {width / f, height / f}; }
    bool operator==(Size o) const { return width == o.width && height == o.height; }
    bool operator!=(Size o) const { return !(*this == o); }
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    bool contains(Point p) const { return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height; }
    bool operator==(const Rect& o) const { return x == o.x && y == o.y && width == o.width && height == o.height; }
    bool operator!=(const Rect& o) const { return !(*this == o); }
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    bool operator==(Color o) const { return r == o.r && g == o.g && b == o.b && a == o.a; }
    bool operator!=(Color o) const { return !(*this == o); }
};

// An affine map: (x, y) becomes (a x + c y + tx, b x + d y + ty).
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point operator*(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }

    // First `inner`, then this.
    Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }

    // The upright rectangle around what becomes of one of this size at the origin.
    Rect around(Size size) const {
        const Point across{a * size.width, b * size.width}, up{c * size.height, d * size.height};
        return {tx + std::min(across.x, 0.0f) + std::min(up.x, 0.0f),
                ty + std::min(across.y, 0.0f) + std::min(up.y, 0.0f), std::abs(across.x) + std::abs(up.x),
                std::abs(across.y) + std::abs(up.y)};
    }

    // All zero for a map that flattens the plane, so that nothing inside it can be hit.
    Transform inverse() const {
        const float det = a * d - b * c;
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
    }
};

}  // namespace engine
