#include "Classes/ui/boxes/Box.h"

#include "Classes/ui/Place.h"
#include "engine/text/Utf8.h"

using namespace engine;

constexpr const char* kBox = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="510" padding="60">
        <Label multiline="true" width="388" adjustX="0.5" anchor="0.5,0" marginBottom="60"
               size="24" color="169,223,234" HAlignment="CENTER">%s</Label>
        <Menu>%s</Menu>
    </Scale9Sprite>)";
constexpr float kAboveMiddle = 25;

// A box is as high as its words, which may hold what players have written: its buttons must stay on the screen.
static std::string cutToScreen(std::string words) {
    constexpr float kMost = 390;
    const TextStyle lines = textStyle({24, {}, 0, {}, 0, {388, 0}});
    const char* end = "";
    for (float height; (height = measureText(words + end, lines).height) > scaled(kMost) && !words.empty();) {
        words.resize(static_cast<size_t>(static_cast<float>(words.size()) * scaled(kMost) / height));
        removeLastCharacter(words);  // which may have been cut
        end = "…";
    }
    return words + end;
}

Panel* createBox(KovLayerIndex index, const std::string& message, const Markup& buttons, Panel::Handlers handlers) {
    play(UiSound::box);
    Panel* const box = Panel::create(index, markup(kBox, cutToScreen(message), buttons), std::move(handlers));
    box->raise(kAboveMiddle);
    return box;
}
