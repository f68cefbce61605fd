#pragma once
#include <string>

#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/FramedPopup.h"

class KovSNTextFieldTTFLayer;

// What the guild's screens are put together from. Lengths are design pixels.

// The framed ground of the guild's views: a narrow side for what can be done, and a wide one for what there is.
engine::Node* placeGuildBoard(engine::Node* layer);
inline constexpr Spot kGuildContent{{214, 0}, {0, 0}};  // the wide side

// A popup with a close button and, unless it is empty, a title. It is there and gone at once.
class GuildPopup : public FramedPopup {
public:
    void shouldClose() override;

protected:
    void initPopup(KovLayerIndex index, engine::Size size, engine::Point at, const std::string& title);
};

inline constexpr Lettering kOnGuildGoldButton{30, {73, 24, 14}}, kOnGuildBlueButton{30, {16, 24, 56}};

// The place to type one line in, as wide as the frame's picture times `stretch`.
KovSNTextFieldTTFLayer* placeInput(engine::Node* parent, const Spot& spot, float stretch, const char* limitSetting,
                                   const std::string& text = {}, engine::HAlign align = engine::HAlign::left);
// What something costs, in gold; by the name of its setting.
void placeGoldPrice(engine::Node* parent, const Spot& spot, const char* setting);
engine::Node* createMemberCount();  // "Members: 12/30"

void onQuitGuildBtnClick();  // asks before the player leaves his guild
