/*
 * Turns a tree of elements into a tree of nodes by recursion. The constructor collects the styles;
 * build() then picks a function by the element's name, which usually ends in parseNode(): place,
 * measure, then parseContainer(), which calls build() for the children and moves each to its turn
 * in the line. Children are placed by the size of their parent, so a parent has to be measured
 * before they are built. Ids from every depth go into the caller's one map.
 */
#include "Classes/ui/markup/MarkupBuilder.h"

#include <tinyxml2.h>

#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/ui/Place.h"
#include "engine/base/Log.h"
#include "engine/widgets/Menu.h"

using namespace engine;

Size MarkupBuilder::Parent::inner() const {
    const Size size = node ? node->contentSize() : Size{};
    const Point padding = attributes ? attributes->padding() : Point{};
    return {size.width - 2 * padding.x, size.height - 2 * padding.y};
}

MarkupBuilder::MarkupBuilder(const tinyxml2::XMLElement* styles, Ids& ids) : ids_(ids) {
    if (styles) parseStyle(*styles);
}

void MarkupBuilder::parseStyle(const tinyxml2::XMLElement& root) {
    for (const auto* style = root.FirstChildElement("Style"); style; style = style->NextSiblingElement("Style")) {
        styles_.emplace_back(*style);
    }
}

// The pointer leads into styles_, which therefore must not grow after the constructor.
const KovRichStyle* MarkupBuilder::getStyle(const tinyxml2::XMLElement& element) const {
    const char* const name = element.Attribute("style");
    if (!name || !*name) return nullptr;
    const auto found =
        std::find_if(styles_.begin(), styles_.end(), [name](const auto& style) { return style.name() == name; });
    return found == styles_.end() ? nullptr : &*found;
}

Node* MarkupBuilder::build(const KovRichAttr& own, const Parent& parent) {
    const char* const name = own.element().Name();
    // Built-in names come first, so a feature can't replace them.
    if (const Element parse = findMarkupElement(name)) return parse(*this, own, parent);
    const auto* create = lookUp(features().markupElements, name);
    Node* const node = create ? (*create)() : nullptr;
    return node ? parseNode(node, own, parent) : nullptr;
}

Node* MarkupBuilder::parseNode(Node* node, const KovRichAttr& own, const Parent& parent) {
    // parseLeaf() may have to make the node, so only its result can be filled.
    node = parseLeaf(node, own, parent);
    parseContainer(node, own);
    return node;
}

Node* MarkupBuilder::parseLeaf(Node* node, const KovRichAttr& own, const Parent& parent) {
    if (!node) node = Node::create();
    place(node, own, parent);
    measure(node, own, parent);
    return node;
}

void MarkupBuilder::place(Node* node, const KovRichAttr& own, const Parent& parent) {
    // An id that occurs twice stays with the element placed first.
    if (own.containsAttr("id")) ids_.try_emplace(own.s("id"), node);
    const Point scale = own.scale();
    node->setScale(scale.x, scale.y);
    node->setAnchor(own.pair("anchor"));
    node->setTag(own.i("tag"));
    node->setVisible(!own.b("isHidden"));
    const Size inner = parent.inner();
    // With 180 free inside the parent, x = 10 and adjustX = 0.5 give 10 + 90 = 100. The parent's
    // padding is added later, by parseContainer().
    node->setPosition(own.length("x") + own.length("marginLeft") + inner.width * own.f("adjustX"),
                      own.length("y") + own.length("marginBottom") + inner.height * own.f("adjustY"));
}

void MarkupBuilder::measure(Node* node, const KovRichAttr& own, const Parent& parent) {
    const Size size = node->contentSize();
    if (size.width > 0 && size.height > 0) return;
    if (size.width > 0) return logInfo("不应该存在 width=%f", static_cast<double>(size.width));
    if (size.height > 0) return logInfo("不应该存在 height=%f", static_cast<double>(size.height));

    const Size outer = parent.node ? parent.node->contentSize() : Size{}, inner = parent.inner();
    Size wanted{own.length("width"), own.length("height")};
    if (wanted.width <= 0 && wanted.height <= 0) {
        // The side left at 0 is the one that parseContainer() lets grow: a parent 200 wide with a
        // padding of 10 gives 180 by 0.
        wanted = outer.width > 0 ? Size{inner.width, 0} : outer.height > 0 ? Size{0, inner.height} : Size{};
        if (wanted == Size{}) logInfo("不应该存在");
    }
    node->Node::setContentSize(wanted);  // an empty label, too, keeps its place until it has a text
}

// The cursor runs along y in a node with a width, else along x. In a column without height, a
// padding of 10 and two children anchored at 0, the lower 40 high and the upper 30 with a
// marginBottom of 5, go to 10 and 55; the cursor ends at 85 and the column is 95 high.
void MarkupBuilder::parseContainer(Node* node, const KovRichAttr& own) {
    const Size size = node->contentSize();
    const bool isColumn = size.width > 0, hasHeight = size.height > 0;
    const auto along = isColumn ? &Point::y : &Point::x;
    const char* const offset = isColumn ? "y" : "x";
    const char* const adjust = isColumn ? "adjustY" : "adjustX";
    const Point padding = own.padding();
    Point grown{size.width, size.height};
    float cursor = padding.*along;

    // What grows upwards begins with its last child, so that the first ends on top.
    const auto& element = own.element();
    // A node with a height takes its children as written, so in a column of fixed height the first
    // is the lowest.
    for (const auto* child = hasHeight ? element.FirstChildElement() : element.LastChildElement(); child;
         child = hasHeight ? child->NextSiblingElement() : child->PreviousSiblingElement()) {
        const KovRichAttr attributes = attributesOf(*child);
        Node* const built = build(attributes, {node, &own});
        if (!built) continue;
        node->addChild(built);
        if (dynamic_cast<Menu*>(built)) continue;  // its items stand where they want

        // A child with a place of its own along the line counts from the edge again, and those
        // after it go on from there.
        if (attributes.containsAttr(offset) || attributes.containsAttr(adjust)) cursor = padding.*along;
        cursor += built->position().*along;
        Point at = padding + built->position();
        at.*along = cursor;
        built->setPosition(at);

        // Only what lies beyond the anchor moves the cursor: 40 high with an anchor of 0.5 adds
        // 20.
        const Point extent{built->contentSize().width * built->scaleX() * (1 - built->anchor().x),
                           built->contentSize().height * built->scaleY() * (1 - built->anchor().y)};
        cursor += extent.*along;
        grown.*along = std::max(grown.*along, cursor + padding.*along);
    }
    if (!isColumn || !hasHeight) node->setContentSize({grown.x, grown.y});
}
