/*
 * Plays out the result of a draw, then offers to confirm or to draw again. init copies the rewards
 * from the manager and picks a layout by their number; from there the end of one animation starts
 * the next: the claw's end lifts the lid, and the lid's end lets out the first card. onShowItem is
 * the hub of that chain, called again as each card lands, or once the soldier's layer reports that
 * it was seen, until no reward is left and the buttons come.
 */
#include "Classes/economy/draw/KovTakeCardPopLayer.h"

#include <algorithm>

#include "Classes/economy/draw/BoxParts.h"
#include "Classes/economy/draw/KovTakeCardSoldierPopLayer.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/TouchBlock.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/widgets/Looping.h"
#include "common.pb.h"
#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

using namespace engine;
using Result = KovTakeCardPopLayer;

constexpr Size kStage{1136, 640};
constexpr float kMiddle = kStage.width / 2, kTitleY = 604, kUpperRow = 378, kLowerRow = 244, kCardStep = 196;

struct Result::Layout {
    std::vector<Point> vCardPos;
    size_t withNameBar;  // the card in front of the light, where a bare name couldn't be read
    float fBoxLandY, fLidOpenY;
    Point buttons;  // the right one, from the middle of the lower edge; the left one mirrors it
};

// columns must be odd. -3 / 2 rounds to -1, so 3 gives the offsets -1, 0 and 1, at x 372, 568 and
// 764; 5 gives -2 to 2. An even 4 would give five columns as well.
static std::vector<Point> twoRowsOf(int columns) {
    std::vector<Point> places;
    for (const float y : {kUpperRow, kLowerRow}) {
        for (int fromMiddle = -columns / 2; fromMiddle <= columns / 2; ++fromMiddle)
            places.push_back({kMiddle + kCardStep * static_cast<float>(fromMiddle), y});
    }
    return places;
}

static const Result::Layout kOne{{{kMiddle, 384}}, 0, 279, 176, {120, 92}};
// The name bar goes to the middle card of the lower row: index 3 + 1 = 4 here, and 5 + 2 = 7 with
// ten.
static const Result::Layout kSix{twoRowsOf(3), 4, 132, 314, {250, 62}};
static const Result::Layout kTen{twoRowsOf(5), 7, 132, 314, {250, 62}};

// Heights on the box count from where the light begins.
constexpr float kBodyTop = 20, kLidShutY = 0, kFloorY = -92, kLightScale = 2.1f, kBurstScale = 1.5f;
constexpr float kDropSeconds = 0.2f, kLidSeconds = 0.1f, kCardSeconds = 0.25f, kFrameSeconds = 0.1f;
constexpr float kNameBelow = 62, kNameWidth = 174, kPriceAbove = 50, kCardStartScale = 0.2f;
constexpr int kLightZ = -200, kBurstZ = -150;  // behind the claw
constexpr int kBoxZ = 50, kButtonZ = 51, kCardZ = 100;

constexpr Lettering kTitle{26, {255, 255, 255}}, kName{20, {255, 255, 255}, 2, {15, 24, 55}, -3};
constexpr int kLandSound = 136200054, kCardSound = 136200019, kConfirmGuideMenu = 1340027;
constexpr const char* kSoldierSeen = "MSG_TCard_OnSoldierCardFinish";

static const KovPropTemplate* itemOf(const KovReward& reward) {
    return reward.getnType() == RuvEntity::Item ? reward.getpProp() : nullptr;
}

Result* Result::create() { return make<Result>(); }

bool Result::init() {
    KovBasePopupLayer::init(KovLayerIndex::takeCardPop);
    pUILayer = KovRootUILayer::drawPanel();
    nBuyType = draws().getnBuyType();
    // Undoes oneDrawOf and tenDrawsOf: 2 and 3 both give 1, blue; 4 gives 2, VIP.
    box_ = static_cast<KovBoxType>(nBuyType / 2);
    for (const KovReward& reward : draws().getvRewardList()) {
        // itemOf would return null for such an item and createCard would take it for a resource,
        // so it is left out and the others still appear.
        if (reward.getnType() == RuvEntity::Item && !reward.getpProp())
            logWarning("a drawn item is not in the tables");
        else
            vRewardList.push_back(reward);
    }
    const size_t count = vRewardList.size();
    // Only exactly 1 or 6 cards get a layout of their own. If one of ten was left out, the 9 use
    // the ten places and the last stays empty; with no card at all, the buttons follow right after
    // the lid.
    layout_ = count == kOne.vCardPos.size() ? &kOne : count == kSix.vCardPos.size() ? &kSix : &kTen;
    onAddBox();
    return true;
}

// --- the box ---

void Result::onAddBox() {
    placePicture(pUILayer, "Image/TakeCard/TCard_Stage.png", {{kMiddle, layout_->fBoxLandY + kFloorY}});
    place(pUILayer, pBoxLayer = Node::create(), {{kMiddle, kStage.height}, {0, 0}, kBoxZ});

    pLight = createTurningLight();
    pLight->setScale(kLightScale);
    pLight->setVisible(false);
    placePicture(pLight, "Image/TakeCard/TCard_Glow.png", middle());
    place(pBoxLayer, pLight, {{0, kBodyTop}, {0.5f, 0.5f}, kLightZ});

    placePicture(pBoxLayer, lookOf(box_).body, {{0, kBodyTop}, {0.5f, 1}});
    pBoxLid = placePicture(pBoxLayer, lookOf(box_).lid, {{0, kLidShutY}, {0.5f, 0}});
    // Started once the lid exists, as the end of this animation runs onOpenBox, which moves both.
    pClaw = placeClaw(pBoxLayer, "animation3", {0, kLidShutY}, [this] { onOpenBox(); });
    pBoxLayer->run(sequence(
        {moveTo(kDropSeconds, scaled(Point{kMiddle, layout_->fBoxLandY})), call([] { playSound(kLandSound); })}));
}

void Result::onOpenBox() {
    const Point open = scaled(Point{0, layout_->fLidOpenY});
    // Claw and lid cover the same way in the same time, so the lid seems to hang from the claw.
    // The height counts from the box: for a single card the lid ends at 279 + 176 = 455 on the
    // stage.
    pClaw->run(moveTo(kLidSeconds, open));
    pBoxLid->run(sequence({moveTo(kLidSeconds, open), call([this] { onOpenBoxPreStart(), onShowItem(); })}));
    doTitle();
}

void Result::onOpenBoxPreStart() {
    // The light waits for the burst to end, but the cards don't: the first one sets out as soon as
    // the burst has been started.
    Node* const pOpenEffect = createOnce("TC_Box_Open_Pre", kFrameSeconds, [this] { pLight->setVisible(true); });
    pOpenEffect->setScale(kBurstScale);
    place(pBoxLayer, pOpenEffect, {{0, -kBodyTop}, {0.5f, 0}, kBurstZ});
}

void Result::doTitle() {
    const KovLotteryData* const row = draws().getLotteryConfigByType(nBuyType);
    if (!row) return;
    Node* const band = placePicture(pUILayer, "TCard_TitleBand.png", {{kMiddle, kTitleY}, {0.5f, 0.5f}, kCardZ});
    const char* const title = nBuyType == oneDrawOf(box_) ? "TCard_BuyOne_Title" : "TCard_BuyTen_Title";
    placeLabel(band, text(title, row->getGoodName()), kTitle, middle({0, 1}));
}

// --- the cards ---

bool Result::checkIsSpecial(const KovPropTemplate& item) const {
    constexpr int kGreen = 3, kBlue = 6;  // the best qualities of these colours
    // Quality 5 is special from the yellow box but not from the blue one, which asks for 7 or
    // more, or a soldier card of whatever quality. The VIP box looks at the type alone.
    if (box_ == KovBoxType::yellow) return item.getnQuality() > kGreen;
    if (box_ == KovBoxType::blue) return item.getnQuality() > kBlue || item.getnType() == PropType::soldierCard;
    return item.getnType() == PropType::training;
}

Node* Result::createCard(const KovReward& reward, bool hasNameBar) const {
    Node* const card = Node::create();
    KovIcon* const icon = KovIcon::create();
    place(card, icon, {});
    const KovPropTemplate* const item = itemOf(reward);
    item ? icon->setPropTemplate(item) : icon->setResourse(reward.getnType(), reward.getnCount());
    icon->setCount(reward.getnCount());
    icon->setCountVisible(true);
    icon->showTips(true);
    // Resources end here without name or glow, since both depend on the item's template.
    if (!item) return card;

    if (checkIsSpecial(*item)) place(card, createLooping("TC_Get_Item", kFrameSeconds), {{}, {0.5f, 0.5f}, -10});
    if (hasNameBar) placePicture(card, "TCard_ChenZiTiao.png", {{0, -kNameBelow}});
    fitWidth(placeLabel(card, item->getsFullName(), kName, {{0, -kNameBelow}}), kNameWidth);
    return card;
}

void Result::onShowItem() {
    if (nShowIndex >= vRewardList.size()) return doBtnLayer();
    playSound(kCardSound);
    // Moved on before the card starts, since its landing calls this method for the next one.
    const size_t index = nShowIndex++;
    const std::vector<Point>& places = layout_->vCardPos;
    const KovPropTemplate* const item = itemOf(vRewardList[index]);

    Node* const card =
        createCard(vRewardList[index], vRewardList.size() == places.size() && index == layout_->withNameBar);
    card->setScale(kCardStartScale);
    place(pUILayer, card, {{kMiddle, layout_->fBoxLandY + kBodyTop}, {0, 0}, kCardZ});
    const auto landed = [this, item] {
        item && item->getnType() == PropType::soldierCard ? onSoldierCard(item->getnActionId()) : onShowItem();
    };
    // Cards beyond the layout's places land on the last one: with ten places, index 10 goes to 9.
    // A single card flies straight, without the two full turns.
    card->run(sequence({together({scaleTo(kCardSeconds, 1), rotateBy(kCardSeconds, layout_ == &kOne ? 0 : 720),
                                  moveTo(kCardSeconds, scaled(places[std::min(index, places.size() - 1)]))}),
                        call(landed)}));
}

void Result::onSoldierCard(int soldier) {
    // Observed before the layer is shown, so its message can't be missed, and dropped when it
    // comes, so that one soldier seen brings just one next card.
    notifications().observe(this, kSoldierSeen, [this](Object*) {
        notifications().remove(this, kSoldierSeen);
        onShowItem();
    });
    KovTakeCardSoldierPopLayer::show(soldier);
}

// --- the end ---

void Result::doBtnLayer() {
    const auto [aside, y] = layout_->buttons;
    const bool isTen = nBuyType == tenDrawsOf(box_);
    placeBuyButton(pUILayer, isTen, {{kMiddle + aside, y}, {0.5f, 0.5f}, kButtonZ}, [this] { onBuyAgainClick(); });
    placePriceTag(pUILayer, nBuyType, FreeLook::plain, {{kMiddle + aside, y + kPriceAbove}, {0.5f, 0.5f}, kButtonZ});
    placeButton(pUILayer, "Public_Btn_Huang_N.png", {{kMiddle - aside, y}, {0.5f, 0.5f}, kButtonZ}, text("CONFIRM"),
                kOnDrawButton, [this] { onOkBtnClick(); })
        ->SetMenuId(kConfirmGuideMenu, pUILayer);
    addChild(TouchBlock::againstDoubleTap());  // the next draw lies below the soldier's "OK"
}

void Result::onOkBtnClick() {
    // Closed before the post, because the cabinet adds no boxes while a result is on the stage.
    onClose();
    notifications().post("MSG_TCard_OnBoxRefresh");
}

void Result::onBuyAgainClick() {
    // Copied so that nothing of this layer is needed once it is closed. The true below makes a
    // refusal bring back the boxes, which were removed for this result.
    const int type = nBuyType;
    onClose();
    draws().onTakeCard_Req(type, true);
}

void Result::onClose() {
    play(UiSound::ok);
    close();
}
