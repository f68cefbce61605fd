/*
 * Writes the markup of buttons with words on them. Both kinds share looksOf, which fills one
 * template twice, for the normal and the pressed frame; only the element around them differs.
 */
#include "Classes/ui/boxes/PanelButton.h"

// The element's name is filled in twice, to open and to close it. For kGoldButton the normal
// picture becomes "Public_Btn_Huang_N.png".
constexpr const char* kLook = R"(
    <%s tpsrc="%s_%s.png">
        <Label size="%g" color="%d,%d,%d" x="%g" y="%g" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>
    </%s>)";
// Pressing thus moves the words down by 4 design pixels.
constexpr float kRaised = 2, kPressed = -2;  // of the middle

static Markup looksOf(const ButtonLook& look, const std::string& words) {
    const auto one = [&](const char* element, const char* ending, float y) {
        return markup(kLook, element, look.picture, ending, look.size, look.color.r, look.color.g, look.color.b, look.x,
                      y, words, element);
    };
    return one("NormalSprite", "N", kRaised) + one("SelectSprite", "S", kPressed);
}

Markup panelButton(const std::string& id, engine::Point at, const ButtonLook& look, const std::string& words) {
    return markup(R"(<GuildButton id="%s" x="%g" y="%g">%s</GuildButton>)", id, at.x, at.y, looksOf(look, words));
}

Markup centredButton(const std::string& id, const ButtonLook& look, const std::string& words) {
    return markup(R"(<KovMovableSprite id="%s" adjustX="0.5" anchor="0.5,0">%s</KovMovableSprite>)", id,
                  looksOf(look, words));
}
