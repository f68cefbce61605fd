/*
 * Computes where the corners of a piece of a sprite frame lie on its texture, as 16-bit fractions
 * in which 65535 is the full width or height.
 */
#include "engine/draw/Quad.h"

namespace engine {

Quad quadOf(const SpriteFrame& frame, const Rect& part) {
    const Rect& rect = frame.rect();
    const float perX = 65535 / static_cast<float>(frame.texture()->pixelWidth());
    const float perY = 65535 / static_cast<float>(frame.texture()->pixelHeight());
    Quad quad{};
    for (const int corner : {0, 1, 2, 3}) {
        const float x = part.x + (corner & 1 ? part.width : 0), y = part.y + (corner & 2 ? 0 : part.height);
        // In a rotated frame the upright picture's upper left corner, (0, 0), lies at the stored
        // area's upper right, (rect.x + rect.height, rect.y).
        const Point stored =
            frame.isRotated() ? Point{rect.x + rect.height - y, rect.y + x} : Point{rect.x + x, rect.y + y};
        quad.u[corner] = static_cast<uint16_t>(stored.x * perX + 0.5f);
        quad.v[corner] = static_cast<uint16_t>(stored.y * perY + 0.5f);
    }
    return quad;
}

}  // namespace engine
