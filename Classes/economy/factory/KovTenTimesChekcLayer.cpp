/*
 * Shows the gold and dollars it is given and runs a callback on consent. It reckons nothing itself
 * and does not follow later changes, so the callback has to check whether the figures still hold.
 */
#include "Classes/economy/factory/KovTenTimesChekcLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/PanelParts.h"

using namespace engine;

constexpr Size kPanel{510, 300};
constexpr float kTitle = 254, kCostRow = 188, kGainRow = 133, kWordsEnd = 186, kValueBox = 200, kIconScale = 4 / 9.f;
constexpr Point kIcon{10, 20}, kValue{58, 20}, kCancel{155, 60}, kConfirm{355, 60}, kLeft{0, 0.5f};

KovTenTimesChekcLayer* KovTenTimesChekcLayer::create(int gold, int dollars, std::function<void()> agreed) {
    return make<KovTenTimesChekcLayer>(gold, dollars, std::move(agreed));
}

bool KovTenTimesChekcLayer::init(int gold, int dollars, std::function<void()> agreed) {
    agreed_ = std::move(agreed);
    initPanel(KovLayerIndex::tenTimesChekc, "Public_V2_ErJiMianBanDi01.png", kPanel);
    placeTitle(pPanel, text("DF_Ten_Info"), {{kPanel.width / 2, kTitle}});
    addValue(text("DF_Ten_Cost"), "Public_V2_Func_HuangJin.png", gold, kCostRow);
    addValue(text("DF_Ten_Get"), "Public_V2_Func_MeiYuan.png", dollars, kGainRow);
    placeButton(pPanel, "Public_V2_Btn_Lan_N.png", {kCancel}, text("CANCEL"), kOnBlueButton, [this] { shouldClose(); });
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", {kConfirm}, text("CONFIRM"), kOnGoldButton,
                [this] { onOkClick(); });
    return true;
}

void KovTenTimesChekcLayer::addValue(const std::string& words, const char* icon, int value, float y) {
    // Anchored at its right end, so longer words grow to the left and keep their gap of 14 to the
    // box at 200.
    placeLabel(pPanel, words, {24, kPaleBlue}, {{kWordsEnd, y}, {1, 0.5f}});
    Node* const box = placePicture(pPanel, "Public_V2_Frame_ShuZhiKuang.png", {{kValueBox, y}, kLeft});
    placePicture(box, icon, {kIcon, kLeft})->setScale(kIconScale);
    placeLabel(box, std::to_string(value), {24, kCream}, {kValue, kLeft});
}

void KovTenTimesChekcLayer::shouldClose() {
    play(UiSound::ok);
    close();
}

void KovTenTimesChekcLayer::onOkClick() {
    play(UiSound::ok);
    // Closing may end this popup and agreed_ with it, so the callback runs from a local copy, and
    // no member is touched after the close. It comes last because it may open this question anew
    // with other figures.
    const std::function<void()> agreed = agreed_;
    shouldClose();
    if (agreed) agreed();
}
