/*
 * Draws part of a sprite's picture by cutting its quad with convex outlines, one for a bar and one
 * for each started quarter of a sweep. The sprite serves only as a source of quad, colour and
 * material; the place, size and opacity are this node's own.
 */
#include "engine/nodes/ProgressNode.h"

#include <algorithm>

#include "engine/draw/Outline.h"

namespace engine {

constexpr float kFullTurn = 6.28318531f;

ProgressNode* ProgressNode::create(Sprite* picture, Kind kind) {
    return picture ? make<ProgressNode>(picture, kind) : nullptr;
}

bool ProgressNode::init(Sprite* picture, Kind kind) {
    picture_ = picture;
    kind_ = kind;
    setContentSize(picture->contentSize());
    setAnchor(0.5f, 0.5f);
    return true;
}

void ProgressNode::setPercentage(float percentage) {
    percentage_ = std::clamp(percentage, 0.0f, 100.0f);
    changed();
}

void ProgressNode::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    const Color ink = inkOf(picture_->color(), opacity * static_cast<float>(color().a) / 255);
    const float part = percentage_ / 100;
    if (!picture_->frame() || ink.a == 0 || part <= 0) return;

    Vertex whole[4];
    // Quad and outlines are both brought into world space, where they are cut.
    place(picture_->quad_, toWorld, ink, whole);
    std::vector<Vertex> shown;
    const auto show = [&](Point a, Point b, Point c, Point d) {
        Outline({toWorld * a, toWorld * b, toWorld * c, toWorld * d}).cut(whole, shown);
    };

    const auto [width, height] = contentSize();
    if (kind_ == Kind::fromLeft) {
        show({0, 0}, {width * part, 0}, {width * part, height}, {0, height});
    } else {
        const Point middle{width / 2, height / 2};
        // Zero points up and a positive turn runs clockwise. The reach goes well past the corners,
        // so the straight edges between hands never cut into the picture: at 100 by 50 it is 150,
        // with corners 56 from the middle.
        const float turn = kind_ == Kind::radial ? kFullTurn : -kFullTurn, reach = width + height;
        const auto hand = [&](float at) { return middle + Point{std::sin(turn * at), std::cos(turn * at)} * reach; };
        // At 60 percent the pieces end at 0.25, 0.5 and 0.6.
        for (float begin = 0; begin < part; begin += 0.25f) {  // a quarter at most, since the outline is a convex one
            const float end = std::min(begin + 0.25f, part);
            show(middle, hand(begin), hand((begin + end) / 2), hand(end));
        }
    }
    std::copy(shown.begin(), shown.end(), canvas.quads(picture_->material(), static_cast<int>(shown.size() / 4)));
}

}  // namespace engine
