/*
 * Lists what the scene shows, with places in design pixels, for commands that search it and for a
 * dump as text. readStage starts at the scene, and read carries the transform and the clipping
 * window from parent to child. Places pass through toDesign, and toScreen is its inverse for
 * points; both go by the director's sizes and scale at the time of the call.
 */
#include "desktop/Stage.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <sstream>
#include <typeinfo>

#include "engine/app/Director.h"
#include "engine/nodes/ClipNode.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;

namespace {

// Half of what the screen has beyond the game on each axis: a screen of 1280x640 around a game of
// 1136x640 gives (72, 0).
Point gameArea() {
    const Size screen = director().visibleSize(), game = director().getgSceneSize();
    return {(screen.width - game.width) / 2, (screen.height - game.height) / 2};
}

std::string kindOf(const Node& node) {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, nullptr), std::free);
    const std::string full = name ? name.get() : "Node";
    const size_t scope = full.rfind("::");
    return scope == std::string::npos ? full : full.substr(scope + 2);
}

std::string textOf(const Node& node) {
    if (const auto* label = dynamic_cast<const Label*>(&node)) return label->text();
    if (const auto* digits = dynamic_cast<const BitmapLabel*>(&node)) return digits->text();
    return {};
}

std::string pictureOf(const Node& node) {
    const SpriteFrame* frame = nullptr;
    if (const auto* sprite = dynamic_cast<const Sprite*>(&node)) frame = sprite->frame();
    if (const auto* slices = dynamic_cast<const NineSlice*>(&node)) frame = slices->frame();
    return frame ? frame->name() : "";
}

bool isEmpty(const Rect& rect) { return rect.width <= 0 || rect.height <= 0; }

// A window that cuts by a stencil has no size of its own; what it hides counts as seen.
bool isWindow(const Node& node) {
    return dynamic_cast<const ScrollView*>(&node) ||
           (dynamic_cast<const ClipNode*>(&node) && node.contentSize() != Size{});
}

void read(Node& node, const Transform& toParentWorld, const Rect& window, int depth, std::vector<StageItem>& stage) {
    // A node that passes its opacity on hides its children with it. One that does not is still
    // read, but without a text or picture of its own.
    if (!node.isVisible() || (node.passesOpacity() && node.opacity() == 0)) return;
    const Transform toWorld = toParentWorld * node.toParent();
    StageItem item{&node, depth, kindOf(node), {}, {}, toDesign(toWorld.around(node.contentSize())), window, {}};
    const Rect unclipped = common(item.box, window);
    item.onView = common(unclipped, wholeScreen());
    if (node.opacity() > 0) {
        item.text = textOf(node);
        item.picture = pictureOf(node);
    }
    const Rect& inside = isWindow(node) ? unclipped : window;

    const auto& children = node.children();
    // Children below z 0 are drawn before their parent, so they are listed first. The loop stops
    // at the first other one, which needs the children in order of z.
    size_t next = 0;
    for (; next < children.size() && children[next]->z() < 0; ++next)
        read(*children[next], toWorld, inside, depth + 1, stage);
    // A node without a size stays on the list though nothing of it is on view. Others out of view
    // are left out, but their children are still read.
    const bool isGroup = node.contentSize() == Size{};
    if (isGroup || !isEmpty(item.onView)) stage.push_back(item);
    for (; next < children.size(); ++next) read(*children[next], toWorld, inside, depth + 1, stage);
}

std::string quoted(const std::string& text) {
    std::string result = "\"";
    for (const char c : text) {
        // These are the escapes that split undoes, so a dumped text can be put into a script as it
        // stands.
        if (c == '"' || c == '\\') result += '\\';
        if (c == '\n')
            result += "\\n";
        else
            result += c;
    }
    return result + "\"";
}

}  // namespace

std::vector<StageItem> readStage() {
    std::vector<StageItem> stage;
    constexpr Rect kEverywhere{-1e5f, -1e5f, 2e5f, 2e5f};
    if (Node* scene = director().scene()) read(*scene, {}, kEverywhere, 0, stage);
    return stage;
}

std::string describeStage(const std::vector<StageItem>& stage) {
    std::ostringstream lines;
    for (const StageItem& item : stage) {
        lines << item.depth << ' ' << item.kind << ' ' << quoted(item.text.empty() ? item.picture : item.text);
        for (const float number : {item.box.x, item.box.y, item.box.width, item.box.height})
            lines << ' ' << std::lround(number);
        lines << '\n';
    }
    return lines.str();
}

// With a scale of 2 and the game area at x 72, design x 200 lies at 200 / 2 + 72 = 172 on the
// screen; toDesign goes back by (172 - 72) * 2.
Point toScreen(Point design) { return design / director().contentScale() + gameArea(); }

Rect toDesign(const Rect& onScreen) {
    const float scale = director().contentScale();
    const Point corner = (Point{onScreen.x, onScreen.y} - gameArea()) * scale;
    return {corner.x, corner.y, onScreen.width * scale, onScreen.height * scale};
}

Rect wholeScreen() { return toDesign({0, 0, director().visibleSize().width, director().visibleSize().height}); }

Rect common(const Rect& a, const Rect& b) {
    // Spans of 0 to 10 and 20 to 30 give x 20 and width 10 - 20 = -10, which isEmpty counts as
    // nothing, like the 0 of spans that only touch.
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.x + a.width, b.x + b.width) - x, std::min(a.y + a.height, b.y + b.height) - y};
}
