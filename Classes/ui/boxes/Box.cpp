#include "Classes/ui/boxes/Box.h"

#include "Classes/ui/Written.h"

using namespace engine;

constexpr const char* kBox = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="510" padding="60">
        <Label multiline="true" width="388" adjustX="0.5" anchor="0.5,0" marginBottom="60"
               size="24" color="169,223,234" HAlignment="CENTER">%s</Label>
        <Menu>%s</Menu>
    </Scale9Sprite>)";
constexpr float kAboveMiddle = 25;

// A box is as high as its words, which may hold what players have written: its buttons must stay on the screen.
static std::string cutToScreen(const std::string& words) {
    constexpr float kMost = 390;
    const TextStyle lines = textStyle({24, {}, 0, {}, 0, {388, 0}});
    return cutToFit(words, scaled(kMost), [&](const std::string& shown) { return measureText(shown, lines).height; });
}

Panel* createBox(KovLayerIndex index, const std::string& message, const Markup& buttons, Panel::Handlers handlers) {
    play(UiSound::box);
    Panel* const box = Panel::create(index, markup(kBox, cutToScreen(message), buttons), std::move(handlers));
    box->raise(kAboveMiddle);
    return box;
}
