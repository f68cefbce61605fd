/*
 * Builds the parts that the retirement popups share on one framed panel. initPanel() comes first:
 * it makes the frame and goes on to beginAnew(), which places the title; notes, frames, reward
 * rows and buttons are then added to that panel. beginAnew() can also clear the panel later and
 * give it another size, after which the parts have to be added again.
 */
#include "Classes/commander/retiring/RetirePopup.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"

using namespace engine;

constexpr float kTitleBelowTop = 48, kNoteMargin = 40, kButtonFromMiddle = 115, kOkY = 52;
constexpr Lettering kCoinLetters{30, {238, 227, 163}};
constexpr Size kRewardRow{530, 115};
constexpr float kItemStep = 112, kCoinScale = 0.8f, kCoinGap = 8;

static Spot onAxis(float y, float x = 0) { return {{x, y}, {0.5f, 0.5f}, 0, Node::kNoTag, {0.5f, 0}}; }

static KovMovableSprite::Handler withSound(KovMovableSprite::Handler handler) {
    return [handler = std::move(handler)] {
        play(UiSound::ok);
        handler();
    };
}

void RetirePopup::initPanel(KovLayerIndex index, Size size, const std::string& title) {
    FramedPopup::initPanel(index, "Public_V2_ErJiMianBanDi01.png", size);
    beginAnew(size, title);
}

void RetirePopup::beginAnew(Size size, const std::string& title) {
    pPanel->removeAllChildren();
    pPanel->setContentSize(scaled(size));
    // The panel may have another size now, so its former rectangle is replaced. The new one is
    // read from the bounding box and therefore has to come after setContentSize().
    clearUIRect();
    addUIRect(pPanel->boundingBox());
    placeTitle(pPanel, title, onAxis(size.height - kTitleBelowTop));
}

void RetirePopup::addNote(const std::string& words, float y, Color color) {
    Lettering letters{22, color};
    // On a panel 630 wide this leaves 630 - 2 * 40 = 550 for the words.
    letters.box = {designSize(pPanel).width - 2 * kNoteMargin, 0};
    letters.align = HAlign::center;
    placeLabel(pPanel, words, letters, onAxis(y));
}

Node* RetirePopup::addFrame(Size size, float y) {
    return placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", size, onAxis(y));
}

KovIcon* RetirePopup::createItem(int itemId) {
    KovIcon* const icon = createItemIcon(KovPropManager::sharedInstance()->getPropTemplateById(itemId));
    icon->showTips(true);
    return icon;
}

// Lays the parts out from left to right while x gathers the width of the row, then moves the row
// left by half of that to centre it in its frame. Two kinds of item put their icons at 0 and 112
// and the dollars at 224. The dollars are shown even when nCoin is 0.
void RetirePopup::addRewardRow(const RetireReward& reward, float y) {
    Node* const row = Node::create();
    float x = 0;
    for (const auto& [item, count] : reward.mapRewardItems) {
        KovIcon* const icon = createItem(item);
        icon->setCount(count, true);
        place(row, icon, {{x, 0}, {0, 0.5f}});
        x += kItemStep;
    }
    Sprite* const dollars = placePicture(row, "Public_V2_Func_MeiYuan.png", {{x, 0}, {0, 0.5f}});
    dollars->setScale(kCoinScale);
    x += designSize(dollars).width + kCoinGap;
    x += designSize(placeLabel(row, std::to_string(reward.nCoin), kCoinLetters, {{x, 0}, {0, 0.5f}})).width;
    place(addFrame(kRewardRow, y), row, middle({-x / 2, 0}));
}

void RetirePopup::addQuestion(KovMovableSprite::Handler cancel, KovMovableSprite::Handler retire, float y) {
    placeButton(pPanel, "Public_Btn_Lan_N.png", onAxis(y, -kButtonFromMiddle), text("CANCEL"), kOnBlueButton,
                withSound(std::move(cancel)));
    placeButton(pPanel, "Public_Btn_Huang_N.png", onAxis(y, kButtonFromMiddle), text("SINFO_Veterans"), kOnGoldButton,
                withSound(std::move(retire)));
}

void RetirePopup::addOk(const std::string& words, KovMovableSprite::Handler clicked) {
    placeButton(pPanel, "Public_Btn_Huang_N.png", onAxis(kOkY), words, kOnGoldButton, withSound(std::move(clicked)));
}
