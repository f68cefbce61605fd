/*
 * Builds the popup that tells what a sign-in brought. The day's row and the outcome together
 * choose the height of the panel and of the box inside it; init then fills that box from the top
 * down, with each gift under the line that explains it. All vertical places are distances from the
 * parent's top, so the heights and the offsets have to be changed together.
 */
#include "Classes/economy/signin/KovSignRewardPopLayer.h"

#include "Classes/economy/signin/SignParts.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"

using namespace engine;
using State = KovSignSuccessState;

struct Heights {
    float panel, content;
};
constexpr Heights kTwoGifts{475, 260}, kGiftAndHint{375, 180}, kOneGift{340, 140};
constexpr float kPanelWidth = 615, kContentWidth = 556, kLineWidth = 520, kConfirm = 58;
constexpr float kTitle = 55;                                                             // below the panel's top
constexpr float kFirstLine = 32, kFirstGift = 90, kSecondLine = 150, kSecondGift = 208;  // below the content's
constexpr float kIconScale = 0.6f, kGap = 12;

// In the middle, so far below the parent's top.
static Spot below(float top) { return {{0, -top}, {0.5f, 0.5f}, 0, Node::kNoTag, {0.5f, 1}}; }

// Has to agree with what init places. The second line is centred 150 below the top, past the end
// of a 140 high box, so a VIP hint needs the one of 180; a second gift, centred at 208, needs the
// one of 260.
static Heights doBgSize(const KovSignData& day, State state) {
    if (state == State::both) return kTwoGifts;
    return state == State::first && day.getnHaveDouble() == 1 ? kGiftAndHint : kOneGift;
}

static void addItem(Node* content, const KovSignData& day, float top) {
    KovIcon* const icon = createGiftIcon(day);
    icon->setScale(kIconScale);
    // The amount is written out beside the icon, which would otherwise show it twice.
    icon->setCountVisible(false);
    const KovPropTemplate* const item = day.item();
    // A currency has no item, and so no name to show.
    Node* const name = item ? createLabel(item->getsName(), {24, kPaleBlue}) : nullptr;
    placeLine(content, {icon, name, createLabel("X" + std::to_string(day.getnAmount()), {24, kCream})}, below(top),
              kGap);
}

KovSignRewardPopLayer* KovSignRewardPopLayer::create(const KovSignDayData& day, State state) {
    // The template is dereferenced here, so it must not be null. The day's own status plays no
    // part; the outcome comes separately.
    return make<KovSignRewardPopLayer>(*day.getpTemplate(), state);
}

bool KovSignRewardPopLayer::init(const KovSignData& day, State state) {
    const Heights heights = doBgSize(day, state);
    initPanel(KovLayerIndex::signRewardPop, "Public_V2_ErJiMianBanDi01.png", {kPanelWidth, heights.panel});
    placeTitle(pPanel, text("Sign_PopLayer_Title"), below(kTitle));
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", {{kPanelWidth / 2, kConfirm}}, text("CONFIRM"), kOnGoldButton,
                [this] { shouldClose(); });

    Node* const content = placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png",
                                         {kContentWidth, heights.content}, middle({0, 4}));
    const auto addVipLine = [&](const char* id, float top) {
        // The width of 520 leaves 18 free on either side of the 556 wide box, however long the
        // translation is.
        fitWidth(placeLabel(content, text(id, day.getnNeedVipLevel()), {24, kCyan}, below(top)), kLineWidth);
    };
    addItem(content, day, kFirstGift);
    // Only the second gift was given, so the VIP line takes the place of the one that counts
    // sign-ins. The comma supplies the result, as addVipLine returns nothing.
    if (state == State::second) return addVipLine("Sign_PopLayer_VIP", kFirstLine), true;

    place(content,
          createNumberLine(text("Sign_PopLayer_Sign_1"), day.getnIndex(), text("Sign_PopLayer_Sign_2"), kCyan, kCream),
          below(kFirstLine));
    if (day.getnHaveDouble() != 1) return true;
    // After both gifts the line stands above the second one; after the first alone it stands by
    // itself and names the level that is needed.
    addVipLine(state == State::both ? "Sign_PopLayer_VIP" : "Sign_PopLayer_VIP_Info", kSecondLine);
    if (state == State::both) addItem(content, day, kSecondGift);
    return true;
}

void KovSignRewardPopLayer::shouldClose() {
    play(UiSound::ok);
    close(KovAnimationType::shrink);
}
