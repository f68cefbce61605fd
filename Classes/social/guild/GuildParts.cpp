#include "Classes/social/guild/GuildParts.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"

using namespace engine;

constexpr Size kInputFrame{420, 62}, kPricePlate{150, 44};
constexpr float kInputLetters = 26, kGoldScale = 0.45f;
constexpr Spot kTitle{{0, -41}, {0.5f, 0.5f}, 0, Node::kNoTag, {0.5f, 1}};

void GuildPopup::initPopup(KovLayerIndex index, Size size, Point at, const std::string& title) {
    initPanel(index, "Public_ErJiMianBanDi_1.png", size, {at, {0, 0}});
    if (!title.empty()) placeTitle(pPanel, title, kTitle);
    addCloseButton();
}

void GuildPopup::shouldClose() {
    play(UiSound::close);
    close();
}

KovSNTextFieldTTFLayer* placeInput(Node* parent, const Spot& spot, float stretch, const char* limitSetting,
                                   const std::string& text, HAlign align) {
    const Size size{kInputFrame.width * stretch, kInputFrame.height};
    Node* const frame = placeNineSlice(parent, "Login_Cell_N.png", size, spot);
    auto* const field = KovSNTextFieldTTFLayer::create("", kGameFont, scaled(kInputLetters), scaled(size), align);
    field->getpTTFCursor()->setnLimitFontCount(KovJsonManager::getGlobalConfig(limitSetting).i());
    field->getpTTFCursor()->setString(text);
    place(frame, field, middle());
    return field;
}

void placeGoldPrice(Node* parent, const Spot& spot, const char* setting) {
    Node* const plate = placeNineSlice(parent, "Public_V2_Frame_ShuZhiKuang.png", kPricePlate, spot);
    placeLine(plate,
              {createSign("Public_V2_Func_HuangJin.png", kGoldScale),
               createLabel(std::to_string(KovJsonManager::getGlobalConfig(setting).i()), {24, kCream})},
              middle());
}

Node* createMemberCount() {
    const int most = KovJsonManager::getGlobalConfig("League_MaxMember_Count").i();
    return createLine({createLabel(text("Guild_Member") + ":", {24, kDimBlue}),
                       createLabel(formatText("%d/%d", {guilds().getnMemberCount(), most}), {24, kCream})});
}
