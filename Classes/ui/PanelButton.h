#pragma once
#include <string>

#include "Classes/framework/Text.h"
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

// A button for a `Menu` in markup; its words go down with it when it is pressed. The tutorial can point at it.
Markup panelButton(const std::string& id, engine::Point at, const ButtonLook& look, const std::string& words);
