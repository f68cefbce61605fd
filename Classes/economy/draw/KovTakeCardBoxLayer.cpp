/*
 * Shows one box of the cabinet in two states, with pCheckLayer as the mark between them. While
 * that is null, the front fills pContent; a tap on its button clears pContent, lays panel and claw
 * over the picture and announces the box through the manager. The announcement closes the box
 * opened before, and the panel's own arrow closes this one by the same road: openBox, the message,
 * then toNormal. Rolling up ends with both nodes removed and the front built anew.
 */
#include "Classes/economy/draw/KovTakeCardBoxLayer.h"

#include <utility>

#include "Classes/economy/draw/BoxParts.h"
#include "Classes/economy/draw/KovTakeCardCheckLayer.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/icons/KovIcon.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr float kPictureY = 10, kTitleY = 386, kGoodY = 246, kDescY = 178, kFreeY = 146, kPriceY = 106, kButtonY = 46;
constexpr float kGoodScale = 0.8f;
constexpr float kVipPriceY = 150, kHotY = 108, kHotDayX = 110, kHotStep = 51, kHotWeekX = 221;
constexpr float kClawRise = 350, kClawRiseSeconds = 0.4f;
constexpr int kPanelZ = 100;

constexpr Lettering kTitle{22, {235, 240, 245}}, kDesc{21, {255, 255, 255}};
constexpr int kCheckSound = 136200020;
// How the tutorial knows the buttons of the yellow box; those of the blue one follow them.
constexpr int kCheckGuideMenu = 1340023, kBuyGuideMenu = 1340025;

// Blue gets 1340023 + 1 = 1340024 for its check button and 1340026 for buying. The VIP box must
// stay out of the sum: its 2 would give 1340025, the yellow box's buy button.
static int guideMenuOf(KovBoxType box, int ofYellow) {
    return box == KovBoxType::vip ? 0 : ofYellow + static_cast<int>(box);
}

KovTakeCardBoxLayer* KovTakeCardBoxLayer::create(KovBoxType type) { return make<KovTakeCardBoxLayer>(type); }

bool KovTakeCardBoxLayer::init(KovBoxType type) {
    nBoxType = type;
    placePicture(this, lookOf(type).front, {{kBoxMiddle, kPictureY}, {0.5f, 0}});
    addChild(pContent = Node::create());
    return true;
}

// Only now has the box a parent for the tutorial's hint.
void KovTakeCardBoxLayer::onEnter() {
    Node::onEnter();
    // With a panel open, pContent has to stay empty when the node enters again; removeZhuaZi fills
    // it later.
    if (!pCheckLayer) initInfo();
}

// --- the front ---

void KovTakeCardBoxLayer::initInfo() {
    // Clearing first lets this run again after each roll-up without doubling the front. A type
    // that the table lacks leaves the bare picture, with no button to open it.
    pContent->removeAllChildren();
    const KovLotteryData* const row = draws().getLotteryConfigByType(oneDrawOf(nBoxType));
    if (!row) return;

    Node* const plate = placePicture(pContent, "Public_Frame_LanSeMingZiKuang.png", {{kBoxMiddle, kTitleY}});
    fitWidth(placeLabel(plate, text("TCard_Buy", row->getGoodName()), kTitle, middle({0, 1})), kBoxWords);
    Node* const frame = placePicture(pContent, lookOf(nBoxType).iconFrame, {{kBoxMiddle, kGoodY}});
    KovIcon* const good =
        createItemIcon(KovPropManager::sharedInstance()->getPropTemplateById(row->getnGoodId()), kGoodScale);
    good->showTips(true);
    place(frame, good, middle());
    fitWidth(placeLabel(pContent, row->getsDesc(), kDesc, {{kBoxMiddle, kDescY}}), kBoxWords);

    nBoxType == KovBoxType::vip ? addInfoRed() : addNormalPriceTag();
    onAddCheckBtn();
}

void KovTakeCardBoxLayer::addNormalPriceTag() {
    const char* const plate =
        nBoxType == KovBoxType::yellow ? "TCard_mianfeidikuanghuan.png" : "TCard_mianfeidikuanglan.png";
    placePriceTag(placePicture(pContent, plate, {{kBoxMiddle, kPriceY}}), oneDrawOf(nBoxType), FreeLook::underlined,
                  middle());
    placeFreeState(pContent, nBoxType, {{kBoxMiddle, kFreeY}});
}

void KovTakeCardBoxLayer::addInfoRed() {
    placePriceTag(pContent, oneDrawOf(nBoxType), FreeLook::never, {{kBoxMiddle, kVipPriceY}});
    placeHotItems(pContent, {kHotWeekX, kHotY}, {kHotDayX, kHotY}, kHotStep);
}

void KovTakeCardBoxLayer::onAddCheckBtn() {
    placeButton(pContent, "Public_Btn_ChaKan_N.png", {{kBoxMiddle, kButtonY}}, text("TCard_Check"), kOnDrawButton,
                [this] { onCheckClick(); })
        ->SetMenuId(guideMenuOf(nBoxType, kCheckGuideMenu), parent());
}

// --- the panel ---

void KovTakeCardBoxLayer::onCheckClick() {
    playSound(kCheckSound);
    pContent->removeAllChildren();
    place(this, pCheckLayer = KovTakeCardCheckLayer::create(nBoxType), {{0, 0}, {0, 0}, kPanelZ});
    // At once: a way out before the tutorial's next step shows would leave that without a button.
    pCheckLayer->getpBuyOne()->SetMenuId(guideMenuOf(nBoxType, kBuyGuideMenu), pContent);
    pClaw = placeClaw(this, "animation1", {kBoxMiddle, KovTakeCardCheckLayer::kLidOpenY}, [] {});
    // Last, since the message it posts makes the cabinet roll up the previous box; this one is by
    // then the current box and keeps its panel.
    draws().openBox(nBoxType);
}

void KovTakeCardBoxLayer::toNormal() {
    if (!pCheckLayer) return;
    pCheckLayer->hideAction();
    // The claw's end also removes the panel, so its 0.4 seconds must not be shorter than the 0.15
    // + 0.25 that hideAction takes.
    pClaw->run(sequence({moveBy(kClawRiseSeconds, {0, scaled(kClawRise)}), call([this] { removeZhuaZi(); })}));
}

void KovTakeCardBoxLayer::removeZhuaZi() {
    std::exchange(pClaw, nullptr)->removeFromParent();
    std::exchange(pCheckLayer, nullptr)->removeFromParent();
    initInfo();
}
