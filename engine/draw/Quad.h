#pragma once
#include "engine/draw/Canvas.h"
#include "engine/draw/SpriteFrame.h"

namespace engine {

// An upright piece of a picture: its place in its node's space, and its corners on the texture, in the canvas's order.
struct Quad {
    float left, bottom, right, top;
    uint16_t u[4], v[4];
};

// The piece of a frame that lies within `part`, in pixels from the upper left corner of its stored picture.
Quad quadOf(const SpriteFrame& frame, const Rect& part);

// What a node's colour makes of white: multiplied by alpha.
inline Color inkOf(Color color, float opacity) {
    const float alpha = opacity * static_cast<float>(color.a);
    if (alpha == 255 && color == Color{}) return color;
    const auto part = [alpha](uint8_t value) {
        return static_cast<uint8_t>(static_cast<float>(value) * alpha / 255 + 0.5f);
    };
    return {part(color.r), part(color.g), part(color.b), part(255)};
}

inline void place(const Quad& quad, const Transform& toWorld, Color ink, Vertex* corners) {
    const float left = toWorld.a * quad.left + toWorld.tx, right = toWorld.a * quad.right + toWorld.tx;
    const float leftRise = toWorld.b * quad.left + toWorld.ty, rightRise = toWorld.b * quad.right + toWorld.ty;
    const float bottom = toWorld.d * quad.bottom, top = toWorld.d * quad.top;
    const float bottomLean = toWorld.c * quad.bottom, topLean = toWorld.c * quad.top;
    corners[0] = {left + bottomLean, leftRise + bottom, quad.u[0], quad.v[0], ink.r, ink.g, ink.b, ink.a};
    corners[1] = {right + bottomLean, rightRise + bottom, quad.u[1], quad.v[1], ink.r, ink.g, ink.b, ink.a};
    corners[2] = {left + topLean, leftRise + top, quad.u[2], quad.v[2], ink.r, ink.g, ink.b, ink.a};
    corners[3] = {right + topLean, rightRise + top, quad.u[3], quad.v[3], ink.r, ink.g, ink.b, ink.a};
}

}  // namespace engine
