/*
 * Sets nodes side by side by the width they are shown at, and sizes the row so that it can be
 * placed like a single node.
 */
#include "Classes/ui/Line.h"

#include <algorithm>

using namespace engine;

constexpr float kHeight = 30;

Node* createLine(const Pieces& pieces, float gap) {
    Node* const line = Node::create();
    float x = 0;
    for (Node* piece : pieces) {
        if (!piece) continue;
        place(line, piece, {{x, kHeight / 2}, {0, 0.5f}});
        x += designSize(piece).width + gap;
    }
    // Takes off the gap behind the last piece: widths of 20 and 30 leave x at 64, so the line is
    // 57 wide. Without pieces, -7 becomes 0.
    line->setContentSize(scaled(Size{std::max(x - gap, 0.f), kHeight}));
    return line;
}

Node* placeLine(Node* parent, const Pieces& pieces, const Spot& spot, float gap) {
    Node* const line = createLine(pieces, gap);
    place(parent, line, spot);
    return line;
}

Node* createSign(const std::string& picture, float scale) {
    if (picture.empty()) return nullptr;
    Sprite* const sign = createPicture(picture);
    sign->setScale(scale);
    return sign;
}
