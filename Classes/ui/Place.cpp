/*
 * Turns design pixels into the engine's points and creates and places the nodes that screens
 * consist of. The create calls pass their result through orEmpty(), so callers get a node even if
 * a picture or font is missing. The place calls then hand it to place(), which sets anchor and
 * position and adds it to the parent.
 */
#include "Classes/ui/Place.h"

#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/app/Director.h"

using namespace engine;

// At a content scale of 2, 100 design pixels are 50 points.
float scaled(float designPixels) { return designPixels / director().contentScale(); }
Size scaled(Size designPixels) { return designPixels / director().contentScale(); }
Point scaled(Point designPixels) { return designPixels / director().contentScale(); }

// The log has its name by now.
template <class T>
static T* orEmpty(T* node) {
    if (node) return node;
    // This reference ends with the function; keepForFrame() is what lets the raw pointer outlive
    // it until a parent takes the node.
    const Ref<T> empty(new T);
    keepForFrame(empty);
    return empty;
}

Size designSize(const Node* node) {
    const Rect box = node->boundingBox();
    // Undoes scaled(): at a content scale of 2, scaled(1) is 0.5, so a box 50 points wide gives
    // 100. The bounding box counts the node's own scale.
    return Size{box.width, box.height} * (1 / scaled(1.f));
}

Spot middle(Point offset, int z) { return {offset, {0.5f, 0.5f}, z, Node::kNoTag, {0.5f, 0.5f}}; }

void place(Node* parent, Node* child, const Spot& spot) {
    // Only the child may be null; the parent is used at once.
    if (!child) return;
    const Size size = parent->contentSize();
    child->setAnchor(spot.anchor);
    // The parent's size is in points already, so only the offset is scaled. At a content scale of
    // 2, a parent 400 points wide with `from.x` 0.5 and `at.x` 30 gives 200 + 15 = 215. A later
    // change of the parent's size doesn't move the child.
    child->setPosition(Point{size.width * spot.from.x, size.height * spot.from.y} + scaled(spot.at));
    parent->addChild(child, spot.z, spot.tag);
}

static bool isFile(const std::string& name) { return name.find('/') != std::string::npos; }

Sprite* createPicture(const std::string& name, bool isGrey) {
    Sprite* picture;
    if (isGrey) {
        picture = isFile(name) ? KovFilterSprite::create(name) : KovFilterSprite::createWithSpriteFrameName(name);
    } else {
        picture = isFile(name) ? Sprite::create(name) : Sprite::createWithFrameName(name);
    }
    return orEmpty(picture);
}

Sprite* placePicture(Node* parent, const std::string& name, const Spot& spot) {
    Sprite* sprite = createPicture(name);
    place(parent, sprite, spot);
    return sprite;
}

NineSlice* placeNineSlice(Node* parent, const std::string& name, Size size, const Spot& spot, Rect capInsets) {
    NineSlice* slices =
        orEmpty(isFile(name) ? NineSlice::create(name, capInsets) : NineSlice::createWithFrameName(name, capInsets));
    slices->setContentSize(scaled(size));
    place(parent, slices, spot);
    return slices;
}

TextStyle textStyle(const Lettering& lettering) {
    TextStyle style;
    style.size = scaled(lettering.size);
    style.color = lettering.color;
    // The cast drops fractions: an outline of 3 at a content scale of 2 is 1.5 and becomes 1.
    style.outline = static_cast<int>(scaled(static_cast<float>(lettering.outline)));
    style.outlineColor = lettering.outlineColor;
    style.kerning = lettering.kerning;
    style.lineHeight = lettering.lineHeight;
    style.box = scaled(lettering.box);
    style.align = lettering.align;
    return style;
}

Label* createLabel(const std::string& words, const Lettering& lettering) {
    return orEmpty(Label::create(words, textStyle(lettering)));
}

Label* placeLabel(Node* parent, const std::string& words, const Lettering& lettering, const Spot& spot) {
    Label* label = createLabel(words, lettering);
    place(parent, label, spot);
    return label;
}

void fitWidth(Node* words, float width) {
    const float own = words->contentSize().width;
    // Replaces whatever scale was set before. 300 points in a room of 200 give 0.67; words of no
    // width take the other branch, so nothing is divided by zero.
    words->setScale(own > scaled(width) ? scaled(width) / own : 1);
}

BitmapLabel* placeDigits(Node* parent, const std::string& font, const std::string& digits, const Spot& spot) {
    BitmapLabel* label = orEmpty(BitmapLabel::create(font, digits));
    place(parent, label, spot);
    return label;
}
