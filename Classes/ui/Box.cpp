/*
 * Builds a message box from a text and a list of answers. Each answer gives one button in the
 * markup and one handler under the same id, which is how a tap finds its way.
 */
#include "Classes/ui/Box.h"

#include "Classes/ui/Place.h"

using namespace engine;

constexpr const char* kBox = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="510" padding="60">
        <Label multiline="true" width="388" adjustX="0.5" anchor="0.5,0" marginBottom="60"
               size="24" color="169,223,234" HAlignment="CENTER">%s</Label>
        <Menu>%s</Menu>
    </Scale9Sprite>)";
constexpr Point kAboveMiddle{0, 25};

Panel* openBox(KovLayerIndex index, const std::string& message, const std::vector<BoxAnswer>& answers, bool shrinks) {
    Markup buttons;
    Panel::Handlers handlers;
    for (const BoxAnswer& answer : answers) {
        buttons += panelButton(answer.id, answer.at, answer.look, answer.words);
        // The handler outlives the call, so it takes copies of what it needs from the answer.
        handlers[answer.id] = [sound = answer.sound, chosen = answer.chosen, shrinks](Panel& box) {
            play(sound);
            box.close(shrinks ? KovAnimationType::shrink : KovAnimationType::none);
            // An answer may have nothing to run; then the tap only closes the box.
            if (chosen) chosen();
        };
    }
    play(UiSound::box);
    Panel* const box = openPanel(index, markup(kBox, message, buttons), std::move(handlers));
    box->content().setPosition(box->content().position() + scaled(kAboveMiddle));
    return box;
}
