#include "Classes/ui/boxes/Box.h"

constexpr const char* kBox = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="510" padding="60">
        <Label multiline="true" width="388" adjustX="0.5" anchor="0.5,0" marginBottom="60"
               size="24" color="169,223,234" HAlignment="CENTER">%s</Label>
        <Menu>%s</Menu>
    </Scale9Sprite>)";
constexpr float kAboveMiddle = 25;

Panel* createBox(KovLayerIndex index, const std::string& message, const Markup& buttons, Panel::Handlers handlers) {
    play(UiSound::box);
    Panel* const box = Panel::create(index, markup(kBox, message, buttons), std::move(handlers));
    box->raise(kAboveMiddle);
    return box;
}
