/*
 * Shows the sign-in calendar and lets the player sign in for the day that is due. On a refresh
 * message refreshUI copies the manager's days into days_, remembers the due one in due_, and
 * reloads the grid, whose callback builds the cells through addItem. A tap on the due day only
 * sends the request; the outcome comes back as a success or VIP message, and the box shown for it
 * is filled from due_.
 */
#include "Classes/economy/signin/KovSignLayer.h"

#include <algorithm>
#include <utility>

#include "Classes/economy/signin/KovSignRewardPopLayer.h"
#include "Classes/economy/signin/KovSignRuleLayer.h"
#include "Classes/economy/signin/SignParts.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/lists/Grid.h"

using namespace engine;

constexpr Size kPanel{900, 548}, kFrame{912, 565};
constexpr float kMiddle = kPanel.width / 2;
constexpr Point kPanelAt{568, 10}, kFoot{0.5f, 0}, kFrameAt{kMiddle, -5}, kPlate{186, 529};
constexpr Point kTotal{kMiddle, 456}, kRules{769, 456}, kCalendar{67, 14};
constexpr Grid::Layout kDays{{770, 408}, 6, {129, 132}, {0, 10}};
constexpr Point kCorner{0, 0}, kIcon{16, 16}, kVipWords{33, 89};
constexpr Lettering kVipLetters{18, {255, 255, 255}, 2, {110, 22, 34}, -2};
constexpr float kVipWidth = 58, kVipTurn = -45;

static KovSignManager& signIns() { return *KovSignManager::sharedInstance(); }

KovSignLayer* KovSignLayer::create() { return make<KovSignLayer>(); }

bool KovSignLayer::init() {
    KovBaseView::init(KovLayerIndex::sign);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel(true);
    Node* const panel = placeNineSlice(pUILayer, "Image/Public/BG/Public_BG_TouMingDi.png", kPanel, {kPanelAt, kFoot});
    placeNineSlice(panel, "Image/Public/BG/Public_BG_JianBianDi.png", kPanel, middle());
    placeBigFrame(panel, "Image/Public/BG/Public_BG_3.png", kFrame, {kFrameAt, kFoot});
    placeNamePlate(panel, "Sign.png", {kPlate});
    totalPlate_ = placePicture(panel, "Public_V2_Frame_LanSeMingZiKuang.png", {kTotal});
    placeButton(panel, "Sign_LingQu_N.png", {kRules}, showRuleLayer);

    calendar_ = Grid::create<Node>(
        kDays, {[this] { return static_cast<int>(days_.size()); }, Node::create,
                [this](Node& cell, int index) { addItem(cell, days_[static_cast<size_t>(index)]); }});
    place(panel, calendar_, {kCalendar, kCorner});

    // Comes after the plate and the calendar are made, since refreshUI uses both.
    follow(this, {"MSG_Sign_Refresh"}, [this] { refreshUI(); });
    notifications().observe(this, "MSG_Sign_GetSuccess", [this](Object*) { showRewardLayer(); });
    notifications().observe(this, "MSG_Sign_VipLimit", [this](Object*) { showVipError(); });
    return true;
}

// --- the calendar ---

void KovSignLayer::refreshUI() {
    refreshTotalDay();
    days_ = signIns().getvDayList();
    const auto due = std::find_if(days_.begin(), days_.end(), [](const KovSignDayData& day) { return day.isDue(); });
    // Left as it was when no day is due, so the day just signed is still known when the success
    // message comes after a refresh. It is a copy, because days_ is replaced each time.
    if (due != days_.end()) due_ = *due;
    calendar_->reloadKeepingOffset();

    const auto isReached = [](const KovSignDayData& day) { return day.getnStatus() != KovSignStatus::ahead; };
    const auto reached = static_cast<int>(std::count_if(days_.begin(), days_.end(), isReached));
    // Scrolls only when the number of reached days has changed, so that another refresh doesn't
    // pull the player away from where he is. With 9 days reached, index 8 is brought into view;
    // with none, max(-1, 0) gives 0.
    if (std::exchange(reached_, reached) != reached) calendar_->bringIntoView(std::max(reached - 1, 0));
}

void KovSignLayer::refreshTotalDay() {
    totalPlate_->removeAllChildren();
    place(
        totalPlate_,
        createNumberLine(text("Sign_TotalDay_1"), signIns().getnTotalDay(), text("Sign_TotalDay_2"), kPaleBlue, kAmber),
        middle());
}

static void onItemClick() { signIns().onDoSign_Req(); }

void KovSignLayer::addItem(Node& cell, const KovSignDayData& day) {
    const KovSignData& gift = *day.getpTemplate();
    const Spot whole{kCorner, kCorner};
    cell.removeAllChildren();
    // The status number is part of the file name, so renumbering KovSignStatus would change which
    // picture is shown.
    placePicture(&cell, "Sign_State_Bg_" + std::to_string(static_cast<int>(day.getnStatus())) + ".png", whole);

    KovIcon* const icon = createGiftIcon(gift);
    place(&cell, icon, {kIcon, kCorner});
    // Only the due day's icon sends the sign-in; the others show tips instead.
    if (day.isDue())
        icon->setClickEvent(this, onItemClick);
    else
        icon->showTips(true);

    if (gift.getnHaveDouble() == 1) {
        placePicture(&cell, "Sign_State_3.png", whole);
        Node* const words =
            placeLabel(&cell, text("Sign_Vip_Label", gift.getnNeedVipLevel()), kVipLetters, {kVipWords});
        fitWidth(words, kVipWidth);
        words->setRotation(kVipTurn);
    }
    // Last, so that it lies over the icon and the VIP corner.
    if (day.getnStatus() == KovSignStatus::taken) placePicture(&cell, "Sign_State_1.png", whole);
}

// --- what opens over it ---

void KovSignLayer::showRewardLayer() {
    // Without a due day seen so far there is no gift to show.
    if (!due_) return;
    scenes().pushPopupLayer(KovSignRewardPopLayer::create(*due_, signIns().getnSuccessState()), KovAnimationType::grow);
    // A gift may come without an item, hence the null test. The card is asked for after the reward
    // popup is pushed.
    const KovPropTemplate* const item = due_->getpTemplate()->item();
    if (item && item->getnType() == PropType::soldierCard) features().soldierCard(item->getnActionId());
}

void KovSignLayer::showVipError() {
    if (due_) KovSelectBox::create(text("Sign_Vip_Error", due_->getpTemplate()->getnNeedVipLevel()), sayNotOpen);
}

void KovSignLayer::showRuleLayer() {
    play(UiSound::ok);
    scenes().pushPopupLayer(KovSignRuleLayer::create());
}
