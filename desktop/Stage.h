#pragma once
#include <string>
#include <vector>

#include "engine/nodes/Node.h"

// A node that can be seen, as scripts name it. Positions are design pixels: the game area measures 1136x640 of them,
// wherever it lies on the screen.
struct StageItem {
    engine::Ref<engine::Node> node;
    int depth = 0;
    std::string kind;           // its class
    std::string text, picture;  // what a player reads and sees; empty when fully transparent
    engine::Rect box;           // all of it
    engine::Rect window;        // what the lists around it let through, also beyond the screen
    engine::Rect onView;        // what screen and lists leave of the box
};

constexpr engine::Rect kGameArea{0, 0, 1136, 640};
engine::Rect wholeScreen();

// Its width or height is not above 0 where they have nothing in common.
engine::Rect common(const engine::Rect& a, const engine::Rect& b);

// All that the scene shows, in drawing order.
std::vector<StageItem> readStage();

// One line an item: depth, kind, text or picture name, x y width height.
std::string describeStage(const std::vector<StageItem>& stage);

// Between design pixels and points of the screen.
engine::Point toScreen(engine::Point design);
engine::Rect toDesign(const engine::Rect& onScreen);
