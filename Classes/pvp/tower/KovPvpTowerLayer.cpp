/*
 * Shows the tower as a scrolling map of fields, each with a building to fight at and a box to
 * open, and walks the player's figure between them. The manager knows where the player should be;
 * the layer remembers where the map shows him, and updateStatus() compares the two and starts a
 * walk when they differ. A won fight leads from the building to the box, a fetched reward from the
 * box to the next building. The remembered place changes only when a walk ends or the map is
 * built, and taps are checked against it.
 */
#include "Classes/pvp/tower/KovPvpTowerLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/economy/shop/KovShop.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/pvp/tower/KovFieldDataLayer.h"
#include "Classes/pvp/tower/KovPvpTowerManager.h"
#include "Classes/pvp/tower/KovTowerPassLayer.h"
#include "Classes/pvp/tower/KovTowerRuleLayer.h"
#include "Classes/pvp/tower/KovTowerSelHardLayer.h"
#include "Classes/pvp/tower/TowerShowRewardLayer.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "Classes/ui/widgets/Looping.h"
#include "chapter.pb.h"
#include "engine/base/Scheduler.h"

using namespace engine;
using namespace RuvEntity;
using Status = TowerFieldStatus;

constexpr Size kFrameSize{1058, 481}, kWindow{1026, 449}, kTile{828, 449};
constexpr int kTiles = 4;
constexpr Spot kFrame{{38, 66}, {0, 0}, 5}, kMap{{53, 82}, {0, 0}, 2}, kNamePlate{{300, 568}, {0.5f, 1}, 5},
    kDifficulty{{446, 524}, {0, 0.5f}, 6}, kResets{{872, 34}, {1, 0.5f}, 5};
constexpr Spot kDownButton{{54, 4}, {0, 0}, 5}, kRuleButton{{242, 4}, {0, 0}, 5}, kShopButton{{430, 4}, {0, 0}, 5},
    kResetButton{{1080, 4}, {1, 0}, 5};
constexpr Lettering kResetLetters{22, {158, 204, 204}}, kRuleLetters{28, {9, 9, 33}}, kShopLetters{28, {5, 43, 2}};
constexpr float kBesideSign = 18;  // the words of a button that has a picture on it

// On the map.
enum Height { kGroundZ = 1, kItemZ, kFogZ, kArrowZ };
constexpr Point kFoot{0.5f, 0};
constexpr float kArrowOverBuilding = 130, kArrowOverBox = 92;
constexpr float kTargetAtFirst = 300, kTargetAfterScroll = 150;  // from the window's left edge
constexpr int kFieldsAScroll = 3;
// The step time serves both the figure's animation and the walk, so that the two keep pace.
constexpr float kStepSeconds = 0.1f, kArrowFrameSeconds = 0.3f, kScrollSeconds = 1;
constexpr const char* kWalk = "walk";

static bool isSenior() { return pvpTower().getnHardLevel() == TowerHardLevel::senior; }

// Returns to the tower and takes away the field's popup if it is still on top. If a result was
// reported and the field's update is already here, the map is told at once; if not, the screen
// waits for the network.
void backToTower(bool hasReported) {
    scenes().popToView(KovLayerIndex::pvpTower);
    if (scenes().getCurrentPopupLayerIndex() == KovLayerIndex::fieldData) scenes().popPopupLayer();
    if (!hasReported) return;
    if (battle().getbTowerFieldUpdate())
        notifications().post("MSG_Tower_UpdatePlayer");
    else
        scenes().SetWaitNetLayer(true);  // until the manager hears of the field
}

KovPvpTowerLayer* KovPvpTowerLayer::create() { return make<KovPvpTowerLayer>(); }

bool KovPvpTowerLayer::init() {
    KovBaseView::init(KovLayerIndex::pvpTower);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel(true);
    initBG();
    // Needs initBG() first, as it shows or hides the button that is made there.
    ResetTower();

    const auto onFirstPassAll = [this] {
        // The popup is skipped while another screen covers the tower.
        if (pUILayer->isShown()) scenes().pushPopupLayer(KovTowerPassLayer::create(), KovAnimationType::grow);
    };
    // Reaches the arrow through this, because each reset of the map makes a new one.
    const auto onPassCustom = [this](Object*) { pJiantouIcon->setVisible(false); };
    observe<CMD_TOWER_STC_RESETTOWER>(
        this, [this](const auto&) { ResetTower(); }, Silently());
    observe(this, CRT_STC_SendInfoFinish, [this] { ResetTower(); });  // after a reconnect anything may have changed
    observe(this, TOWER_STC_CLEAR, onFirstPassAll);
    notifications().observe(this, "MSG_Tower_UpdatePlayer", [this](Object*) { updateStatus(); });
    notifications().observe(this, "MSG_Tower_PassCustom", onPassCustom);
    return true;
}

// The walk's timer and the observers call into this layer, so they are stopped before the base
// class leaves.
void KovPvpTowerLayer::onExit() {
    stopListening(this);
    scheduler().cancel(this, kWalk);
    KovBaseView::onExit();
}

// --- the frame and its buttons ---

static void onResetButton() {
    // Without a reset left the tap is refused; otherwise the player has to confirm before he gets
    // to choose the difficulty.
    if (pvpTower().getnCurResetCount() < 1) return KovWarningBox::refuse(text("Tower_Desc7"));
    play(UiSound::ok);
    const auto onGotoReset = [] { scenes().pushPopupLayer(KovTowerSelHardLayer::create(), KovAnimationType::grow); };
    KovSelectBox::create(text("Tower_Desc12"), onGotoReset);
}

// The opener is a plain function pointer, so a lambda passed here can't capture anything.
static void placeSignedButton(Node* parent, const char* picture, const Spot& spot, const std::string& words,
                              const Lettering& lettering, void (*open)()) {
    KovMovableSprite* const button = placeButton(parent, picture, spot, words, lettering, [open] {
        play(UiSound::ok);
        open();
    });
    // Moves the words to the right, clear of the picture.
    moveCaption(*button, {kBesideSign, 0});
}

void KovPvpTowerLayer::initBG() {
    placeBigFrame(pUILayer, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kFrameSize, kFrame);
    placeNamePlate(pUILayer, "i18n/Image/Tower/Tower_Title.png", kNamePlate);
    pHardLvItem = placeButton(pUILayer, "Public_V2_Btn_YuanTou_LanHui_N.png", kDownButton, text("Tower_Desc11"),
                              kOnRoundButton, [this] {
                                  play(UiSound::ok);
                                  KovSelectBox::create(text("Tower_Desc10"), {this, [this] { onDownHardLv(); }});
                              });
    placeSignedButton(pUILayer, "Tower_Watch_N.png", kRuleButton, text("Tower_Desc2"), kRuleLetters,
                      [] { scenes().pushPopupLayer(KovTowerRuleLayer::create()); });
    placeSignedButton(pUILayer, "Tower_Shop_N.png", kShopButton, text("Tower_Desc3"), kShopLetters,
                      [] { features().shop(kTowerShop); });
    // Starts empty; the text comes from the follower below, which also greys the button under the
    // same condition that makes onResetButton() refuse.
    Label* const pResetCountLabel = placeLabel(pUILayer, "", kResetLetters, kResets);
    Node* const reset = placeButton(pUILayer, "i18n/Image/Tower/Tower_Restart_N.png", kResetButton, onResetButton);
    follow(this, {"MSG_Tower_UpdateResets"}, [pResetCountLabel, reset] {
        pResetCountLabel->setText(text("Tower_Desc1", pvpTower().getnCurResetCount()));
        setGrey(*reset, pvpTower().getnCurResetCount() < 1);
    });
}

void KovPvpTowerLayer::ChangeHardLv() {
    // Only a senior tower can be stepped down, so the button is hidden in a normal one.
    pHardLvItem->setVisible(isSenior());
    pUILayer->removeChild(pHardLvIcon);
    const char* const picture = isSenior() ? "i18n/Image/Tower/Tower_Senior.png" : "i18n/Image/Tower/Tower_Normal.png";
    pHardLvIcon = placePicture(pUILayer, picture, kDifficulty);
}

void KovPvpTowerLayer::onDownHardLv() {
    // The answer changes only the sign and the button; the map is left as it is.
    request(this, CMD_TOWER_CTS_CHANGELEVEL())
        .answer<CMD_TOWER_STC_CHANGELEVEL>([this](const auto&) { ChangeHardLv(); })
        .send();
}

// --- the map ---

void KovPvpTowerLayer::ResetTower() {
    ResetTowerMap();
    ChangeHardLv();
}

// The walk has to stop before the map goes, since its timer moves a figure that lies in the map.
// The path is cleared as well, or updateStatus() would take the walk for a running one and never
// start another.
void KovPvpTowerLayer::ResetTowerMap() {
    scheduler().cancel(this, kWalk);
    pCurPlayerPaths = nullptr;
    pUILayer->removeChild(pScrollView);
    initTowerMap();
}

void KovPvpTowerLayer::initTowerMap() {
    pScrollView = ScrollView::create(scaled(kWindow), ScrollView::Direction::horizontal);
    // Four tiles of 828 make a landscape 3312 wide, seen through a window of 1026.
    pScrollView->setInnerSize(scaled(Size{kTiles * kTile.width, kTile.height}));
    pScrollView->setBounces(false);  // there is nothing beyond the landscape
    place(pUILayer, pScrollView, kMap);
    Node* const map = pScrollView->container();
    for (int tile = 0; tile < kTiles; ++tile) {
        placePicture(map, formatText("Image/Tower/Tower_MoveBG%d.png", {tile + 1}),
                     {{kTile.width * static_cast<float>(tile), 0}, {0, 0}, kGroundZ});
    }
    // Counts from 1 in the manager's order; the field's popup shows this number.
    int index = 0;
    for (const auto& [id, field] : pvpTower().GetAllFieldData()) addField(field, ++index);

    place(map, pPlayer = createLooping("Tower_player", kStepSeconds), {{}, kFoot, kArrowZ});
    pPlayer->setVisible(false);
    place(map, pJiantouIcon = createLooping("Dung_Arrow_Normal", kArrowFrameSeconds), {{}, kFoot, kArrowZ});
    // Needs the figure and the arrow from above, and sets nPlayerInFieldId, which the next line
    // reads.
    UpdateJiantouPos();
    if (const KovTowerFieldData* const field = pvpTower().GetFieldDataFromId(nPlayerInFieldId))
        pScrollView->setContentOffset({scaled(kTargetAtFirst - field->gettBuildPos().x), 0});
}

void KovPvpTowerLayer::addField(const KovTowerFieldData& field, int index) {
    Node* const map = pScrollView->container();
    KovTowerItem* const building = vBuildList[field.getnTowerFieldId()] = KovTowerItem::create(field, true);
    // The handlers hold a reference to the manager's field, so that entry has to stay in place as
    // long as this map exists.
    building->setClickEvent(this, [this, &field, index] { onBuildingClicked(field, index); });
    place(map, building, {field.gettBuildPos(), kFoot, kItemZ});
    KovTowerItem* const box = vRewardList[field.getnTowerFieldId()] = KovTowerItem::create(field, false);
    box->setClickEvent(this, [this, &field] { onBoxClicked(field); });
    place(map, box, {field.gettRewardPos(), kFoot, kItemZ});

    // Fog lies only on fields that have not been beaten yet and have points for it.
    if (!field.getpWarFogPaths() || field.getnStatus() > Status::able) return;
    for (const Point& at : *field.getpWarFogPaths())
        building->AddWarFogSprite(placePicture(map, "Image/Tower/Tower_WarFog.png", {at, {0.5f, 0.5f}, kFogZ}));
}

// Gives null for an id that is not on the map, such as 0 when the player has no field.
KovTowerItem* KovPvpTowerLayer::GetTowerItemFromID(int id, bool isBuild) const {
    return lookUp(isBuild ? vBuildList : vRewardList, id, nullptr);
}

// --- walking ---

void KovPvpTowerLayer::setParamFromNext(KovLayerIndex next, const ParamMap&) {
    // Coming back from the rewards is the moment to walk on; until then the figure stays at the
    // opened box.
    if (next == KovLayerIndex::reward) updateStatus();
}

// Compares the place on the map with the manager's and knows two moves. If the map shows field 3
// at the building and the manager says field 3 at the box, the fight is won: the fog fades and the
// reward path is walked. If the map shows the box of field 3 and the manager the building of field
// 4, the build path is walked. Any other pair changes nothing.
void KovPvpTowerLayer::updateStatus() {
    const int id = pvpTower().GetFieldIdFromCurStatus();
    const bool isAtBuilding = pvpTower().GetBuildTypeFtomCurStatus();
    // A running walk is not disturbed, and without a place on either side there is nothing to walk
    // between.
    if (pCurPlayerPaths || nPlayerInFieldId == 0 || id == 0) return;
    const KovTowerFieldData& field = *pvpTower().GetFieldDataFromId(id);
    if (id == nPlayerInFieldId && bPlayerInBuildType && !isAtBuilding) {
        GetTowerItemFromID(id, true)->SetFogFadeOut();
        StartBrotherRun(field.getpRewardPaths());
    } else if (id != nPlayerInFieldId && !bPlayerInBuildType && isAtBuilding) {
        // The path is that of the new field, the one being walked to.
        StartBrotherRun(field.getpBuildPaths());
    }
}

void KovPvpTowerLayer::StartBrotherRun(const KovTowerFieldData::Points* path) {
    const Point goal = pvpTower().GetPointFromFiledData(pvpTower().GetFieldIdFromCurStatus());
    // The figure's position is already scaled, so the goal has to be scaled before they are
    // compared. He is flipped when the goal lies to his left.
    pPlayer->setFlippedX(scaled(goal.x) < pPlayer->position().x);
    pPlayer->setVisible(true);
    pJiantouIcon->setVisible(false);
    pCurPlayerPaths = path;
    nCurPathIndex = 0;
    scheduler().every(this, kWalk, kStepSeconds, [this](float) { UpdatePlayerPos(); });
    // Puts the figure on the first point without waiting for a tick. It has to follow the
    // scheduling: with a null or empty path this call already ends the walk, and its cancel must
    // find the timer.
    UpdatePlayerPos();
}

// Moves one point per tick, so a path of 20 points takes about two seconds. The call after the
// last point ends the walk.
void KovPvpTowerLayer::UpdatePlayerPos() {
    if (pCurPlayerPaths && nCurPathIndex < pCurPlayerPaths->size())
        return pPlayer->setPosition(scaled((*pCurPlayerPaths)[nCurPathIndex++]));
    scheduler().cancel(this, kWalk);
    // Marks the walk as over, so that updateStatus() can start the next one.
    pCurPlayerPaths = nullptr;
    pPlayer->setVisible(false);
    // Updates the remembered place first; the lookup below then finds the item that the player has
    // reached, not the one he left.
    UpdateJiantouPos();
    if (KovTowerItem* const target = GetTowerItemFromID(nPlayerInFieldId, bPlayerInBuildType))
        target->updateCanClickStatus();
}

void KovPvpTowerLayer::UpdateJiantouPos() {
    // The map takes over the manager's place here. Doing so before a walk would leave
    // updateStatus() no difference to act on, and would open the goal to taps before the figure is
    // there.
    nPlayerInFieldId = pvpTower().GetFieldIdFromCurStatus();
    bPlayerInBuildType = pvpTower().GetBuildTypeFtomCurStatus();
    const Point at = pvpTower().GetPointFromFiledData(nPlayerInFieldId);
    pPlayer->setPosition(scaled(at));
    // A point with a zero coordinate counts as no place, and the arrow is hidden.
    pJiantouIcon->setVisible(at.x != 0 && at.y != 0);
    pJiantouIcon->setPosition(scaled(at + Point{0, bPlayerInBuildType ? kArrowOverBuilding : kArrowOverBox}));
}

// --- buildings and boxes ---

void KovPvpTowerLayer::onBuildingClicked(const KovTowerFieldData& field, int index) {
    // During a walk the remembered place is still the old one, so the building ahead does not
    // react until the figure has arrived.
    if (field.getnTowerFieldId() != nPlayerInFieldId || !bPlayerInBuildType || field.getnStatus() != Status::able)
        return;
    play(UiSound::ok);
    scenes().pushPopupLayer(KovFieldDataLayer::create(field, index));
}

void KovPvpTowerLayer::onBoxClicked(const KovTowerFieldData& field) {
    play(UiSound::ok);
    // The box of a field that is not beaten yet only previews its reward, with the amounts of the
    // current difficulty.
    if (field.getnStatus() < Status::hasReward) {
        // The preview lies outside the scrolling map, so the box's place is converted to world
        // coordinates, which include the scroll offset.
        const Point at = pScrollView->container()->convertToWorldSpace(scaled(field.gettRewardPos()));
        return scenes().pushPopupLayer(
            isSenior() ? TowerShowRewardLayer::create(field.getnSeniorRCoin(), field.getnSeniorRTowerCoin(), at)
                       : TowerShowRewardLayer::create(field.getnRCoin(), field.getnRTowerCoin(), at));
    }
    // A reward is fetched only from the box where the player stands; one that is closed, or that
    // he is still walking to, ignores the tap.
    if (field.getnStatus() == Status::close || field.getnTowerFieldId() != nPlayerInFieldId || bPlayerInBuildType)
        return;
    CMD_TOWER_CTS_FETCHREWARD message;
    message.set_id(static_cast<uint32_t>(field.getnTowerFieldId()));
    request(this, message)
        .answer<CMD_TOWER_STC_FETCHREWARD>([this, &field](const auto& reply) { onGetReward(field, reply); })
        .send();
}

void KovPvpTowerLayer::onGetReward(const KovTowerFieldData& field, const CMD_TOWER_STC_FETCHREWARD& reply) {
    // Scrolls after every third field, counted by the last two digits of the id: 103 and 106
    // scroll, 104 and 105 do not. The building of the field just finished moves to 150 from the
    // left edge, which brings those after it into view.
    if (field.getnTowerFieldId() % 100 % kFieldsAScroll == 0)
        pScrollView->setContentOffset({scaled(kTargetAfterScroll - field.gettBuildPos().x), 0}, kScrollSeconds);
    features().rewards(readRewards(reply.rewards()), text("Tower_Desc8"));
}
