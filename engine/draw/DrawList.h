#pragma once
#include <algorithm>
#include <array>
#include <memory>
#include <vector>

#include "engine/draw/Canvas.h"
#include "engine/draw/Outline.h"
#include "engine/draw/Texture.h"

namespace engine {

// Whole pixels of the screen, from its lower left corner.
struct PixelArea {
    int left = 0, bottom = 0, right = 0, top = 0;

    bool isEmpty() const { return left >= right || bottom >= top; }
    bool operator==(const PixelArea& o) const {
        return left == o.left && bottom == o.bottom && right == o.right && top == o.top;
    }
    PixelArea operator&(const PixelArea& o) const {
        return {std::max(left, o.left), std::max(bottom, o.bottom), std::min(right, o.right), std::min(top, o.top)};
    }
};

// One step of a frame. Layers are pictures as large as the screen, which is layer 0; masks need two each.
struct DrawStep {
    enum class Kind {
        quads,
        clear,  // the layer becomes transparent
        mask,   // quads that show layer `mask + 1` where layer `mask` is more opaque than they are
    };

    Kind kind = Kind::quads;
    int layer = 0;
    PixelArea area;
    int mask = 0;
    size_t first = 0;  // of its quads, which end where the next step's begin

    Ref<Texture> texture;
    Blend blend = Blend::normal;
    const Program* program = nullptr;
    std::array<float, 16> matrix{};
    bool isOpaque = false;  // needs no blending
};

// What holds for everything that is drawn until it is popped.
struct DrawClip {
    PixelArea area;
    int layer = 0;
    size_t firstStep = 0;
    std::unique_ptr<Outline> outline{};  // where the area alone doesn't say it
    int mask = 0;                        // its layer
    float threshold = 0;
};

// All that a frame draws, kept so that a frame in which nothing changed can repeat it.
struct DrawList {
    std::unique_ptr<Vertex[]> vertices;
    size_t room = 0, quads = 0;  // vertices that fit in, quads that are in
    std::vector<DrawStep> steps;
    std::vector<DrawClip> clips;  // that are open while it is written; here, so that no frame allocates them
};

}  // namespace engine
