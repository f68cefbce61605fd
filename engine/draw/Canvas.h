#pragma once
#include <cstdint>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Texture;

enum class Blend { normal, additive };

// A shader program by name, made once; see Canvas::program.
class Program;

// What a run of quads is drawn with. Neighbours with equal materials share one call.
struct Material {
    Texture* texture = nullptr;         // null: plain colour
    Blend blend = Blend::normal;
    const Program* program = nullptr;   // null: texture times colour
    const float* matrix = nullptr;      // 16 numbers for the program's matrix; to stay valid until the frame is drawn
};

struct Vertex {
    float x, y;      // on the screen
    uint16_t u, v;   // 65535 is the texture's far edge
    uint8_t r, g, b, a;  // multiplied by alpha
};

// Collects what the nodes draw, in their order.
class Canvas {
public:
    // Room for `count` quads, to be filled before the next call: four vertices each, in the order lower left, lower
    // right, upper left, upper right.
    Vertex* quads(const Material& material, int count = 1);

    // One colour over a rectangle of the space that `toWorld` maps; nothing at all when it is fully transparent.
    void fill(const Rect& rect, const Transform& toWorld, Color color, float opacity);

    // Only what lies inside the outline (a convex one, four corners in a circle, on the screen) is drawn until `popClip`.
    void pushClip(const Point (&corners)[4]);
    // Only where the quads drawn until `beginClipped` have at least this alpha.
    void beginMask(float alphaThreshold);
    void beginClipped();
    void popClip();

    // The fragment shader gets `texel` and `tint` (both multiplied by alpha) and the matrix, and assigns `gl_FragColor`.
    static const Program* program(const std::string& name, const std::string& matrixName, const std::string& fragmentBody);
};

}  // namespace engine
