#include "Classes/ui/boxes/Box.h"

#include "Classes/ui/Written.h"

using namespace engine;

constexpr const char* kBox = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="510" padding="60">
        <Label multiline="true" width="%d" adjustX="0.5" anchor="0.5,0" marginBottom="60"
               size="24" color="169,223,234" HAlignment="CENTER">%s</Label>
        <Menu>%s</Menu>
    </Scale9Sprite>)";
constexpr float kAboveMiddle = 25;
constexpr int kWidest = 388, kNarrowest = 240, kStep = 8;

static float heightOf(const std::string& words, int width) {
    return measureText(words, textStyle({24, {}, 0, {}, 0, {static_cast<float>(width), 0}})).height;
}

// A box is as high as its words, which may hold what players have written: its buttons must stay on the screen.
static std::string cutToScreen(const std::string& words) {
    constexpr float kMost = 390;
    return cutToFit(words, scaled(kMost), [](const std::string& shown) { return heightOf(shown, kWidest); });
}

// Makes the lines equally long, so that no word is left alone in the last one.
static int evenWidth(const std::string& words) {
    const float height = heightOf(words, kWidest);
    int width = kWidest;
    while (width - kStep >= kNarrowest && heightOf(words, width - kStep) == height) width -= kStep;
    return width;
}

Panel* createBox(KovLayerIndex index, const std::string& message, const Markup& buttons, Panel::Handlers handlers) {
    play(UiSound::box);
    const std::string words = cutToScreen(message);
    Panel* const box = Panel::create(index, markup(kBox, evenWidth(words), words, buttons), std::move(handlers));
    box->raise(kAboveMiddle);
    return box;
}
