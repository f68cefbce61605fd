/*
 * Builds the panel that opens over a box and turns taps on it into requests to the manager. Words,
 * prices and buttons lie in pContent behind a clip whose stencil grows in height, while lid and
 * bottom travel along the stencil's edges, outside the clip. The panel never removes itself: its
 * arrow asks the manager to open no box, the message comes back through cabinet and box to
 * hideAction, and the box removes the panel after the roll.
 */
#include "Classes/economy/draw/KovTakeCardCheckLayer.h"

#include <utility>

#include "Classes/economy/draw/BoxParts.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/TouchBlock.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/actions/Action.h"
#include "engine/nodes/ClipNode.h"

using namespace engine;
using Check = KovTakeCardCheckLayer;

constexpr float kShutY = 160, kBodyY = 12;  // where lid and bottom meet while it is rolled up; the body's lower edge
constexpr float kArrowY = 334, kFreeY = 294, kUpperPriceY = 256, kUpperButtonY = 206;
constexpr float kInfoY = 149, kInfoWidth = 222, kLowerPriceY = 114, kLowerButtonY = 64;
constexpr float kWeekY = 305, kWeekItemY = 268, kDayY = 227, kDayItemsY = 190, kHotStep = 57;

constexpr Lettering kHotHeading{20, {214, 205, 205}};
constexpr int kBuySound = 136200048, kHideSound = 136200021;

Check* Check::create(KovBoxType type) { return make<Check>(type); }

static void onHideBtnClick() {
    playSound(kHideSound);
    draws().openBox(KovBoxType::none);
}

bool Check::init(KovBoxType type) {
    nBoxType = type;
    const BoxLook& look = lookOf(type);

    pStencil = Layer::create(scaled(Size{kBoxWidth, kLidOpenY}));
    pStencil->setScale(1, 0);
    Node* const pClipper = ClipNode::create(pStencil);
    addChild(pClipper);
    // The anchor lies at 160 / 355 of the height, so scaling leaves y = 160 fixed. At scale 0.5
    // the stencil spans 80 to 257.5, just where bottom and lid are halfway; at 1 it spans 0 to
    // 355.
    place(pClipper, pStencil, {{0, kShutY}, {0, kShutY / kLidOpenY}});
    pClipper->addChild(pContent = Node::create());
    lid_ = placePicture(this, look.lid, {{kBoxMiddle, kShutY}, {0.5f, 0}});
    bottom_ = placePicture(this, look.bottom, {{kBoxMiddle, kShutY}, {0.5f, 0}});

    placePicture(pContent, look.panel, {{kBoxMiddle, kBodyY}, {0.5f, 0}});
    buttons_.push_back(placeButton(pContent, look.arrow, {{kBoxMiddle, kArrowY}}, onHideBtnClick));
    type == KovBoxType::vip ? initVip() : initNormal();
    roll(true, 0.05f, 0.15f);
    addChild(TouchBlock::againstDoubleTap());  // ten draws lie below "View"
    return true;
}

// --- what it says ---

void Check::initNormal() {
    placeFreeState(pContent, nBoxType, {{kBoxMiddle, kFreeY}});
    addPrice(oneDrawOf(nBoxType), kUpperPriceY);
    // The box gives this button its tutorial id right after create, so both variants of the panel
    // must set it.
    pBuyOne = addBuyBtn(oneDrawOf(nBoxType), kUpperButtonY);
    addInfo(text("TCard_Info_1") + text(nBoxType == KovBoxType::yellow ? "TCard_Info_Primary" : "TCard_Info_Middle"));
    addPrice(tenDrawsOf(nBoxType), kLowerPriceY);
    addBuyBtn(tenDrawsOf(nBoxType), kLowerButtonY);
}

void Check::initVip() {
    placeLabel(pContent, text("TCard_Hot_Week"), kHotHeading, {{kBoxMiddle, kWeekY}});
    placeLabel(pContent, text("TCard_Hot_Day"), kHotHeading, {{kBoxMiddle, kDayY}});
    placeHotItems(pContent, {kBoxMiddle, kWeekItemY}, {kBoxMiddle, kDayItemsY}, kHotStep);
    addInfo(text("TCard_Vip_Info"));
    addPrice(oneDrawOf(nBoxType), kLowerPriceY);
    pBuyOne = addBuyBtn(oneDrawOf(nBoxType), kLowerButtonY);
}

void Check::addInfo(const std::string& words) {
    const Lettering lettering{22, {255, 255, 255}, 2, lookOf(nBoxType).outline, -3};
    fitWidth(placeLabel(pContent, words, lettering, {{kBoxMiddle, kInfoY}}), kInfoWidth);
}

void Check::addPrice(int type, float y) {
    Node* const frame = placePicture(pContent, lookOf(nBoxType).priceFrame, {{kBoxMiddle, y}});
    placePriceTag(frame, type, FreeLook::plain, middle());
}

// --- buying ---

KovMovableSprite* Check::addBuyBtn(int type, float y) {
    // The type decides the label as well as the request: yellow has 0 and 1, blue 2 and 3, VIP
    // only 4. The button also goes into buttons_, or it would still take taps while the panel
    // rolls up.
    return buttons_.emplace_back(placeBuyButton(pContent, type == tenDrawsOf(nBoxType), {{kBoxMiddle, y}},
                                                [this, type] { onBuyBtnClick(type); }));
}

void Check::onBuyBtnClick(int type) {
    // Below the configured VIP level the player gets a hint that names it, and no request is sent.
    // The other boxes skip the test.
    const int needed = KovJsonManager::getGlobalConfig("VipLotteryOpenLevel").i();
    if (nBoxType == KovBoxType::vip && KovRechargeManager::sharedInstance()->getnVipCurrentLevel() < needed)
        return KovSelectBox::showGoToVIP(text("TCard_Vip_Buy_Warning", needed));
    playSound(kBuySound);
    // False, as the boxes are still standing and a refusal has nothing to bring back.
    draws().onTakeCard_Req(type, false);
}

// --- rolling ---

void Check::roll(bool open, float wait, float seconds) {
    // Stops what still runs, as closing may begin before the 0.05 + 0.15 seconds of opening are
    // over. The three parts must share wait and length, or the clip's edges would part from lid
    // and bottom.
    const auto start = [wait](Node* part, ActionRef movement) {
        part->stopAllActions();
        part->run(sequence({delay(wait), std::move(movement)}));
    };
    start(pStencil, scaleTo(seconds, 1, open ? 1 : 0));
    start(lid_, moveTo(seconds, scaled(Point{kBoxMiddle, open ? kLidOpenY : kShutY})));
    start(bottom_, moveTo(seconds, scaled(Point{kBoxMiddle, open ? 0 : kShutY})));
}

void Check::hideAction() {
    for (KovMovableSprite* const button : std::exchange(buttons_, {})) button->setClickEvent(nullptr, {});
    roll(false, 0.15f, 0.25f);
}
