/*
 * Builds the pieces that the guild's screens share: the framed board, the base of their popups,
 * the input field, the price plate, the member count and the question before leaving. The builders
 * place nodes under the parent they are given, or return a line for the caller to place, and keep
 * no state of their own. Limits, prices and hours come from the global settings each time a piece
 * is made, so a piece shows the values of that moment.
 */
#include "Classes/social/guild/GuildParts.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"

using namespace engine;

// The content starts at x 214 and is 891 wide, which ends at the board's 1105. The frame is 14
// wider and 15 higher than the board, so that it reaches over the edges.
constexpr Size kBoard{1105, 550}, kBoardContent{891, 550}, kBoardFrame{1119, 565};
constexpr Spot kBoardAt{{15, 15}, {0, 0}}, kBoardDivider{{212, 275}};
constexpr Size kInputFrame{420, 62}, kPricePlate{150, 44};
constexpr float kInputLetters = 26, kGoldScale = 0.45f;
constexpr Spot kTitle{{0, -41}, {0.5f, 0.5f}, 0, Node::kNoTag, {0.5f, 1}};

Node* placeGuildBoard(Node* layer) {
    Node* const board = placeNineSlice(layer, "Image/Public/BG/Public_BG_TouMingDi.png", kBoard, kBoardAt);
    placeNineSlice(board, "Image/Public/BG/Public_BG_JianBianDi.png", kBoardContent, kGuildContent);
    placePicture(board, "Public_Dec_GeXian_New.png", kBoardDivider);
    placeBigFrame(board, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kBoardFrame, middle());
    return board;
}

void GuildPopup::initPopup(KovLayerIndex index, Size size, Point at, const std::string& title) {
    initPanel(index, "Public_ErJiMianBanDi_1.png", size, {at, {0, 0}});
    // The title goes onto pPanel, so initPanel() has to come first.
    if (!title.empty()) placeTitle(pPanel, title, kTitle);
    addCloseButton();
}

void GuildPopup::shouldClose() {
    play(UiSound::close);
    close();
}

KovSNTextFieldTTFLayer* placeInput(Node* parent, const Spot& spot, float stretch, const char* limitSetting,
                                   const std::string& text, HAlign align) {
    // Stretches the width alone: 1.5 gives 630 by 62.
    const Size size{kInputFrame.width * stretch, kInputFrame.height};
    Node* const frame = placeNineSlice(parent, "Login_Cell_N.png", size, spot);
    frame->setZ(1);  // before the buttons: a tap on them closes the keyboard too
    // The frame takes design pixels, but the field needs its letters and size scaled first.
    auto* const field = KovSNTextFieldTTFLayer::create("", kGameFont, scaled(kInputLetters), scaled(size), align);
    field->getpTTFCursor()->setnLimitFontCount(KovJsonManager::getGlobalConfig(limitSetting).i());
    field->getpTTFCursor()->setString(inOneLine(text));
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
    // The numbers are written once; when the count changes, the line has to be created anew.
    return createLine({createLabel(text("Guild_Member") + ":", {24, kDimBlue}),
                       createLabel(formatText("%d/%d", {guilds().getnMemberCount(), most}), {24, kCream})});
}

void onQuitGuildBtnClick() {
    play(UiSound::ok);
    // Nothing is sent here: the request leaves from the box's callback.
    KovSelectBox::create(text("Guild_Info_9", KovJsonManager::getGlobalConfig("League_LeaveCoolHour").i()),
                         [] { guilds().onGuildLeave_Req(); });
}
