/*
 * Records a frame as steps, most simply runs of quads that share material, layer and area, in one
 * vertex array. The header's `quads` hands out room while the material stays the same and else
 * turns to `open`, which continues the last step or adds one. Clips form a stack, and pushing or
 * popping one closes the current run, so that the next quads are measured against the clip then on
 * top. The list must outlive the canvas, whose destructor stores the number of quads.
 */
#include "engine/draw/Canvas.h"

#include <cmath>

#include "engine/draw/DrawList.h"
#include "engine/draw/Quad.h"

namespace engine {

// The vertex array keeps its room from the frame before. No room is open yet, so the first quads
// go through `open`.
Canvas::Canvas(DrawList& list, int width, int height)
    : list_(list), next_(list.vertices.get()), end_(next_), clips_(list.clips) {
    list.steps.clear();
    clips_.clear();
    clips_.push_back({{0, 0, width, height}});
}

Canvas::~Canvas() { list_.quads = position(); }

size_t Canvas::position() const { return static_cast<size_t>(next_ - list_.vertices.get()) / 4; }

// --- quads ---

DrawStep& Canvas::addStep() {
    close();
    DrawStep step;
    step.layer = clips_.back().layer;
    step.area = clips_.back().area;
    step.first = position();
    list_.steps.push_back(std::move(step));
    // Valid only until the next `addStep`, which may move the steps.
    return list_.steps.back();
}

void Canvas::makeRoom(std::ptrdiff_t size) {
    // Counted as an offset, since the array may move below; pointers that `quads` gave out earlier
    // are then void.
    const size_t used = position() * 4, needed = used + static_cast<size_t>(size);
    if (needed > list_.room) {
        list_.room = std::max({needed, list_.room * 2, size_t{4096}});
        std::unique_ptr<Vertex[]> larger(new Vertex[list_.room]);
        std::copy_n(list_.vertices.get(), used, larger.get());
        list_.vertices = std::move(larger);
    }
    next_ = list_.vertices.get() + used;
    // All the room that is left is opened, so further quads of this material need no call here.
    end_ = list_.vertices.get() + list_.room;
}

void Canvas::open(const Material& material, std::ptrdiff_t size) {
    const Clip& clip = clips_.back();
    const auto fits = [&](const DrawStep& step) {
        // The matrix is compared by its numbers, since the step holds a copy of them and not the
        // pointer.
        return step.kind == DrawStep::Kind::quads && step.layer == clip.layer && step.area == clip.area &&
               step.texture == material.texture && step.blend == material.blend && step.program == material.program &&
               (!material.matrix || std::equal(step.matrix.begin(), step.matrix.end(), material.matrix));
    };
    // The first quads inside a clip open a step even if the last one fits. Joined to that one,
    // they would lie before `firstStep` and escape `cut`.
    if (list_.steps.size() == clip.firstStep || !fits(list_.steps.back())) {
        DrawStep& step = addStep();
        step.texture = material.texture;
        step.blend = material.blend;
        step.program = material.program;
        if (material.matrix) std::copy_n(material.matrix, step.matrix.size(), step.matrix.begin());
    }
    material_ = material;
    makeRoom(size);
}

void Canvas::fill(const Rect& rect, const Transform& toWorld, Color color, float opacity) {
    const Color ink = inkOf(color, opacity);
    if (ink.a == 0) return;
    place({rect.x, rect.y, rect.x + rect.width, rect.y + rect.height, {}, {}}, toWorld, ink, quads({}));
}

// --- clips ---

static int toPixel(float position) { return static_cast<int>(std::lround(std::clamp(position, -32000.0f, 32000.0f))); }

static PixelArea boundsOf(const Vertex* begin, const Vertex* end) {
    // Without vertices there is no corner to read; the empty area then hides all that the mask
    // would show.
    if (begin == end) return {};
    const auto [left, right] =
        std::minmax_element(begin, end, [](const Vertex& a, const Vertex& b) { return a.x < b.x; });
    const auto [bottom, top] =
        std::minmax_element(begin, end, [](const Vertex& a, const Vertex& b) { return a.y < b.y; });
    // Half a pixel turns rounding to the nearest into rounding outwards: a left edge at 10.7
    // becomes 10.2 and then 10, a right edge at 20.3 becomes 20.8 and then 21.
    return {toPixel(left->x - 0.5f), toPixel(bottom->y - 0.5f), toPixel(right->x + 0.5f), toPixel(top->y + 0.5f)};
}

void Canvas::pushClip(const Point (&corners)[4]) {
    close();
    const auto isUpright = [&](size_t side) {
        const Point along = corners[(side + 1) % 4] - corners[side];
        return std::min(std::fabs(along.x), std::fabs(along.y)) < 0.01f;
    };
    Clip clip{clips_.back().area, clips_.back().layer, list_.steps.size()};
    if (isUpright(0) && isUpright(1) && isUpright(2) && isUpright(3)) {
        // When all sides are upright, corners 0 and 2 lie opposite each other, so three corners
        // hold both extremes.
        const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x});
        const auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y});
        clip.area = clip.area & PixelArea{toPixel(left), toPixel(bottom), toPixel(right), toPixel(top)};
    } else {
        // The area stays that of the clip outside; the outline takes effect only in `popClip`,
        // through `cut`.
        clip.outline = std::make_unique<Outline>(corners);
    }
    clips_.push_back(std::move(clip));
}

void Canvas::beginMask(float alphaThreshold) {
    // With no mask open, the mask is drawn on layer 1 and its content on layer 2; a mask inside
    // that one gets 3 and 4.
    const auto open = std::count_if(clips_.begin(), clips_.end(), [](const Clip& clip) { return clip.mask > 0; });
    Clip clip{clips_.back().area, static_cast<int>(open) * 2 + 1, list_.steps.size()};
    clip.mask = clip.layer;
    clip.threshold = alphaThreshold;
    clips_.push_back(std::move(clip));
    // Added after the push, so it clears the mask's own layer and is the clip's `firstStep`, which
    // `beginClipped` reads even if the mask draws nothing.
    addStep().kind = DrawStep::Kind::clear;
}

void Canvas::beginClipped() {
    // Must be the clip from `beginMask`, so clips pushed while drawing the mask have to be popped
    // before.
    Clip& clip = clips_.back();
    clip.area = clip.area & boundsOf(list_.vertices.get() + list_.steps[clip.firstStep].first * 4, next_);
    clip.layer = clip.mask + 1;
    addStep().kind = DrawStep::Kind::clear;
}

void Canvas::popClip() {
    // Taken off first, so that the step below goes to the layer outside the clip.
    const Clip clip = std::move(clips_.back());
    clips_.pop_back();
    if (clip.outline) cut(clip);
    if (clip.mask) {
        DrawStep& step = addStep();
        step.kind = DrawStep::Kind::mask;
        step.mask = clip.mask;
        step.area = clip.area;
        const PixelArea screen = clips_.front().area;
        // Not through `quads`, which would open a step of its own kind. The quad covers the
        // screen, as layers do, while the step's area limits what is drawn; its ink carries the
        // threshold.
        makeRoom(4);
        place({0,
               0,
               static_cast<float>(screen.right),
               static_cast<float>(screen.top),
               {0, 65535, 0, 65535},
               {0, 0, 65535, 65535}},
              {}, inkOf({}, clip.threshold), next_);
        next_ += 4;
    }
    // `makeRoom` has opened room again; without this, quads of an unchanged material would slip
    // into the step just written.
    close();
}

// Upright clips are the graphics library's affair. Turned ones are rare, and cutting their quads here needs no stencil
// buffer, which would slow down everything else where the processor draws.
void Canvas::cut(const Clip& clip) {
    if (clip.firstStep == list_.steps.size()) return;
    const Vertex* const vertices = list_.vertices.get();
    const size_t start = list_.steps[clip.firstStep].first, end = position();
    // One quad may leave several pieces or none, so writing in place could overwrite quads not yet
    // read.
    std::vector<Vertex> rest;
    size_t quad = start;
    for (size_t i = clip.firstStep; i < list_.steps.size(); ++i) {
        // Read before the next round changes that step's `first`. If a step starting at quad 10
        // grows from 3 quads to 5, the next one moves from 13 to 15.
        const size_t stepEnd = i + 1 < list_.steps.size() ? list_.steps[i + 1].first : end;
        list_.steps[i].first = start + rest.size() / 4;
        for (; quad < stepEnd; ++quad) clip.outline->cut(vertices + quad * 4, rest);
    }
    // Wound back, so that `makeRoom` counts from the clip's first quad. It may replace the array,
    // so `vertices` is not to be used after it.
    next_ = list_.vertices.get() + start * 4;
    makeRoom(static_cast<std::ptrdiff_t>(rest.size()));
    next_ = std::copy(rest.begin(), rest.end(), next_);
}

}  // namespace engine
