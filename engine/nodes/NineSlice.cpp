/*
 * Draws a picture as a grid of up to nine quads, so that its corners keep their proportions while
 * the middle stretches. For each draw, cutsOf works out the edges of one direction at a time, and
 * draw pairs the three columns with the three rows. The picture is measured in pixels from its
 * top, the node in points from its bottom, so the rows are turned over on the way.
 */
#include "engine/nodes/NineSlice.h"

#include <algorithm>

#include "engine/app/Director.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Quad.h"

namespace engine {

NineSlice* NineSlice::create() { return make<NineSlice>(); }

NineSlice* NineSlice::create(const std::string& file, Rect capInsets) {
    SpriteFrame* const frame = SpriteFrame::createFromFile(file);
    return frame ? make<NineSlice>(frame, capInsets) : nullptr;
}

NineSlice* NineSlice::createWithFrameName(const std::string& name, Rect capInsets) {
    SpriteFrame* const frame = frames().get(name);
    return frame ? make<NineSlice>(frame, capInsets) : nullptr;
}

bool NineSlice::init() {
    setAnchor(0.5f, 0.5f);
    return true;
}

// The frame must not be null, since its size is read here; the create functions check that
// beforehand.
bool NineSlice::init(SpriteFrame* frame, Rect capInsets) {
    capInsets_ = capInsets;
    setFrame(frame);
    setContentSize(frame->sourceSize() / director().contentScale());
    return init();
}

void NineSlice::setFrame(SpriteFrame* frame) {
    if (!frame) return;
    frame_ = frame;
    changed();
}

namespace {

// How one direction is cut: where the edges lie on the stored picture, in pixels, and on the node, in points. A
// stretched middle is taken from the centres of its outer pixels, or its neighbours would blur into it.
struct Cuts {
    float picture[4], node[4], blur;

    float begin(int part) const { return picture[part] + (part == 1 ? blur : 0); }
    float length(int part) const { return picture[part + 1] - picture[part] - (part == 1 ? 2 * blur : 0); }
};

// Takes the untrimmed length, what was trimmed before the stored part, and the stored length, all
// in pixels. A picture of 30 without insets on a node 100 long, at a content scale of 1, gives
// picture edges 0, 10, 20, 30 and node edges 0, 10, 90, 100.
Cuts cutsOf(float source, float trimmed, float stored, float insetStart, float inset, float length,
            float contentScale) {
    if (inset <= 0) insetStart = inset = source / 3;
    const float start = std::clamp(insetStart, 0.0f, source), end = std::clamp(insetStart + inset, start, source);
    const float corners = (source - (end - start)) / contentScale;
    // On a node shorter than its corners these shrink to fit and the middle gets nothing: corners
    // of 20 on a length of 10 are drawn at half size.
    const float perPixel =
        std::min(1.0f, corners > 0 ? length / corners : 1) / contentScale;  // a node may be smaller than they
    const float middle = end > start ? (length - (source - (end - start)) * perPixel) / (end - start) : 0;

    Cuts cuts{};
    const float edges[] = {0, start, end, source};
    for (int i = 0; i < 4; ++i) {
        // Edges in the trimmed border move to the nearest stored pixel, and their place on the
        // node follows, so the border stays empty instead of being filled by stretching.
        const float at = std::clamp(edges[i], trimmed, trimmed + stored);
        cuts.picture[i] = at - trimmed;
        cuts.node[i] = std::min(at, start) * perPixel + std::clamp(at - start, 0.0f, end - start) * middle +
                       std::max(0.0f, at - end) * perPixel;
    }
    // Only an enlarged middle is narrowed, and by no more than half its width at each end, so its
    // length cannot become negative.
    cuts.blur = middle * contentScale > 1 ? std::min(0.5f, (cuts.picture[2] - cuts.picture[1]) / 2) : 0;
    return cuts;
}

}  // namespace

void NineSlice::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    const Color ink = inkOf(color(), opacity);
    if (!frame_ || ink.a == 0) return;
    const float scale = director().contentScale();
    const Rect& stored = frame_->rect();
    const Size source = frame_->sourceSize(), size = contentSize();
    const Point offset = frame_->offset();
    const Cuts across = cutsOf(source.width, (source.width - stored.width) / 2 + offset.x, stored.width, capInsets_.x,
                               capInsets_.width, size.width, scale);
    // The offset counts upwards but the cuts run downwards, hence the minus.
    const Cuts down = cutsOf(source.height, (source.height - stored.height) / 2 - offset.y, stored.height, capInsets_.y,
                             capInsets_.height, size.height, scale);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            Quad quad =
                quadOf(*frame_, {across.begin(column), down.begin(row), across.length(column), down.length(row)});
            quad.left = across.node[column];
            quad.right = across.node[column + 1];
            quad.top = size.height - down.node[row];
            quad.bottom = size.height - down.node[row + 1];
            // Skips parts without area, such as a squeezed-out middle or a corner that was trimmed
            // away.
            if (quad.left < quad.right && quad.bottom < quad.top)
                place(quad, toWorld, ink, canvas.quads({frame_->texture()}));
        }
    }
}

}  // namespace engine
