/*
 * Writes the markup of a button that carries the same words in its normal and its pressed picture.
 */
#include "Classes/ui/PanelButton.h"

constexpr const char* kButton = R"(
    <GuildButton id="%s" x="%g" y="%g">
        <NormalSprite tpsrc="%s_N.png">%s</NormalSprite>
        <SelectSprite tpsrc="%s_S.png">%s</SelectSprite>
    </GuildButton>)";
constexpr const char* kWords =
    R"(<Label size="%g" color="%d,%d,%d" x="%g" y="%g" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>)";
constexpr float kRaised = 2, kPressed = -2;  // of the middle

Markup panelButton(const std::string& id, engine::Point at, const ButtonLook& look, const std::string& words) {
    // Called with 2 for the normal look and -2 for the pressed one, so the words sink by 4 design
    // pixels.
    const auto label = [&](float y) {
        return markup(kWords, look.size, look.color.r, look.color.g, look.color.b, look.x, y, words);
    };
    return markup(kButton, id, at.x, at.y, look.picture, label(kRaised), look.picture, label(kPressed));
}
