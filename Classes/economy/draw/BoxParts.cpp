/*
 * Makes parts for the draw screens: looks, price tags, the state of free draws, hot items, buy
 * buttons and the claw. Price tags, free states and hot items are placed once and then follow a
 * message; at each one they read draws() anew and refill themselves, so callers need not refresh
 * them. placeClaw() differs: it plays once and reports its end through a callback.
 */
#include "Classes/economy/draw/BoxParts.h"

#include <algorithm>

#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"
#include "common.pb.h"
#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "engine/skeleton/Skeleton.h"

using namespace engine;

constexpr float kCoinScale = 0.4f, kCoinWidth = 44, kTagHeight = 30, kHotScale = 0.54f;
constexpr Point kBuyWords{-16, 0};  // from the middle; the button's picture has cards on the right
constexpr size_t kHotDayPlaces = 3;
constexpr int kClawZ = -100;
constexpr float kWithoutClawSeconds = 0.4f;

constexpr Lettering kPrice{24, kCream}, kFreePlain{24, {210, 210, 210}}, kFreeUnderlined{24, {255, 200, 64}},
    kFreeState{20, {210, 210, 210}};

// In the order of KovBoxType's values, because lookOf() uses the value as index; a new box type
// needs its row at the matching place.
constexpr BoxLook kLooks[] = {
    {"TCard_YelloNewBox.png", "TakeCard_IconYello.png", "TakeCard_InfoBgYellow.png", "TakeCard_ArrowYellow.png",
     "TakeCard_ShuZhiKuangYellow.png", "TakeCard_BottomYellow.png", "TCard_YellowBox_Header.png",
     "TCard_YellowBox_Body.png", Color{83, 60, 36}},
    {"TCard_BlueNewBox.png", "TakeCard_IconBlue.png", "TakeCard_InfoBgBlue.png", "TakeCard_ArrowBlue.png",
     "TakeCard_ShuZhiKuangBlue.png", "TakeCard_BottomBlue.png", "TCard_BlueBox_Header.png", "TCard_BlueBox_Body.png",
     Color{43, 55, 92}},
    {"TCard_RedNewBox.png", "TakeCard_IconRed.png", "TakeCard_InfoBgRed.png", "TakeCard_ArrowRed.png",
     "TakeCard_ShuZhiKuangRed.png", "TakeCard_BottomRed.png", "TCard_RedBox_Header.png", "TCard_RedBox_Body.png",
     Color{96, 41, 35}},
};

const BoxLook& lookOf(KovBoxType box) { return kLooks[static_cast<size_t>(box)]; }

// --- price and free draws ---

static void fillPriceTag(Node* tag, const KovLotteryData& row, FreeLook free) {
    // Runs again at each message, so the old coin and words must go first.
    tag->removeAllChildren();
    const char* const coin =
        row.getnGoodCurrencyType() == RuvEntity::Coin ? "Public_V2_Func_MeiYuan.png" : "Public_V2_Func_HuangJin.png";
    placePicture(tag, coin, {{0, kTagHeight / 2}, {0, 0.5f}})->setScale(kCoinScale);

    const Spot spot{{kCoinWidth, kTagHeight / 2}, {0, 0.5f}};
    Label* words = nullptr;
    if (free == FreeLook::never || !row.isFree()) {
        words = placeLabel(tag, std::to_string(row.getnGoodPrice()), kPrice, spot);
    } else if (free == FreeLook::plain) {
        words = placeLabel(tag, text("TCard_Free"), kFreePlain, spot);
    } else {
        words = placeLabel(tag, text("TCard_Free"), kFreeUnderlined, spot);
        // Centred on the words: with a text 60 wide, x is 44 + 60 / 2 = 74.
        placePicture(tag, "TCard_FreeLine.png", {{kCoinWidth + designSize(words).width / 2, 2}});
    }
    // The tag is as wide as coin and words together, so it can be set only after the words are
    // made: 44 + 60 gives 104.
    tag->setContentSize(scaled(Size{kCoinWidth + designSize(words).width, kTagHeight}));
}

void placePriceTag(Node* parent, int type, FreeLook free, const Spot& spot) {
    Node* const tag = Node::create();
    follow(tag, {"MSG_TCard_OnRedPoint"}, [tag, type, free] {
        // Without a row the tag keeps what it showed before.
        if (const KovLotteryData* const row = draws().getLotteryConfigByType(type)) fillPriceTag(tag, *row, free);
    });
    place(parent, tag, spot);
}

static std::string freeStateOf(KovBoxType box) {
    const KovLotteryData* const row = draws().getLotteryConfigByType(oneDrawOf(box));
    if (!row) return "";
    const bool isDaily = box == KovBoxType::yellow;
    // Only the yellow box counts its free draws; for the others a free draw leaves the line empty.
    if (row->isFree()) return isDaily ? text("TCard_FreeCount", row->getnRemainCount(), row->getnFreeCount()) : "";
    // Asked before the time, so that a used-up day shows this text instead of a countdown.
    if (isDaily && row->getnRemainCount() == 0) return text("TCard_NotFree_Today");
    const int seconds = row->getnRemianTime();
    // 3725 seconds come out as 1, 2 and 5.
    return text("TCard_FreeTime", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

void placeFreeState(Node* parent, KovBoxType box, const Spot& spot) {
    Label* const label = placeLabel(parent, "", kFreeState, spot);
    const auto show = [label, box] { label->setText(freeStateOf(box)); };
    // The manager keeps the time; this clock ticks right after its own, and only has the label look again.
    follow(label, {"MSG_TCard_OnRedPoint"}, [label, box, show, clock = Ref<KovCountDown>(KovCountDown::create())] {
        const KovLotteryData* const row = draws().getLotteryConfigByType(oneDrawOf(box));
        // The lambda's Ref keeps the clock alive between messages. Each message starts it again
        // with the time now left, or with 0 if the row is lacking.
        clock->start(row ? row->getnRemianTime() : 0, 1, label, [show](int) { show(); });
        // Shows the new state at once instead of at the next tick.
        show();
    });
}

// --- hot items ---

static void placeHotItem(Node* parent, int itemId, Point at) {
    const KovPropTemplate* const item = KovPropManager::sharedInstance()->getPropTemplateById(itemId);
    // The place stays empty, and the other icons keep theirs.
    if (!item) return logInfo("there is no hot item %d to show", itemId);
    KovIcon* const icon = createItemIcon(item, kHotScale);
    icon->showTips(true);
    place(parent, icon, {at});
}

void placeHotItems(Node* parent, Point ofTheWeek, Point ofTheDay, float step) {
    Node* const icons = Node::create();
    parent->addChild(icons);
    follow(icons, {"MSG_TCard_OnBoxRefresh"}, [=] {
        icons->removeAllChildren();
        placeHotItem(icons, draws().getnHotWeekItem(), ofTheWeek);
        const std::vector<int>& items = draws().getvHotDayItemList();
        const size_t count = std::min(items.size(), kHotDayPlaces);
        // Centres the icons on ofTheDay.x: around 300 with step 100, three stand at 200, 300 and
        // 400, two at 250 and 350. The count turns to float before 1 is taken off, since an
        // unsigned 0 would wrap round.
        const float first = ofTheDay.x - step * (static_cast<float>(count) - 1) / 2;
        for (size_t i = 0; i < count; ++i)
            placeHotItem(icons, items[i], {first + step * static_cast<float>(i), ofTheDay.y});
    });
}

// --- the rest ---

KovMovableSprite* placeBuyButton(Node* parent, bool isTen, const Spot& spot, std::function<void()> clicked) {
    KovMovableSprite* const button =
        placeButton(parent, isTen ? "Public_Btn_GouMaiShiCi_N.png" : "Public_Btn_GouMaiYiCi_N.png", spot,
                    text(isTen ? "TCard_BuyTen" : "TCard_BuyOne"), kOnDrawButton, std::move(clicked));
    moveCaption(*button, kBuyWords);
    return button;
}

Node* placeClaw(Node* parent, const char* animation, Point at, std::function<void()> ended) {
    Skeleton* const figure =
        Skeleton::create("Image/TakeCard/chouqian.json", "Image/TakeCard/chouqian.atlas", scaled(1));
    // If the skeleton can't be made, an empty node takes its place, so that the caller still gets
    // something to hold.
    Node* const claw = figure ? figure : Node::create();
    // `ended` is due either way: at the end of the animation, or after 0.4 seconds if figure or
    // animation is lacking, so a caller that waits for it isn't stuck over a missing picture. Just
    // one branch runs, so `ended` is moved from once.
    if (figure && figure->setAnimation(0, animation, false))
        figure->onEnd = [then = std::move(ended)](int, const std::string&) { then(); };
    else
        claw->run(sequence({delay(kWithoutClawSeconds), call(std::move(ended))}));
    place(parent, claw, {at, {0, 0}, kClawZ});
    return claw;
}
