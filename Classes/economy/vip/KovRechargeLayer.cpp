/*
 * Builds both tabs at once and switches between them by visibility alone. The nodes of each tab
 * are collected in a list, and showTab() shows one list and hides the other. The level above the
 * tabs is redrawn from the recharge manager on each VIP update, which also turns the privileges to
 * the player's level.
 */
#include "Classes/economy/vip/KovRechargeLayer.h"

#include "Classes/economy/vip/KovRechargeGoodsLayer.h"
#include "Classes/economy/vip/KovRechargePrivilegeLayer.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/widgets/FillBar.h"

using namespace engine;

constexpr Size kSize{920, 540}, kFrameSize{940, 560}, kGoodsSize{670, 398}, kPrivilegesSize{880, 398};
constexpr Point kPanelFromMiddle{0, -35};
// Measured from the panel's lower left corner. Both tabs start at kTab and both buttons sit at
// kTabButton, so the two sets must not show together.
constexpr Spot kCorner{{0, 0}, {0, 0}}, kTab{{20, 16}, {0, 0}}, kAd{{700, 16}, {0, 0}}, kVipPanel{{0, 416}, {0, 0}};
constexpr Spot kNamePlate{{240, 542}}, kTabButton{{800, 462}};
constexpr Point kTabButtonWords{-16, 0};

// On the panel of the level.
constexpr Spot kWayGround{{24, 44}, {0, 0}}, kLevel{{84, 64}}, kBar{{24, 6}, {0, 0}};
constexpr Point kWayAt{156, 63};
constexpr float kWordGap = 7, kGoldScale = 0.33f;
constexpr const char* kFilling = "Image/Public/Public_V2_ProBar_Chang_HuangTiao_VIP.png";
constexpr FillBar::Look kBarLook{"Image/Public/Public_V2_ProBar_Chang_Di_VIP.png", kFilling, kFilling};

constexpr Lettering kButtonLetters{26, kDarkBrown}, kLevelLetters{36, {255, 237, 117}, 3, {77, 44, 48}, -3},
    kWayLetters{22, {191, 191, 191}}, kNextLevelLetters{30, {255, 255, 255}};

static std::string nameOf(int level) { return "VIP." + std::to_string(level); }

// The words stand left of the picture's sign.
static Node* placeTabButton(Node* panel, const char* picture, const std::string& words, std::function<void()> clicked) {
    KovMovableSprite* const button = placeButton(panel, picture, kTabButton, words, kButtonLetters, std::move(clicked));
    moveCaption(*button, kTabButtonWords);
    return button;
}

KovRechargeLayer* KovRechargeLayer::create() { return make<KovRechargeLayer>(); }

// Switches through the button's own handler, so opening on the privileges also plays its sound.
KovRechargeLayer* KovRechargeLayer::createVipLayer() {
    KovRechargeLayer* const view = create();
    view->onPrivilegeButton();
    return view;
}

bool KovRechargeLayer::init() {
    KovBaseView::init(KovLayerIndex::recharge);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel();
    Node* const panel =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_Diban_JianBianDi_VIP.png", kSize, middle(kPanelFromMiddle));
    placeBigFrame(panel, "Image/Public/BG/Public_V2_DiBan_KuangJianHua_VIP.png", kFrameSize, middle());
    // Holds nothing but the level's parts, so that onVipUpdate() can clear it without touching the
    // tabs.
    vipLayer = Node::create();
    place(panel, vipLayer, kVipPanel);
    Node* const plate = placePicture(panel, "Public_V2_Frame_MingPai_VIP.png", kNamePlate);

    const char* const kTabGround = "Image/Public/BG/Public_V2_XinXiKuang07.png";
    Node* const rechargeBg = placeNineSlice(panel, kTabGround, kGoodsSize, kTab);
    place(rechargeBg, KovRechargeGoodsLayer::create(), kCorner);
    // Whatever belongs to one tab alone must be in its list, or it stays visible on the other one
    // too. The title hangs on the shared name plate and therefore has to be listed by itself.
    goodsTab_ = {rechargeBg, placePicture(plate, "Recharge_Title.png", middle()),
                 placePicture(panel, "i18n/Image/Recharge/Recharge_Ad.png", kAd),
                 placeTabButton(panel, "Public_V2_Btn_ChaKan_N.png", text("Recharge_Button_2"),
                                [this] { onPrivilegeButton(); })};

    Node* const privilegeBg = placeNineSlice(panel, kTabGround, kPrivilegesSize, kTab);
    privileges_ = KovRechargePrivilegeLayer::create();
    place(privilegeBg, privileges_, kCorner);
    privilegesTab_ = {privilegeBg, placePicture(plate, "VIP_Title.png", middle()),
                      placeTabButton(panel, "Public_V2_Btn_ChongZhi_N.png", text("Recharge_Button_1"),
                                     [this] { onRechargeButton(); })};

    // Up to here the parts of both tabs are visible; this leaves the goods.
    showTab(true);
    // The handler uses vipLayer and privileges_, so both have to exist by now.
    follow(this, {"MSG_Recharge_VipUpdated"}, [this] { onVipUpdate(); });
    return true;
}

// --- the tabs ---

void KovRechargeLayer::onRechargeButton() {
    play(UiSound::ok);
    showTab(true);
}

void KovRechargeLayer::onPrivilegeButton() {
    play(UiSound::ok);
    showTab(false);
}

void KovRechargeLayer::showTab(bool isGoods) {
    for (Node* part : goodsTab_) part->setVisible(isGoods);
    for (Node* part : privilegesTab_) part->setVisible(!isGoods);
}

// --- the level ---

void KovRechargeLayer::onVipUpdate() {
    const KovRechargeManager& recharge = *KovRechargeManager::sharedInstance();
    const int level = recharge.getnVipCurrentLevel();
    vipLayer->removeAllChildren();
    FillBar* const bar = FillBar::create(kBarLook);
    place(vipLayer, bar, kBar);
    // No experience left to reach means the highest level: the bar shows words instead of figures,
    // and there is no way to a next level.
    if (recharge.getnVipMaxExp() == 0) {
        bar->showEnough(text("Recharge_VipMax"));
    } else {
        // The bar counts from the first purchase on, the server from the level's beginning.
        const long long before = recharge.getTotalExpByLevel(level);
        // If the levels up to here took 1000, and the player has 200 of the 500 for the next, the
        // bar shows 1200 / 1500 and the way says 300. The sums are made in long long and narrowed
        // by bounded() afterwards.
        const int has = bounded(before + recharge.getnVipCurrentExp()),
                  needs = bounded(before + recharge.getnVipMaxExp());
        bar->show(has, needs, std::to_string(has) + " / " + std::to_string(needs));
        // 1LL and 0LL widen the sums, so that they can't overflow an int before bounded() sees
        // them.
        showWayTo(bounded(level + 1LL), bounded(0LL + needs - has));
    }
    placeLabel(vipLayer, nameOf(level), kLevelLetters, kLevel);
    // Leaves the page that the player had leafed to, if it was another one, and returns to his own
    // level.
    privileges_->setLevel(level);
}

void KovRechargeLayer::showWayTo(int level, int gold) {
    placePicture(vipLayer, "Vip_Bg.png", kWayGround);
    // One line made of words, the gold still needed, the sign of gold, more words and the next
    // level's name.
    const Pieces way{createLabel(text("Recharge_Tips_1"), kWayLetters), createLabel(std::to_string(gold), kWayLetters),
                     createSign("Public_V2_Func_HuangJin.png", kGoldScale),
                     createLabel(text("Recharge_Tips_2"), kWayLetters), createLabel(nameOf(level), kNextLevelLetters)};
    // Anchored at its left end, so a longer number pushes the rest to the right.
    placeLine(vipLayer, way, {kWayAt, {0, 0.5f}}, kWordGap);
}
