/*
 * Runs the cabinet screen with its boxes, sliding claws and lights. init draws only the scenery;
 * onEnter listens for messages and then asks the manager for the hot items, and boxes appear once
 * the answer, or a message in its place, reaches onRefresh. A draw's reward takes all boxes away
 * and pushes the result layer, which posts the refresh for new ones when it is confirmed. So
 * boxes_ tells whether the cabinet is filled, and result_ keeps it from being filled too early.
 */
#include "Classes/economy/draw/KovTakeCardLayer.h"

#include <utility>
#include <vector>

#include "Classes/Network/Request.h"
#include "Classes/economy/draw/BoxParts.h"
#include "Classes/economy/draw/KovTakeCardBoxLayer.h"
#include "Classes/economy/draw/KovTakeCardPopLayer.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "engine/actions/Action.h"
#include "engine/base/Notifications.h"
#include "engine/nodes/ClipNode.h"
#include "msgcode.pb.h"

using namespace engine;

constexpr Size kCabinet{1017, 566}, kWindow{993, 508};
constexpr Point kCabinetAt{(1136 - kCabinet.width) / 2, 12}, kWindowAt{12, 12};
constexpr float kMiddle = kCabinet.width / 2;
constexpr float kBeamY = 484, kBulbsY = 540, kBulbsAside = 286, kFadeSeconds = 0.15f, kLitSeconds = 0.4f;
constexpr float kBoxY = 20, kStepOfTwo = 350, kStepOfThree = 312;
constexpr float kPawY = 400, kPawStart = -120, kPawEnd = 1155, kPawSpeed = 40, kPawsAt[] = {0, 140, 470};
constexpr int kBeamZ = 1;  // over the claws, under the tutorial's hints

namespace {

// A small claw that slides along the beam, out of the window and in again.
class KovDecPawSprite : public Node {
public:
    bool init() {
        placePicture(this, "TCard_XiaoGuaZi.png", {{0, 0}, {0, 0}});
        return true;
    }

    void onMoveAction() {
        const Point from = position(), to{scaled(kPawEnd), from.y};
        const auto again = [this, from] {
            // The window spans x from 12 to 12 + 993 = 1005 in the container, so the jump from
            // 1155 back to -120 happens beyond its edges.
            setPosition(scaled(kPawStart), from.y);
            onMoveAction();
        };
        // The time follows from the distance, to hold one speed and with it the gaps between the
        // claws: a first run from 0 takes 1155 / 40 = 28.9 seconds, a later one from -120 takes
        // 1275 / 40 = 31.9.
        run(sequence({moveTo((to.x - from.x) / scaled(kPawSpeed), to), call(again)}));
    }
};

}  // namespace

KovTakeCardLayer* KovTakeCardLayer::create() { return make<KovTakeCardLayer>(); }

bool KovTakeCardLayer::init() {
    KovBaseView::init(KovLayerIndex::takeCard);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel();
    initBG();
    return true;
}

void KovTakeCardLayer::onEnter() {
    KovBaseView::onEnter();
    notifications().observe(this, "MSG_TCard_OnCheckClick", [this](Object*) { toNormal(); });
    observeWhileShown(this, "MSG_TCard_OnGetReward", [this](Object*) { showRewardPopLayer(); });
    notifications().observe(this, "MSG_TCard_OnBoxRefresh", [this](Object*) { onRefresh(); });
    notifications().observe(this, "MSG_Recharge_VipUpdated", [this](Object*) {
        // An empty cabinet is left alone, since onRefresh reads the new level when it fills it.
        if (!boxes_.empty()) addBox();
    });

    // These wait until the manager has had the message. An answer that is lost with the line, or can't be read, must
    // not leave the cabinet empty.
    for (const auto news : {RuvEntity::GLOB_STC_NEWDAY, RuvEntity::CRT_STC_SendInfoFinish})
        observe(this, news, [this] { run(call([] { draws().onTakeCardHotItem_Req(); })); });
    for (const auto answer : {RuvEntity::CARDLOTTERY_STC_HOTRESPONSE, RuvEntity::CARDLOTTERY_STC_DRAWRESPOSNE})
        observe(this, answer, [this] { run(call([this] { onRefresh(); })); });

    draws().openBox(KovBoxType::none);  // one that is open in a cabinet below would close again here at once
    // Comes after the observers: with the day's items known, the manager posts the refresh right
    // away, and nobody would hear it.
    draws().onTakeCardHotItem_Req();
}

void KovTakeCardLayer::onExit() {
    stopListening(this);
    draws().setnCurrentBox(KovBoxType::none);
    KovBaseView::onExit();
}

// Every other bulb is lit in turn.
static void addRunningLights(Node* cabinet) {
    for (const float x : {kMiddle - kBulbsAside, kMiddle + kBulbsAside}) {
        Node* const odd = placePicture(cabinet, "TCard_Bulbs_1.png", {{x, kBulbsY}});
        Node* const even = placePicture(cabinet, "TCard_Bulbs_2.png", {{x, kBulbsY}});
        even->setOpacity(0);
        odd->run(
            forever(sequence({fadeOut(kFadeSeconds), delay(kLitSeconds), fadeIn(kFadeSeconds), delay(kLitSeconds)})));
        even->run(
            forever(sequence({fadeIn(kFadeSeconds), delay(kLitSeconds), fadeOut(kFadeSeconds), delay(kLitSeconds)})));
    }
}

void KovTakeCardLayer::initBG() {
    Node* const pBackground = placePicture(pUILayer, "Image/TakeCard/TCard_Bg.png", {kCabinetAt, {0, 0}});
    Node* const window = ClipNode::create(scaled(kWindow));
    place(pBackground, window, {kWindowAt, {0, 0}});
    // Shifted back by the window's offset, so that positions in it count from the cabinet's
    // corner.
    place(window, pBoxContainer = Layer::create(scaled(kCabinet)), {Point{} - kWindowAt, {0, 0}});
    placePicture(pBoxContainer, "TCard_HengLiang.png", {{kMiddle, kBeamY}, {1, 0}, kBeamZ});
    placePicture(pBoxContainer, "TCard_HengLiang.png", {{kMiddle, kBeamY}, {0, 0}, kBeamZ})->setFlippedX(true);
    // On the background, because the bulbs at y 540 lie above the window's top, 12 + 508 = 520,
    // and would be clipped.
    addRunningLights(pBackground);
}

void KovTakeCardLayer::onRefresh() {
    if (!std::exchange(bDecorated, true)) {
        for (const float x : kPawsAt) {
            auto* const paw = make<KovDecPawSprite>();
            place(pBoxContainer, paw, {{x, kPawY}, {0, 0}});
            paw->onMoveAction();
        }
    }
    // The answer to a draw leads here too, while its result is on the stage; boxes must not return
    // before that has closed.
    const bool showsResult = result_ && result_->isOnStage();
    if (boxes_.empty() && !showsResult) addBox();
}

static bool hasVipBox() {
    return KovRechargeManager::sharedInstance()->getnVipCurrentLevel() >=
           KovJsonManager::getGlobalConfig("VipLotteryShowLevel").i();
}

// Those that stand only make room for a third: one may be open, or a draw on its way.
void KovTakeCardLayer::addBox() {
    std::vector<KovBoxType> types{KovBoxType::yellow, KovBoxType::blue};
    if (hasVipBox()) types.push_back(KovBoxType::vip);
    const float step = hasVipBox() ? kStepOfThree : kStepOfTwo;
    // Centres the row: two boxes have their middles at 508.5 - 175 = 333.5 and 683.5, three at
    // 196.5, 508.5 and 820.5. Each is then placed by its left edge, 140 further left.
    float x = kMiddle - step * static_cast<float>(types.size() - 1) / 2;
    for (const KovBoxType type : types) {
        const Point at{x - kBoxMiddle, kBoxY};
        KovTakeCardBoxLayer*& box = boxes_[type];
        if (box)
            box->setPosition(scaled(at));
        else
            place(pBoxContainer, box = KovTakeCardBoxLayer::create(type), {at, {0, 0}});
        x += step;
    }
}

void KovTakeCardLayer::toNormal() {
    // Nothing is found when no box was open before, or when the boxes have left for a result.
    const auto previous = boxes_.find(draws().getnPreBox());
    if (previous != boxes_.end()) previous->second->toNormal();
}

void KovTakeCardLayer::showRewardPopLayer() {
    for (const auto& [type, box] : std::exchange(boxes_, {})) box->removeFromParent();
    draws().setnCurrentBox(KovBoxType::none);
    KovTakeCardPopLayer* const result = KovTakeCardPopLayer::create();
    result_ = result;
    scenes().pushPopupLayer(result);
}
