/*
 * Reads the stage once, from bottom to top, and collects what is wrong with its texts. Each text
 * is drawn again into a list of its own, which gives a rectangle for every letter that its clip
 * window lets through. Wording is judged at once, place only for texts at rest; a layer that dims
 * the whole screen drops those met before it, and what remains is compared pair by pair. The kept
 * entries point into the stage's vector and rely on its order, so it must not change meanwhile.
 */
#include "tests/support/TextCheck.h"

#include <regex.h>

#include <algorithm>
#include <optional>

#include "Classes/framework/screens/KovDeviceLayer.h"
#include "Classes/framework/text/Text.h"
#include "desktop/Stage.h"
#include "engine/app/Director.h"
#include "engine/draw/DrawList.h"
#include "engine/text/Label.h"

using namespace engine;

namespace {

// Slack both ways: letters must overlap by more than this in width and height to count, and a
// rectangle that sticks out by less is still held.
constexpr float kHair = 1.5f;  // design pixels; a letter's picture ends in a pale rim

// --- the words ---

constexpr const char* kJoinedId = "(^|[^A-Za-z0-9_])[A-Z][A-Za-z0-9]*_[A-Za-z0-9]";  // "PDL_Text4", also among words
constexpr const char* kHumpedId = "^[A-Z][a-z]+[A-Z][A-Za-z]+$";                     // "ConnectError"
// Capitals alone prove nothing, so isBareId asks the text table too: "VIP" comes back unchanged
// and passes, "CONFIRM" doesn't.
constexpr const char* kCapitals = "^[A-Z]+$";
// A percent sign before a space or at the end matches nothing, so "10% faster" and "100%" pass.
constexpr const char* kPlaceholder = "%%|%[-+]?[0-9]*(\\.[0-9]+)?[hlz]*[diusfg]";

bool matches(const std::string& words, const char* pattern) {
    regex_t compiled;
    regcomp(&compiled, pattern, REG_EXTENDED | REG_NOSUB);
    const bool found = regexec(&compiled, words.c_str(), 0, nullptr, 0) == 0;
    regfree(&compiled);
    return found;
}

bool isBareId(const std::string& words) {
    return matches(words, kJoinedId) || matches(words, kHumpedId) ||
           (matches(words, kCapitals) && text(words) != words);
}

// --- the ink ---

struct Painter : Node {
    // Outsiders can't name `draw`. Taken through a derived struct, it is a pointer to Node's
    // member, which fits any node and still reaches the override of its real class.
    static void paint(Node& node, DrawList& list) {
        const Size screen = director().frameSize();
        Canvas canvas(list, static_cast<int>(screen.width), static_cast<int>(screen.height));
        (node.*&Painter::draw)(canvas, node.toWorld(), 1);
    }
};

// A rectangle for each letter, as far as lists let it through. Outlines may touch what they like.
std::vector<Rect> inkOf(const StageItem& item) {
    DrawList list;
    Painter::paint(*item.node, list);
    const auto* label = dynamic_cast<const Label*>(item.node.get());
    std::vector<Rect> ink;
    // The first half of an outlined label's quads is the outline: of 8 quads, 4 to 7 are the
    // letters.
    for (size_t quad = label && label->style().outline > 0 ? list.quads / 2 : 0; quad < list.quads; ++quad) {
        const Vertex* const at = &list.vertices[quad * 4];
        const auto [left, right] = std::minmax({at[0].x, at[1].x, at[2].x, at[3].x});
        const auto [bottom, top] = std::minmax({at[0].y, at[1].y, at[2].y, at[3].y});
        const Rect letter = common(toDesign({left, bottom, right - left, top - bottom}), item.window);
        if (letter.width > 0 && letter.height > 0) ink.push_back(letter);
    }
    return ink;
}

// An inner rectangle 20 wide may lose 1 (19 > 18.5) but not 2.
bool holds(const Rect& outer, const Rect& inner) {
    const Rect both = common(outer, inner);
    return both.width > inner.width - kHair && both.height > inner.height - kHair;
}

// --- who counts ---

// A whole screen runs actions just to keep time; it is under way only while it is out of its place.
bool isAtHome(const Node& node) {
    // A node much smaller than the game area is not at home wherever it stands, so an action on a
    // label itself counts as movement.
    const Rect box = toDesign(node.toWorld().around(node.contentSize()));
    return holds(box, kGameArea) && (!node.passesOpacity() || node.opacity() == 255);
}

bool isUnderWay(const Node* node) {
    for (; node && node != director().scene(); node = node->parent()) {
        if (node->isRunningActions() && !isAtHome(*node)) return true;
    }
    return false;
}

bool isColour(const StageItem& item) {
    return dynamic_cast<const ColorLayer*>(item.node.get()) && item.node->opacity() > 0;
}

bool dimsAll(const StageItem& item) { return isColour(item) && holds(item.onView, wholeScreen()); }

// Whether `upper` was put over `lower` on purpose, as tips are: in a layer of its own, or with a higher z. Neighbours
// in a row or a list weren't.
bool isRaised(const Node* upper, const Node* lower) {
    // Climbs from both until two ancestors share a parent; there the higher z decides, or that
    // parent being a KovDeviceLayer. If one holds the other, nothing was raised, so a panel
    // doesn't hide its own texts.
    for (; upper->parent(); upper = upper->parent()) {
        for (const Node* other = lower; other; other = other->parent()) {
            if (other == upper) return false;
            if (other->parent() == upper->parent())
                return upper->z() > other->z() || dynamic_cast<const KovDeviceLayer*>(upper->parent());
        }
    }
    return false;
}

struct Words {
    const StageItem* item;
    std::vector<Rect> ink;
};

// Both pointers must lie in the same vector, `lower` first; among what was drawn between them, one
// thing has to cover the whole spot.
bool isHidden(const Rect& spot, const StageItem* lower, const StageItem* upper) {
    return std::any_of(lower + 1, upper, [&](const StageItem& ground) {
        return (!ground.picture.empty() || isColour(ground)) && holds(ground.onView, spot) &&
               isRaised(ground.node, lower->node);
    });
}

std::optional<Rect> overlapOf(const Words& lower, const Words& upper) {
    for (const Rect& one : lower.ink) {
        for (const Rect& other : upper.ink) {
            const Rect spot = common(one, other);
            if (spot.width > kHair && spot.height > kHair && !isHidden(spot, lower.item, upper.item)) return spot;
        }
    }
    return std::nullopt;
}

std::string quoted(const std::string& words) { return '"' + words + '"'; }
std::string at(const Rect& spot) { return formatText(" at %.0f %.0f", {double{spot.x}, double{spot.y}}); }

}  // namespace

std::vector<TextFault> findTextFaults() {
    const std::vector<StageItem> stage = readStage();
    std::vector<TextFault> faults;
    std::vector<Words> topmost;
    for (const StageItem& item : stage) {
        // Texts below a dimming layer drop out of the comparison, but what was already said of
        // them stays.
        if (dimsAll(item)) topmost.clear();
        const Words words{&item, item.text.empty() ? std::vector<Rect>() : inkOf(item)};
        if (words.ink.empty()) continue;
        const auto blame = [&](const std::string& why) { faults.push_back({item.text, {}, quoted(item.text) + why}); };
        if (isBareId(item.text)) blame(" is a bare text id");
        if (matches(item.text, kPlaceholder)) blame(" holds an unfilled placeholder");
        // Comes after the checks of wording: an id is wrong even in flight, while a moving text's
        // place says nothing.
        if (isUnderWay(item.node)) continue;

        const auto isOff = [](const Rect& letter) { return !holds(wholeScreen(), letter); };
        if (const auto off = std::find_if(words.ink.begin(), words.ink.end(), isOff); off != words.ink.end())
            blame(" is cut by the screen's edge" + at(*off));
        topmost.push_back(words);
    }
    for (auto upper = topmost.begin(); upper != topmost.end(); ++upper) {
        for (auto lower = topmost.begin(); lower != upper; ++lower) {
            const std::string &one = upper->item->text, &other = lower->item->text;
            if (const auto spot = overlapOf(*lower, *upper))
                faults.push_back({one, other, quoted(one) + " overlaps " + quoted(other) + at(*spot)});
        }
    }
    return faults;
}
