/*
 * Builds the view of one soldier and keeps it current. The view stores a guid instead of a
 * pointer, and soldier() looks him up again when a tap or an answer comes in. init() lays out the
 * panel before the first refreshUI(), which fills the parts made there, and subscribes to the
 * answers last. While pUILayer is hidden, changes merely set isStale_, and willShow() makes up for
 * them. The arrows change the guid and run the same refresh.
 */
#include "Classes/commander/soldiers/KovSoldierInfoLayer.h"

#include <algorithm>

#include "Classes/commander/soldiers/SoldierEffects.h"
#include "Classes/commander/soldiers/SoldierPages.h"
#include "Classes/commander/soldiers/SoldierPanel.h"
#include "Classes/commander/soldiers/StarBar.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/widgets/KovFilterSprite.h"

using namespace engine;

// The frame is 12 larger than the panel both ways, so when centred on it, it juts out by 6 on each
// side.
constexpr Size kPanel{648, 556}, kFrame{660, 568}, kButtonBar{580, 104};
constexpr Spot kPanelAt{{20, 9}, {0, 0}}, kPages{{695, 9}, {0, 0}};

// On the left panel.
constexpr Spot kPlate{{188, 508}, {0, 0}}, kSoldier{{34, 182}, {0, 0}}, kButtonBarAt{{34, 14}, {0, 0}},
    kBarHolder{{324, 150}}, kBook{{158, 150}}, kPlus{{484, 150}};
constexpr float kBookScale = 0.7f;
constexpr Point kFirstButton{120, 64};
// The four buttons stand at x = 120, 256, 392 and 528; captions fitted to 124 leave 12 of the step
// free between neighbours.
constexpr float kButtonStep = 136, kCaptionWidth = 124;
constexpr Spot kCaption{{0, 2}, {0.5f, 0}, 1, Node::kNoTag, {0.5f, 0}};
constexpr Lettering kCaptionLetters{22, {255, 255, 255}};

constexpr Point kLeftArrow{38, 349}, kRightArrow{650, 349};

KovSoldierInfoLayer* KovSoldierInfoLayer::create(const std::string& guid, std::vector<std::string> guids) {
    return make<KovSoldierInfoLayer>(guid, std::move(guids));
}

bool KovSoldierInfoLayer::init(const std::string& guid, std::vector<std::string> guids) {
    sInstanceId = guid;
    vInstanceIds = std::move(guids);
    // The guid has to be set first, because soldier() searches by it. The dereference further down
    // relies on this test.
    if (!soldier()) return false;

    KovBaseView::init(KovLayerIndex::soldierInfo);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel(true);
    initBG();
    refreshUI(*soldier());
    observeAnswers();
    return true;
}

KovArms* KovSoldierInfoLayer::soldier() const {
    return KovProtagonistManager::sharedInstance()->GetArmsByInstanceId(sInstanceId);
}

std::function<void()> KovSoldierInfoLayer::onSoldier(Handler handler) {
    // The lookup happens at the call, not when the callback is made, so a button follows the
    // arrows to whoever is shown by then.
    return [this, handler] {
        if (KovArms* const shown = soldier()) (this->*handler)(*shown);
    };
}

void KovSoldierInfoLayer::initBG() {
    Node* const panel =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_JianBianDi_DiBaoHeDu.png", kPanel, kPanelAt);
    placeNamePlate(placeBigFrame(panel, "Image/Public/BG/Public_BG_3.png", kFrame, middle()), "Army.png", kPlate);
    place(panel, pEquipPanel = SoldierPanel::create([this](int slot) { onEquipmentClick(slot); }), kSoldier);

    place(placePicture(panel, "Army_ProgressHeiDi.png", kBarHolder), pStarBar = StarBar::create(), middle());
    placePicture(panel, "Public_V2_Func_XunLianShu.png", kBook)->setScale(kBookScale);
    placeButton(panel, "Public_V2_Btn_JiaHao_ShengJi_N.png", kPlus,
                onSoldier(&KovSoldierInfoLayer::onXunLianShuAddBtnClick));
    initBtn(panel);
    if (!vInstanceIds.empty()) initLeftRightBtn();

    place(pUILayer, pages_ = SoldierPages::create(), kPages);
    // SoldierEffects aims with the coordinates of SoldierPanel, so both need the same origin: {20
    // + 34, 9 + 182} = {54, 191}.
    place(pUILayer, effects_ = SoldierEffects::create(), {kPanelAt.at + kSoldier.at});
}

void KovSoldierInfoLayer::initBtn(Node* panel) {
    placeNineSlice(panel, "Image/Public/BG/Public_V2_XinXiKuang06.png", kButtonBar, kButtonBarAt);
    Point at = kFirstButton;
    // Captured by reference, `at` moves on with each call, so the order of the calls below is the
    // order on the bar.
    const auto add = [&](const char* picture, const char* caption, Handler handler, int guideMenu = 0) {
        KovMovableSprite* const button = placeButton(panel, picture, {at}, onSoldier(handler));
        fitWidth(placeLabel(button, text(caption), kCaptionLetters, kCaption), kCaptionWidth);
        button->SetMenuId(guideMenu, pUILayer);
        at.x += kButtonStep;
        return button;
    };
    pQualityUpButton =
        add("Army_Btn_TiShengPinZhi_N.png", "SINFO_Ranks", &KovSoldierInfoLayer::onQualityUpBtnClick, 1340019);
    pStarUpButton = add("Army_Btn_TiShengJunXian_N.png", "SINFO_Star", &KovSoldierInfoLayer::onStarUpBtnClick);
    add("Army_Btn_ShengJi_N.png", "SINFO_Level", &KovSoldierInfoLayer::onLevelUpBtnClick, 1340065);
    pRetireButton = add("Army_Btn_TuiWu_N.png", "SINFO_Veterans", &KovSoldierInfoLayer::onRetiredBtnClick);
}

void KovSoldierInfoLayer::initLeftRightBtn() {
    placePageArrow(pUILayer, -1, {kLeftArrow}, [this] { turnPage(-1); });
    placePageArrow(pUILayer, 1, {kRightArrow}, [this] { turnPage(1); });
}

void KovSoldierInfoLayer::turnPage(int by) {
    // The shown guid stays in the list even if he has retired: it marks the place to page from,
    // and it keeps count from reaching zero, which the remainder below could not take.
    const auto isGone = [this](const std::string& guid) { return guid != sInstanceId && hasRetired(guid); };
    vInstanceIds.erase(std::remove_if(vInstanceIds.begin(), vInstanceIds.end(), isGone), vInstanceIds.end());
    const auto count = static_cast<std::ptrdiff_t>(vInstanceIds.size());
    const std::ptrdiff_t index =
        std::find(vInstanceIds.begin(), vInstanceIds.end(), sInstanceId) - vInstanceIds.begin();
    // Adding count keeps the sum from going negative. With three guids, a step back from index 0
    // gives (0 + 3 - 1) % 3 = 2, and a step on from index 2 gives (2 + 3 + 1) % 3 = 0.
    sInstanceId = vInstanceIds[static_cast<size_t>((index + count + by) % count)];
    // Texts still waiting tell of the soldier who has just been left.
    effects_->dropWaitingTexts();
    if (KovArms* const next = soldier()) refreshUI(*next);
}

void KovSoldierInfoLayer::willShow() {
    KovBaseView::willShow();
    if (isStale_ && soldier()) refreshUI(*soldier());
}

void KovSoldierInfoLayer::refreshUI(KovArms& soldier) {
    // One assignment both notes a missed refresh and clears the note once the view is visible, so
    // callers need not reset it.
    isStale_ = !pUILayer->isVisible();
    if (isStale_) return;
    pEquipPanel->initEquipLayer(soldier, pUILayer);
    pStarBar->show(soldier);
    showButtons(soldier);
    pages_->show(soldier);
}

void KovSoldierInfoLayer::onPropUpdate(KovArms& soldier) {
    // A visible update leaves isStale_ as it is, since it redraws just the stars and buttons and
    // can't stand in for a full refresh.
    if (!pUILayer->isVisible()) return void(isStale_ = true);
    pStarBar->show(soldier);
    showButtons(soldier);
}

void KovSoldierInfoLayer::showButtons(KovArms& soldier) {
    // One result decides both the grey and the red dot, so they can't contradict each other. The
    // tap handlers test the conditions again and tell the player why something is refused.
    const bool mayRise = wearsAll(soldier) && hasNextQuality(soldier);
    setGrey(*pQualityUpButton, !mayRise);
    setGrey(*pStarUpButton, !mayGainStar(soldier));
    setGrey(*pRetireButton, !mayRetire(soldier));
    placeRedDot(pQualityUpButton, mayRise);
}
