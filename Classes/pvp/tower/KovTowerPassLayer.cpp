/*
 * Builds a small popup with a banner, a line of praise, a line of news in two colours and a
 * confirm button. The button closes it through shouldClose, so the sound is played there and not
 * in the button's own handler.
 */
#include "Classes/pvp/tower/KovTowerPassLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/markup/KovRichLayer.h"

using namespace engine;

constexpr Size kSize{490, 300};
constexpr Spot kBanner{{245, 285}}, kPraise{{245, 168}}, kNews{{245, 128}}, kConfirm{{245, 56}};
constexpr Lettering kPraiseLetters{24, kAmber};

// The three %s are filled in order by Tower_Desc15, 16 and 17 in init; the middle one stands out
// in its own colour. A change in their number must be made in both places.
constexpr const char* kNewsLine = R"(<Layer height="30">
    <Style name="text1" size="24" color="248,181,81"/>
    <Style name="text2" size="24" color="172,116,255" marginLeft="7"/>
    <Label style="text1">%s</Label><Label style="text2">%s</Label>
    <Label style="text1" marginLeft="7">%s</Label></Layer>)";

KovTowerPassLayer* KovTowerPassLayer::create() { return make<KovTowerPassLayer>(); }

bool KovTowerPassLayer::init() {
    initPanel(KovLayerIndex::towerPass, "Public_V2_ErJiMianBanDi01.png", kSize);
    placePicture(pPanel, "i18n/Image/Tower/Tower_PassTip.png", kBanner);
    placeLabel(pPanel, text("Tower_Desc14"), kPraiseLetters, kPraise);
    const Markup news = markup(kNewsLine, text("Tower_Desc15"), text("Tower_Desc16"), text("Tower_Desc17"));
    place(pPanel, KovRichLayer::createWithContent(news), kNews);
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kConfirm, text("CONFIRM"), kOnGoldButton,
                [this] { shouldClose(); });
    return true;
}

void KovTowerPassLayer::shouldClose() {
    play(UiSound::close);
    close();
}
