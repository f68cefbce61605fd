/*
 * Puts the city together, with buttons at the edges of the screen and the player's units on the
 * last layer, and keeps it all current through messages. Setting up goes from the layers to the
 * buttons and the reward, and only then to the messages, whose handlers use all of these. The
 * button roots are kept in a list of their own, because this view has to show, hide and remove
 * them itself. Units are thrown away and made anew with each change of the formation.
 */
#include "Classes/main/city/KovMainView.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/main/HubSounds.h"
#include "Classes/main/bars/ScreenCorner.h"
#include "Classes/main/city/CityFormation.h"
#include "Classes/main/city/CityScenery.h"
#include "Classes/main/city/KovMainViewAvatar.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "engine/app/Director.h"

using namespace engine;
using Id = KovMainButtonId;

// The entrances, by where they are: in the lower right corner, at the right edge, in the upper right corner.
constexpr Size kBattles{284, 129}, kColumn{111, 342}, kRow{430, 97};
constexpr Point kBattlesStep{142, 0}, kColumnStep{0, 114};
constexpr float kRowStep = 88;
constexpr float kBeamFrom = 700, kBeamHeight = 24;  // behind the row, from where the commander's bar ends
constexpr float kRewardBelowTop = 140;

constexpr Point kMonsterOnGround{845, 260}, kMonsterInSky{892, 380};
constexpr int kMonsterGuide = 1340078;
constexpr int kRifleman = 102001, kRiflemanGuide = 1340044;
static const char* const kMonster = "Moster";

KovMainView* KovMainView::create() { return make<KovMainView>(); }

bool KovMainView::init() {
    KovBaseView::init(KovLayerIndex::mainView, nullptr, false);
    layers_ = buildCity(this);

    addCorner(kBattles, kBottomRight, {Id::challenge, Id::chapters}, kBattlesStep, battles_);
    addCorner(kColumn, kRightCenter, {Id::shop, Id::takeCard, Id::activities}, kColumnStep, column_);
    // No step is given, so all five buttons start at the same point; refreshMailLayer spreads them
    // out.
    Node* const row =
        addCorner(kRow, kTopRight, {Id::recharge, Id::firstRecharge, Id::signIn, Id::dailyTasks, Id::mail}, {}, row_);
    // What the screen has left beyond kBeamFrom: at a width of 1136 design pixels, the beam is 436
    // long.
    const Size beam{director().visibleSize().width * director().contentScale() - kBeamFrom, kBeamHeight};
    placeNineSlice(row, "Main_PlayerBgRight.png", beam, {{}, {1, 1}, -1, kNoTag, {1, 1}});

    reward_ = ContinuousLogin::create();
    Node* const corner = corners_.emplace_back(drawCorner(ContinuousLogin::kSize, kTopLeft));
    // Moved down from the top edge, to leave room for what stands in that corner.
    corner->setPosition(corner->position() - Point{0, scaled(kRewardBelowTop)});
    corner->addChild(reward_);

    observe();
    KovGuideManager::sharedInstance()->RealActiveDelayStep();
    return true;
}

Node* KovMainView::addCorner(Size size, ROOTACHTYPE corner, std::initializer_list<Id> entries, Point step,
                             Buttons& buttons) {
    Node* const root = corners_.emplace_back(drawCorner(size, corner));
    for (const Id id : entries) {
        // The number of buttons already in the list gives the place, so it is read before the new
        // one joins. In the column this makes 0, 114 and 228, from the bottom up.
        const Point at = step * static_cast<float>(buttons.size());
        place(root, buttons.emplace_back(KovMainButton::create(id, root)), {at, {0, 0}});
    }
    return root;
}

void KovMainView::observe() {
    follow(this, {"MSG_LEVEL_Update", "MSG_CMD_GetData"}, [this] { onLevelUpdate(); });
    follow(this, {"MSG_Sign_StatusUpdated"}, [this] { onSignUpdate(); });
    follow(this, {"MSG_Mail_RedPoint"}, [this] { onMailUpdate(); });
    follow(this, {"MSG_TCard_OnRedPoint"}, [this] { onTCardUpdate(); });
    follow(this, {"MSG_Task_ActivityUpdated", "MSG_Task_TaskUpdated"}, [this] { onActivityUpdate(); });
    follow(this, {"MSG_MainViewMosterShow"}, [this] { showMainViewMoster(); });
    follow(this, {"MSG_BATTLE_UpdateFormation"}, [this] { onFormationUpdate(); });
    notifications().observe(this, "MSG_MainViewMosterRemove", [this](Object*) { RemoveMainViewMoster(); });
}

void KovMainView::onExit() {
    // The corners do not go away with this view, so they are taken off the screen by hand.
    for (const Ref<Node>& corner : corners_) corner->removeFromParent();
    KovBaseView::onExit();
}

// --- the buttons around the city ---

void KovMainView::onLevelUpdate() {
    for (const Buttons* buttons : {&battles_, &column_}) {
        for (const Ref<KovMainButton>& button : *buttons) button->update();
    }
    // The row is not in the loop above, because its buttons may also have to move when one of them
    // appears or vanishes.
    refreshMailLayer();
}

void KovMainView::onActivityUpdate() {
    for (const Ref<KovMainButton>& button : column_) button->update();
    refreshMailLayer();
    reward_->update();
    advertisement_.updateAdvertise(layers_);
}

// Refreshes the button alone. It does not close gaps in the row, and it does not look among the
// battle entrances.
void KovMainView::updateButton(Id id) {
    for (const Buttons* buttons : {&column_, &row_}) {
        for (const Ref<KovMainButton>& button : *buttons) {
            if (button->getnId() == id) button->update();
        }
    }
}

// From the right, without gaps.
void KovMainView::refreshMailLayer() {
    // Starts one step beyond the last place, as each visible button steps back before it is
    // placed. With five buttons x is 440 at first, so they stand at 352, 264 and so on; a hidden
    // one takes no step.
    float x = kRowStep * static_cast<float>(row_.size());
    for (const Ref<KovMainButton>& button : row_) {
        button->update();
        if (button->isVisible()) button->setPosition(scaled(x -= kRowStep), 0);
    }
}

// --- coming and going ---

void KovMainView::show(bool visible) {
    // Menu, player bar and chat belong to the scene and not to this view, so hiding the city must
    // switch them off as well as the corners.
    scenes().setMenuVisible(visible);
    scenes().setPlayerVisible(visible);
    scenes().setChatMenuVisible(visible);
    for (const Ref<Node>& corner : corners_) corner->setVisible(visible);
}

void KovMainView::willShow() {
    show(true);
    notifications().post("MSG_MainFight_Refresh");
    // The event may have begun or ended while another view was on top.
    advertisement_.updateAdvertise(layers_);
    KovBaseView::willShow();
    // With a popup still open the tutorial does not go on from here.
    if (vPopupList.empty()) KovGuideManager::sharedInstance()->RealActiveDelayStep();  // from a fight in the city
}

void KovMainView::willHide() {
    KovBaseView::willHide();
    show(false);
}

void KovMainView::setParamFromNext(KovLayerIndex, const ParamMap&) {
    KovGuideManager::sharedInstance()->RealActiveDelayStep();
}

// --- who stands in the city ---

static void onSoldierClick(const std::string& guid) {
    play(HubSound::tap);
    // The commander has a screen of his own; the other units share the one for soldiers.
    if (guid == KovProtagonistManager::sharedInstance()->GetCommander()->getsInstanceID())
        openHubFeature(Id::commander);
    else
        features().soldierInfo(guid);
}

// The tutorial means the one whom the formation names first.
static std::string firstRifleman() {
    for (const std::string& guid : KovBattleManager::sharedInstance()->getvSelfLandDatas()) {
        const KovUnitData* const unit = KovProtagonistManager::sharedInstance()->GetUnitDataByInstanceId(guid);
        if (unit && unit->getnTemplateId() == kRifleman) return guid;
    }
    return "";
}

void KovMainView::onFormationUpdate() {
    // The list is emptied in the same step, so no figure of the old formation is left in it when
    // the new ones are added.
    for (const Ref<Node>& figure : std::exchange(figures_, {})) figure->removeFromParent();
    const std::string rifleman = firstRifleman();
    for (const CityPlace& spot : placeFormation()) {
        // The guid is copied into the handler, because the list of places is gone once this loop
        // ends.
        KovMainViewAvatar* const figure = KovMainViewAvatar::create(
            spot.guid, [guid = spot.guid] { onSoldierClick(guid); }, spot.scale);
        // A guid without unit or base data gives no figure; its place stays empty and the others
        // keep theirs.
        if (!figure) continue;
        const Size size = figure->contentSize();
        // The spot names the middle of the figure, while the position set here is its lower left
        // corner. At a scale of one, a figure of 100 by 160 for the spot 640, 195 is set to 590,
        // 115.
        figure->setPosition(scaled(spot.at) - Point{size.width / 2, size.height / 2});
        // The z of the spot is higher for the front rows, so that they cover those behind them.
        layers_.back()->addChild(figure, spot.z);
        figures_.push_back(figure);
        if (spot.guid == rifleman) figure->getpMenuItem()->SetMenuId(kRiflemanGuide, this);
    }
}

void KovMainView::showMainViewMoster() {
    // The name marks the monster as present, so a repeated message does not add a second one.
    // RemoveMainViewMoster finds it by the same name.
    if (layers_.back()->childByName(kMonster)) return;
    MainViewFigure* const monster = features().monster();
    if (!monster) return;
    monster->setName(kMonster);
    monster->setPosition(scaled(monster->isOnGround() ? kMonsterOnGround : kMonsterInSky));
    layers_.back()->addChild(monster);
    monster->getpMenuItem()->SetMenuId(kMonsterGuide, this);
}

void KovMainView::RemoveMainViewMoster() { layers_.back()->removeChild(layers_.back()->childByName(kMonster)); }
