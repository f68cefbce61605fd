/*
 * Shows a title and a scrolling text in a panel that opens and closes without animation. The
 * markup is filled in and opened first, and then the title is fitted to its plate.
 */
#include "Classes/login/KovLoginNoticeLayer.h"

#include "Classes/ui/Place.h"
#include "Classes/ui/boxes/Panel.h"
#include "Classes/ui/boxes/PanelButton.h"

// show() fills the three %s in the order title, content, button, so moving one here means moving
// its argument there.
constexpr const char* kNotice = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="700" height="420">
        <Sprite src="Public_V2_Frame_LanSeMingZiKuang.png" adjustX="0.5" anchor="0.5,0" y="335">
            <Label id="title" size="30" color="169,223,234" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>
        </Sprite>
        <Scale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang01.png" adjustX="0.5" anchor="0.5,0" y="90" width="660"
                      height="230" padding="20">
            <ScrollView width="620" viewSize="620,190">
                <Label size="24" color="103,152,166" width="600" multiline="true" x="10">%s</Label>
            </ScrollView>
        </Scale9Sprite>
        <Layer y="20">%s</Layer>
    </Scale9Sprite>)";
constexpr float kRoomForTitle = 300;
constexpr ButtonLook kCloseButton{kGoldButton.picture, {73, 25, 15}, 26};

void KovLoginNoticeLayer::show(const std::string& title, const std::string& content) {
    constexpr KovAnimationType kAtOnce = KovAnimationType::none;
    // The button and a touch outside both close the panel, but only the button is given a sound.
    Panel* const panel = openPanel(
        KovLayerIndex::loginNotice,
        markup(kNotice, title, content, centredButton("closeButton", kCloseButton, text("LOGIN_I_KNOW"))),
        {{"closeButton", Panel::closing(UiSound::ok, {}, kAtOnce)}, {Panel::kOutside, Panel::closing(kAtOnce)}},
        kAtOnce);
    // The label exists only once the panel has been built from the markup.
    fitWidth(panel->content().get<engine::Label>("title"), kRoomForTitle);
}
