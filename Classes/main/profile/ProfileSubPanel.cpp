/*
 * Wraps content in the common frame with a close button on its upper right corner, and opens it
 * without animation.
 */
#include "Classes/main/profile/ProfileSubPanel.h"

constexpr const char* kFrame = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi02.png" width="%g" height="%g">
        %s
        <Sprite tpsrc="Public_V2_Dec_GuanBiAnNiuDiKuang.png" adjustX="1" adjustY="1" x="-9" y="-16" anchor="0.5,0.5"/>
        <KovMovableSprite id="closeButton" normaltp="Public_V2_Btn_GuanBi_N.png" selecttp="Public_V2_Btn_GuanBi_S.png"
                          adjustX="1" adjustY="1" x="-16" y="-16" anchor="0.5,0.5"/>
    </Scale9Sprite>)";

Panel* openProfileSubPanel(KovLayerIndex index, engine::Size size, const Markup& content, Panel::Handlers handlers) {
    // Both ways of closing are set here, over whatever the caller passed under these two keys, and
    // before the handlers are moved into the panel.
    handlers["closeButton"] = handlers[Panel::kOutside] = Panel::closing(UiSound::close, {}, KovAnimationType::none);
    return openPanel(index, markup(kFrame, size.width, size.height, content), std::move(handlers),
                     KovAnimationType::none);
}
