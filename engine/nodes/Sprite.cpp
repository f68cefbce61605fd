/*
 * Shows a frame, or a rectangle of it, as a single quad. Changes of frame, part or flip go through
 * measure, which works the quad out in the node's space; draw only tints it and places it in the
 * world. Sizes here are in points and a frame's are in pixels, so the content scale stands between
 * them.
 */
#include "engine/nodes/Sprite.h"

#include <algorithm>

#include "engine/app/Director.h"
#include "engine/draw/FrameCache.h"

namespace engine {

Sprite* Sprite::create() { return make<Sprite>(); }
Sprite* Sprite::create(const std::string& file) { return createWithFrame(SpriteFrame::createFromFile(file)); }
// A null frame gives a null sprite, so the functions around this one can pass on a lookup's result
// unchecked.
Sprite* Sprite::createWithFrame(SpriteFrame* frame) { return frame ? make<Sprite>(frame) : nullptr; }
Sprite* Sprite::createWithFrameName(const std::string& name) { return createWithFrame(frames().get(name)); }
Sprite* Sprite::createWithTexture(Texture* texture) { return createWithFrame(SpriteFrame::create(texture)); }

Sprite* Sprite::create(const std::string& file, Rect part) {
    Texture* const texture = textures().get(file);
    return texture ? createWithFrame(SpriteFrame::create(texture, part)) : nullptr;
}

bool Sprite::init() {
    setAnchor(0.5f, 0.5f);
    return true;
}

bool Sprite::init(SpriteFrame* frame) {
    setFrame(frame);
    return init();
}

void Sprite::setFrame(SpriteFrame* frame) {
    if (!frame) return;
    frame_ = frame;
    const Size size = frame->sourceSize() / director().contentScale();
    // A new frame is shown whole, whatever part was chosen before; a null one leaves both picture
    // and part as they were.
    setTextureRect({0, 0, size.width, size.height});
}

void Sprite::setFrameName(const std::string& name) { setFrame(frames().get(name)); }
void Sprite::setTexture(const std::string& file) { setFrame(SpriteFrame::createFromFile(file)); }

void Sprite::setTextureRect(Rect part) {
    shown_ = part;
    setContentSize({part.width, part.height});
    measure();
}

void Sprite::setFlippedX(bool flipped) {
    flippedX_ = flipped;
    measure();
}

void Sprite::setFlippedY(bool flipped) {
    flippedY_ = flipped;
    measure();
}

void Sprite::setBlend(Blend blend) {
    blend_ = blend;
    changed();
}

void Sprite::setProgram(const Program* program, const float* matrix) {
    // The matrix is compared by address, so new numbers written into the same array do not count
    // as a change here.
    if (program == program_ && matrix == matrix_) return;
    program_ = program;
    matrix_ = matrix;
    changed();
}

void Sprite::measure() {
    changed();
    if (!frame_) return;
    // What is stored of the picture, in points of the untrimmed one, and what of that is to be seen.
    const float scale = director().contentScale();
    const Size source = frame_->sourceSize() / scale,
               stored = Size{frame_->rect().width, frame_->rect().height} / scale;
    // The lower left corner of the stored part within the untrimmed picture: 60 by 40 stored out
    // of 100 by 100, without an offset, begins at 20, 30.
    const Point corner =
        Point{source.width - stored.width, source.height - stored.height} / 2 + frame_->offset() / scale;
    const float left = std::max(corner.x, shown_.x), right = std::min(corner.x + stored.width, shown_.x + shown_.width);
    const float bottom = std::max(corner.y, shown_.y),
                top = std::min(corner.y + stored.height, shown_.y + shown_.height);
    // Only trimmed-away border is asked for. The empty quad has equal sides, by which draw knows
    // to skip it.
    if (left >= right || bottom >= top) {
        quad_ = {};
        return;
    }
    // The frame's pixels count from the top, so the row is the distance from the stored part's
    // upper edge down to the visible one.
    quad_ = quadOf(*frame_, {(left - corner.x) * scale, (corner.y + stored.height - top) * scale,
                             (right - left) * scale, (top - bottom) * scale});
    // The shown part's corner is the node's origin. If only the left 50 of that 100 wide picture
    // are shown, the quad runs from 20 to 50.
    quad_.left = left - shown_.x;
    quad_.right = right - shown_.x;
    quad_.bottom = bottom - shown_.y;
    quad_.top = top - shown_.y;
    if (flippedX_) {
        // Mirrors within the shown width, so an uneven border changes sides as well: 20 to 50 of
        // 50 becomes 30 to 0. Left may then exceed right, which is why draw tests for equality and
        // not for order.
        quad_.left = shown_.width - quad_.left;
        quad_.right = shown_.width - quad_.right;
    }
    if (flippedY_) {
        quad_.bottom = shown_.height - quad_.bottom;
        quad_.top = shown_.height - quad_.top;
    }
}

void Sprite::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    const Color ink = inkOf(color(), opacity);
    if (ink.a == 0 || quad_.left == quad_.right) return;
    place(quad_, toWorld, ink, canvas.quads(material()));
}

}  // namespace engine
