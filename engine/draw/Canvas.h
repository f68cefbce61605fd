#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

struct DrawClip;
struct DrawList;
struct DrawStep;
class Texture;

enum class Blend { normal, additive };

// A shader program by name, made once; see Canvas::program.
class Program;

// What a run of quads is drawn with. Neighbours with equal materials share one call.
struct Material {
    Texture* texture = nullptr;  // null: plain colour
    Blend blend = Blend::normal;
    const Program* program = nullptr;  // null: texture times colour
    const float* matrix = nullptr;     // 16 numbers for the program's matrix; to stay valid until the frame is drawn

    bool operator==(const Material& o) const {
        return texture == o.texture && blend == o.blend && program == o.program && matrix == o.matrix;
    }
};

struct Vertex {
    float x, y;          // on the screen
    uint16_t u, v;       // 65535 is the texture's far edge
    uint8_t r, g, b, a;  // multiplied by alpha
};

// Collects what the nodes draw, in their order.
class Canvas {
public:
    Canvas(DrawList& list, int width, int height);  // starts the list anew
    ~Canvas();

    // Room for `count` quads, to be filled before the next call: four vertices each, in the order lower left, lower
    // right, upper left, upper right.
    Vertex* quads(const Material& material, int count = 1) {
        const std::ptrdiff_t size = std::ptrdiff_t{4} * count;
        if (end_ - next_ < size || !(material == material_)) open(material, size);
        Vertex* const first = next_;
        next_ += size;
        return first;
    }

    // One colour over a rectangle of the space that `toWorld` maps; nothing at all when it is fully transparent.
    void fill(const Rect& rect, const Transform& toWorld, Color color, float opacity);

    // Only what lies inside the outline (a convex one, four corners in a circle, on the screen) is drawn until
    // `popClip`.
    void pushClip(const Point (&corners)[4]);
    // Only where the quads drawn until `beginClipped` have more than this alpha.
    void beginMask(float alphaThreshold);
    void beginClipped();
    void popClip();

    // The fragment shader gets `texel` and `tint` (both multiplied by alpha) and the matrix, and assigns
    // `gl_FragColor`.
    static const Program* program(const std::string& name, const std::string& matrixName,
                                  const std::string& fragmentBody);

private:
    using Clip = DrawClip;

    void open(const Material& material, std::ptrdiff_t size);  // a new step of the list, or the last one if it fits
    void close() { end_ = next_; }
    DrawStep& addStep();
    void makeRoom(std::ptrdiff_t size);
    void cut(const Clip& clip);
    size_t position() const;  // in quads

    DrawList& list_;
    Vertex *next_, *end_;  // no room between them: the next quads open a step
    Material material_;
    std::vector<Clip>& clips_;  // the first is the screen
};

}  // namespace engine
