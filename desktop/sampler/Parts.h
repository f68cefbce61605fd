#pragma once
#include <functional>
#include <string>

#include "Classes/ui/Place.h"
#include "engine/widgets/Menu.h"

// What the pages have in common. Lengths are design pixels.
namespace sampler {

constexpr engine::Color kGold{255, 234, 172}, kPale{169, 223, 234}, kInk{15, 24, 55};

// A titled frame; what stands on it counts from its lower left corner.
engine::Node* panel(engine::Node* page, engine::Rect area, const std::string& title);

engine::Label* caption(engine::Node* parent, const std::string& words, engine::Point at, float size = 20,
                       engine::Color color = kPale);

// `colour` is a word of the button pictures' names: Huang, Lan, Hong, Lv, Cheng.
engine::MenuItem* button(engine::Node* parent, const std::string& colour, const std::string& words, engine::Point at,
                         std::function<void()> pressed);

}  // namespace sampler
