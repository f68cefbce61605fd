#pragma once
#include <string>

#include "Classes/framework/text/Text.h"
#include "engine/base/Geometry.h"

// How a button with words on it looks. Lengths are design pixels.
struct ButtonLook {
    const char* picture;  // its frames without "_N.png" and "_S.png"
    engine::Color color;  // of the words
    float size = 30;
    float x = 0;  // of the words, from the middle
};
inline constexpr ButtonLook kGoldButton{"Public_Btn_Huang", {38, 3, 3}}, kBlueButton{"Public_Btn_Lan", {3, 7, 38}},
    kRechargeButton{"Public_V2_Btn_ChongZhi", {38, 3, 3}, 26, -15},
    kVipButton{"Public_V2_Btn_ChaKan", {38, 3, 3}, 26, -15};

// Buttons for markup. Their words go down with them when they are pressed, and the tutorial can point at them.

// A KovGuideMenuItem, for a `Menu`: several stand side by side, each at its lower left corner.
Markup panelButton(const std::string& id, engine::Point at, const ButtonLook& look, const std::string& words);
// A KovMovableSprite, in the middle of its line of a panel.
Markup centredButton(const std::string& id, const ButtonLook& look, const std::string& words);
