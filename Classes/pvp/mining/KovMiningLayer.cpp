/*
 * Shows the player's mining slots as a strip of buttons and, above it, the site of the chosen
 * slot: a mine with its details, or an empty place that leads to the choice of a mine. News of
 * slots, level or VIP level runs through reloadData to switchToSlot, which draws the strip, the
 * arrows and the site anew from the manager's data. A tap on a slot or an arrow ends in
 * switchToSlot too, so what is on screen follows from vSlots and pCurrentSlot. The slots' news is
 * observed only between willShow and willHide.
 */
#include "Classes/pvp/mining/KovMiningLayer.h"

#include <algorithm>

#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/mining/KovMiningDefenceLayer.h"
#include "Classes/pvp/mining/KovMiningLogLayer.h"
#include "Classes/pvp/mining/KovMiningOtherLayer.h"
#include "Classes/pvp/mining/KovMiningRobLayer.h"
#include "Classes/pvp/mining/KovMiningSelectLayer.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/Looping.h"

using namespace engine;

constexpr Size kPanel{1077, 558}, kFrame{1092, 573}, kBar{1053, 140}, kStrip{840, 140}, kDetail{280, 230};
constexpr Spot kPanelAt{{31, 10}, {0, 0}}, kNamePlate{{180, 530}}, kLog{{84, 426}}, kLeft{{48, 236}},
    kRight{{kPanel.width - 48, 236}}, kBarAt{{kPanel.width / 2, 12}, {0.5f, 0}}, kDetailAt{{772, 300}, {0, 0}};
constexpr Point kMineAt{kPanel.width / 2, 306};
constexpr Spot kStripAt{{36, 0}, {0, 0}}, kRob{{972, 70}};  // on the bar
constexpr Spot kGet{{0, 8}, {0.5f, 0}, 1, Node::kNoTag, {0.5f, 0}};
constexpr float kDetailMargin = 18, kDetailTop = 197, kDetailPitch = 41, kBeckonSeconds = 0.5f, kPressed = 0.9f;

constexpr float kSlotPitch = 210, kSlotNameWidth = 170;
constexpr Point kFirstSlot{5, 8};
// From the middle of a slot.
constexpr Point kSlotName{0, 37}, kSlotState{0, 4}, kSlotClock{0, -34}, kSlotFinished{0, -18}, kSlotCondition{0, -32};
constexpr Size kClockBox{120, 34};
constexpr Lettering kDigging{22, kAmber}, kLimitKind{26, kOrange, 2, {67, 57, 51}, -2},
    kLimit{26, kCream, 2, {67, 57, 51}, -2}, kDetailCaption{22, {255, 255, 255}};

constexpr const char* kEmptySite = "Mine_Empty";
// The first two can open a locked slot, since a slot's limits are the level and the VIP level. The
// third tells of the mines themselves.
constexpr const char* kSlotNews[] = {"MSG_LEVEL_Update", "MSG_Recharge_VipUpdated", "MSG_Mine_SlotUpdated"};

template <class Create>
static KovMovableSprite::Handler opening(Create create, KovAnimationType animation = KovAnimationType::none) {
    // The popup is created at the tap, not with the button, so it is built from the data of that
    // moment.
    return [create, animation] {
        play(UiSound::ok);
        scenes().pushPopupLayer(create(), animation);
    };
}

KovMiningLayer* KovMiningLayer::create() { return make<KovMiningLayer>(); }

bool KovMiningLayer::init() {
    KovBaseView::init(KovLayerIndex::mining);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel();
    Node* const bg = placePicture(pUILayer, "Image/Mining/Mining_Bg.png", kPanelAt);
    placeBigFrame(bg, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kFrame, middle());
    placeNamePlate(bg, "Mining_Title.png", kNamePlate);
    // Holds whatever belongs to the chosen slot, so that a switch can clear it whole and leave the
    // frame, arrows and bar alone.
    place(bg, site_ = Node::create(), {{}, {0, 0}});

    Node* const bar = placeNineSlice(bg, "Image/Public/BG/Public_V2_XinXiKuang06.png", kBar, kBarAt);
    place(bar, scrollView = ScrollView::create(scaled(kStrip), ScrollView::Direction::horizontal), kStripAt);
    placeButton(bar, "Mining_Rob.png", kRob, opening(KovMiningOtherLayer::create));
    logButton = placeButton(bg, "Mining_Log.png", kLog, opening(KovMiningLogLayer::create));
    leftButton = placePageArrow(bg, -1, kLeft, [this] { onArrowButton(-1); });
    rightButton = placePageArrow(bg, 1, kRight, [this] { onArrowButton(1); });
    follow(this, {"MSG_Mine_LogUpdated"}, [this] { placeRedDot(logButton, mining().hasLogNotify()); });
    return true;
}

KovMiningLayer::~KovMiningLayer() {
    // showEmptySlot may run many times while the screen lives, so its animation is dropped here
    // and not with each button.
    KovAnimationManager::sharedInstance()->removeForSheet(KovAnimationManager::sheetOf(kEmptySite));
}

// Behind a formation or a battle the mines may change as often as they like.
void KovMiningLayer::willShow() {
    KovBaseView::willShow();
    for (const char* news : kSlotNews) notifications().observe(this, news, [this](Object*) { reloadData(); });
    // News that came while the screen was hidden has been missed, so the slots are read afresh on
    // every return.
    reloadData();
}

void KovMiningLayer::willHide() {
    // Takes back exactly what willShow has registered. Without this, each return would observe the
    // same news once more.
    for (const char* news : kSlotNews) notifications().remove(this, news);
    KovBaseView::willHide();
}

void KovMiningLayer::backFromBattle() {
    // Without the mining screen among the views there is nothing to return to, and neither the
    // refresh nor the message goes out.
    if (!scenes().getViewById(KovLayerIndex::mining)) return;
    scenes().popToView(KovLayerIndex::mining);
    // Not by its index, which the list below it has too.
    if (auto* rob = dynamic_cast<KovMiningRobLayer*>(scenes().getCurrentPopupLayer())) rob->close();
    mining().refreshOtherEx();
    notifications().post("MSG_Mine_CheckRobReward");
}

void KovMiningLayer::reloadData() {
    vSlots = mining().getSlots();
    // The player's choice outlasts a reload, and the first slot is taken only while there is no
    // choice. The choice is kept as a pointer, so the manager must keep its slot objects in place
    // when their mines change.
    switchToSlot(pCurrentSlot || vSlots.empty() ? pCurrentSlot : vSlots.front());
}

size_t KovMiningLayer::currentPlace() const {
    // For a slot that isn't in the list, or for null, this is vSlots.size().
    return static_cast<size_t>(std::find(vSlots.begin(), vSlots.end(), pCurrentSlot) - vSlots.begin());
}

void KovMiningLayer::switchToSlot(const KovMineSlot* slot) {
    // This must come first: showStrip marks the current slot and currentPlace looks for it.
    pCurrentSlot = slot;
    showStrip();
    const size_t at = currentPlace();
    leftButton->setVisible(at > 0);
    // The arrow to the right stops before a locked slot: with slots 0 to 2 open and 3 locked, it
    // is hidden at 2. The size is tested first, so the last slot doesn't read past the end.
    rightButton->setVisible(at + 1 < vSlots.size() && vSlots[at + 1]->isOpen());
    site_->removeAllChildren();
    // A locked slot, or none at all, leaves the site empty.
    if (slot && slot->isOpen()) slot->pMine ? showMine(*slot->pMine) : showEmptySlot();
}

// --- the strip ---

static Node* createLockedFace(const KovMineSlot& slot) {
    Sprite* const face = createPicture("Mining_Slot_Locked.png");
    // When both limits are unmet the face names the VIP level. onSlotButton tests in the same
    // order, so the refusal agrees with the face.
    const bool lacksVip = !slot.isVipValid();
    placeLine(face,
              {createLabel(text(lacksVip ? "Mining_Format_1" : "Mining_Format_3"), kLimitKind),
               createLabel(std::to_string(lacksVip ? slot.nVipLimit : slot.nLevelLimit), kLimit),
               createLabel(text("Mining_Format_2"), kLimitKind)},
              middle(kSlotCondition));
    return face;
}

static Node* createFace(const KovMineSlot& slot) {
    if (!slot.isOpen()) return createLockedFace(slot);
    Sprite* const face = createPicture(slot.pMine ? "Mining_Slot_Mining.png" : "Mining_Slot_Empty.png");
    if (!slot.pMine) return placePicture(face, "Public_V2_Func_JiaHao_Da.png", middle()), face;

    fitWidth(placeMineName(face, *slot.pMine->pTemplate, 24, middle(kSlotName)), kSlotNameWidth);
    // A finished mine needs no clock, so its face ends with the mark.
    if (slot.pMine->bFinished) return placePicture(face, "Mining_Finished.png", middle(kSlotFinished)), face;
    placeLabel(face, text("Mining_Format_14"), kDigging, middle(kSlotState));
    place(placeNineSlice(face, "Public_V2_Frame_BanKuang.png", kClockBox, middle(kSlotClock)), createClock(*slot.pMine),
          middle());
    return face;
}

// Rebuilds all the buttons, because a change of choice or of a mine alters their faces and the
// mark of selection.
void KovMiningLayer::showStrip() {
    Node* const strip = scrollView->container();
    strip->removeAllChildren();
    Point at = kFirstSlot;
    for (const KovMineSlot* slot : vSlots) {
        KovMovableSprite* const button = KovMovableSprite::create();
        button->setImage(createFace(*slot));
        button->setClickEvent(this, [this, slot] { onSlotButton(*slot); });
        place(strip, button, {at, {0, 0}});
        if (slot == pCurrentSlot) placePicture(button, "Mining_Slot_Select.png", middle({}, 1));
        at.x += kSlotPitch;
    }
    // After the loop at.x is 5 + 210 for each slot, so without the first margin five slots give
    // 1050. That is wider than the strip's 840, and the strip can scroll.
    scrollView->setInnerSize(scaled(Size{at.x - kFirstSlot.x, kStrip.height}));
}

// A locked slot is refused with its reason and never becomes the current one here. A tap on the
// chosen slot does nothing.
void KovMiningLayer::onSlotButton(const KovMineSlot& slot) {
    if (!slot.isVipValid()) {
        play(UiSound::refuse);
        KovSelectBox::showGoToVIP(text("Mining_Format_5", slot.nVipLimit));
    } else if (!slot.isLevelValid()) {
        KovWarningBox::refuse(text("Mining_Format_4", slot.nLevelLimit));
    } else if (&slot != pCurrentSlot) {
        play(UiSound::ok);
        switchToSlot(&slot);
    }
}

void KovMiningLayer::onArrowButton(int step) {
    play(UiSound::ok);
    // A step of -1 becomes the largest size_t and the sum wraps round: from 2 it gives 1, while
    // from 0 it gives a huge number that the next test rejects.
    const size_t next = currentPlace() + static_cast<size_t>(step);
    if (next >= vSlots.size()) return;
    switchToSlot(vSlots[next]);
    // An arrow can reach a slot that is out of sight.
    const float left = kSlotPitch * static_cast<float>(next);
    // The offset falls below 0 as the strip scrolls to the right. For slot 5, left is 1050 and the
    // offset must lie between -1050 and 840 - 210 - 1050 = -420, so 0 becomes -420 and the slot
    // ends at the strip's right edge. A slot already in sight lies within its range, and the strip
    // stays where it is.
    const float inSight =
        std::clamp(scrollView->contentOffset().x, scaled(-left), scaled(kStrip.width - kSlotPitch - left));
    scrollView->setContentOffset({inSight, 0});
}

// --- the chosen slot ---

void KovMiningLayer::showEmptySlot() {
    KovMovableSprite* const button = KovMovableSprite::create();
    Sprite* const beckoning = createLooping(kEmptySite, kBeckonSeconds);  // first: it loads the other look too
    Node* const pressed = Node::create();
    // The pressed look has the size of the normal one, so its smaller picture shrinks towards the
    // middle of the button.
    pressed->setContentSize(beckoning->contentSize());
    placePicture(pressed, "Mine_Empty_2.png", middle())->setScale(kPressed);
    button->setImage(beckoning, pressed);
    button->setClickEvent(
        this, opening([id = pCurrentSlot->nId] { return KovMiningSelectLayer::create(id); }, KovAnimationType::grow));
    place(site_, button, {kMineAt});
}

// A finished mine carries a button to fetch it, while one still being dug is itself the button to
// its defence. Both handlers copy an id, because the server's next list may replace the mine
// object before the tap.
void KovMiningLayer::showMine(const KovMine& mine) {
    const std::string picture = pictureOf(*mine.pTemplate);
    if (mine.bFinished) {
        placeButton(placePicture(site_, picture, {kMineAt}), "Mining_Get_N.png", kGet, [id = mine.sId] {
            play(UiSound::ok);
            mining().fetchMine(id);
        });
    } else {
        placeButton(site_, picture, {kMineAt},
                    opening([id = pCurrentSlot->nId] { return KovMiningDefenceLayer::create(id); }));
    }
    showDetail(mine);
}

void KovMiningLayer::showDetail(const KovMine& mine) {
    Node* const detail = placeNineSlice(site_, "Image/Public/BG/Public_ZongSeXinXiKuang.png", kDetail, kDetailAt);
    const auto caption = [](const char* id) { return createLabel(text(id), kDetailCaption); };
    // Rows count downwards from 197 in steps of 41, so row 3 stands at 74. The output stands at
    // 1.9, a little nearer to its caption than a full row.
    const auto row = [](float number) { return Spot{{kDetailMargin, kDetailTop - kDetailPitch * number}, {0, 0.5f}}; };
    const KovMineTemplate& kind = *mine.pTemplate;
    // Each line is held to 280 - 2 * 18 = 244, as long names or large numbers could otherwise
    // leave the box.
    for (Node* line : {
             placeLine(detail,
                       {caption("Mining_Format_20"), createSign(kind.reward.getIcon()), createNumber(mine.nOutput)},
                       row(0)),
             placeLine(detail, {caption("Mining_Format_21")}, row(1)),
             placeLine(detail, hourlyOutput(mine), {{kDetail.width / 2, row(1.9f).at.y}}),
             placeLine(detail, {caption("Mining_Format_22"), createClock(mine)}, row(3)),
             placeLine(detail, {caption("Mining_Format_23"), createLabel(kind.sExtra, kMineValue)}, row(4)),
         })
        fitWidth(line, kDetail.width - 2 * kDetailMargin);
}
