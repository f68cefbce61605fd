#pragma once
#include <string>

#include "engine/base/Geometry.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"

// The calls that screens build themselves with. Lengths are design pixels of the 1136x640 game area. What is missing
// becomes an empty node, so that no screen has to test.

float scaled(float designPixels);  // in points
engine::Size scaled(engine::Size designPixels);
engine::Point scaled(engine::Point designPixels);
engine::Size designSize(const engine::Node* node);  // as large as it is shown on its parent

struct Spot {
    engine::Point at;  // on the parent, design pixels
    engine::Point anchor{0.5f, 0.5f};
    int z = 0;
    int tag = engine::Node::kNoTag;
    engine::Point from{0, 0};  // where on the parent `at` counts from, as parts of its size
};
Spot middle(engine::Point offset = {}, int z = 0);  // of the parent

void place(engine::Node* parent, engine::Node* child, const Spot& spot);

// `name` is a frame of a loaded sheet, or a file when it holds a "/".
engine::Sprite* createPicture(const std::string& name, bool isGrey = false);
engine::Sprite* placePicture(engine::Node* parent, const std::string& name, const Spot& spot);
engine::NineSlice* placeNineSlice(engine::Node* parent, const std::string& name, engine::Size size, const Spot& spot,
                                  engine::Rect capInsets = {});

// The game's lettering: design pixels, as colours and outlines of the screens are given.
struct Lettering {
    float size = 24;
    engine::Color color{169, 223, 234};
    int outline = 0;
    engine::Color outlineColor{15, 24, 55};
    float kerning = 0;
    engine::Size box{};
    engine::HAlign align = engine::HAlign::left;
    float lineHeight = 0;
};
engine::TextStyle textStyle(const Lettering& lettering);
engine::Label* createLabel(const std::string& words, const Lettering& lettering);
engine::Label* placeLabel(engine::Node* parent, const std::string& words, const Lettering& lettering, const Spot& spot);
// Makes words that come from outside smaller where they would be wider than their place.
void fitWidth(engine::Node* words, float width);
engine::BitmapLabel* placeDigits(engine::Node* parent, const std::string& font, const std::string& digits,
                                 const Spot& spot);
