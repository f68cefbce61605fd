/*
 * Builds the city screen and keeps it current. `init` lays down the layers, puts the entrances on
 * root nodes at the screen's edges and then adds the figures, which stand on the front layer and
 * so need the layers first. From then on notifications drive it: news of tasks, mail or level
 * refreshes the buttons, and a changed formation rebuilds the figures. `willShow` and `willHide`
 * switch the corners together with the scene's menu, player and chat parts.
 */
#include "Classes/main/KovMainView.h"

#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/framework/KovSceneManager.h"
#include "Classes/main/CityFormation.h"
#include "Classes/main/CityScenery.h"
#include "Classes/main/HubSounds.h"
#include "Classes/main/KovMainViewAvatar.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/KovGuideManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"

using namespace engine;
using Id = KovMainButtonId;

constexpr Size kRow{430, 97};

// The entrances by corners of the screen. Those of the row are placed by `arrangeRow`.
static const struct {
    Size size;
    Point onScreen;
    ROOTACHTYPE type;
    std::vector<std::pair<Id, Point>> buttons;
} kCorners[] = {
    {{284, 129}, {1, 0}, kBottomRight, {{Id::challenge, {0, 0}}, {Id::chapters, {142, 0}}}},
    {{111, 342}, {1, 0.5f}, kRightCenter, {{Id::shop, {0, 0}}, {Id::takeCard, {0, 114}}, {Id::activities, {0, 228}}}},
    {kRow,
     {1, 1},
     kTopRight,
     {{Id::recharge, {}}, {Id::firstRecharge, {}}, {Id::signIn, {}}, {Id::dailyTasks, {}}, {Id::mail, {}}}},
};
// Five buttons in steps of 88 start at 0, 88, 176, 264 and 352, which leaves the last one 78 of
// the 430 in `kRow`. `kHeadWidth` goes with the 702 of `CommanderBar::kSize`; change them
// together.
constexpr float kRowStep = 88, kHeadWidth = 700, kRowGround = 24;

constexpr Size kReward{154, 130};
constexpr float kRewardBelowTop = 140;

constexpr Point kMonsterOnGround{845, 260}, kMonsterInSky{892, 380};
constexpr int kMonsterGuide = 1340078;
constexpr int kRifleman = 102001, kRiflemanGuide = 1340044;
static const char* const kMonster = "Moster";

KovMainView* KovMainView::create() { return make<KovMainView>(); }

bool KovMainView::init() {
    KovBaseView::init(KovLayerIndex::mainView, nullptr, false);
    layers_ = buildCity(this);
    addCorners();
    arrangeRow();
    observe();
    onFormationUpdate();
    showMainViewMoster();
    KovGuideManager::sharedInstance()->RealActiveDelayStep();
    advertisement_.update(layers_);
    return true;
}

void KovMainView::addCorners() {
    for (const auto& corner : kCorners) {
        const Size size = scaled(corner.size);
        Node* const root = KovRootUILayer::DrawRootUILayer(size.width, size.height, corner.onScreen.x,
                                                           corner.onScreen.y, corner.type, false);
        corners_.push_back(root);
        for (const auto& [id, at] : corner.buttons) {
            buttons_.push_back(KovMainButton::create(id, root));
            place(root, buttons_.back(), {at, {0, 0}});
        }
    }
    // `corners_.back()` is still the row's root here, as the row stands last in `kCorners` and the
    // reward's root joins later. The strip gets the width that the head leaves free: 1280 visible
    // at a content scale of 1 give 580.
    const float width = director().visibleSize().width * director().contentScale() - kHeadWidth;
    placeNineSlice(corners_.back(), "Main_PlayerBgRight.png", {width, kRowGround},
                   {{}, {1, 1}, -1, Node::kNoTag, {1, 1}});

    Node* const root =
        KovRootUILayer::DrawRootUILayer(scaled(kReward.width), scaled(kReward.height), 0, 1, kTopLeft, false);
    root->setPosition(root->position() - Point{0, scaled(kRewardBelowTop)});
    reward_ = ContinuousLogin::create();
    root->addChild(reward_);
    // Kept with the corners so that it is shown, hidden and removed with them.
    corners_.push_back(root);
}

void KovMainView::observe() {
    const auto on = [this](const char* news, std::function<void()> call) {
        notifications().observe(this, news, [call](Object*) { call(); });
    };
    const auto updateEvents = [this] {
        updateButtons();
        reward_->update();
        advertisement_.update(layers_);
    };
    on("MSG_LEVEL_Update", [this] { updateButtons(); });
    on("MSG_Sign_StatusUpdated", [this] { updateButtons(); });
    on("MSG_Mail_RedPoint", [this] { updateButtons(); });
    on("MSG_TCard_OnRedPoint", [this] { updateButtons(); });
    on("MSG_Task_ActivityUpdated", updateEvents);
    on("MSG_Task_TaskUpdated", updateEvents);
    on("MSG_MainViewMosterShow", [this] { showMainViewMoster(); });
    on("MSG_MainViewMosterRemove", [this] { RemoveMainViewMoster(); });
    on("MSG_BATTLE_UpdateFormation", [this] { onFormationUpdate(); });
}

void KovMainView::onExit() {
    // `addCorners` does not make the corners children of this view, so leaving has to take them
    // off the screen by hand.
    for (const Ref<Node>& corner : corners_) corner->removeFromParent();
    KovBaseView::onExit();
}

// --- the buttons around the city ---

void KovMainView::updateButtons() {
    for (const Ref<KovMainButton>& button : buttons_) button->update();
    // The row goes by what is visible now, so it is arranged after the updates.
    arrangeRow();
}

// From the right, without gaps.
void KovMainView::arrangeRow() {
    float x = 4 * kRowStep;
    for (const Ref<KovMainButton>& button : buttons_) {
        // Counts on the enum giving the row's ids numbers from `mail` up and the ids of the other
        // corners lower ones. With `recharge` hidden, `firstRecharge` moves to 352, `signIn` to
        // 264, `dailyTasks` to 176 and `mail` to 88, and 0 stays free.
        if (button->getnId() < Id::mail || !button->isVisible()) continue;
        button->setPosition(scaled(x), 0);
        x -= kRowStep;
    }
}

// --- coming and going ---

void KovMainView::show(bool visible) {
    scenes().setMenuVisible(visible);
    scenes().setPlayerVisible(visible);
    scenes().setChatMenuVisible(visible);
    for (const Ref<Node>& corner : corners_) corner->setVisible(visible);
}

void KovMainView::willShow() {
    show(true);
    // `CommanderBar` adds up the strength anew on this, so the number is fresh whenever the city
    // comes up.
    notifications().post("MSG_MainFight_Refresh");
    advertisement_.update(layers_);
    KovBaseView::willShow();
}

void KovMainView::willHide() {
    KovBaseView::willHide();
    show(false);
}

void KovMainView::setParamFromNext(KovLayerIndex, const ParamMap&) {
    KovGuideManager::sharedInstance()->RealActiveDelayStep();
}

// --- who stands in the city ---

static void openUnit(const std::string& guid) {
    play(HubSound::tap);
    if (guid == KovProtagonistManager::sharedInstance()->GetCommander()->getsInstanceID())
        openHubFeature(Id::commander);
    else
        features().soldierInfo(guid);
}

void KovMainView::onFormationUpdate() {
    // The loop holds the old figures while they leave, and `figures_` is already empty for the new
    // ones.
    for (const Ref<Node>& figure : std::exchange(figures_, {})) figure->removeFromParent();
    for (const CityPlace& spot : placeFormation()) {
        // The handler copies the guid, because `spot` is gone by the time of a touch.
        KovMainViewAvatar* const figure = KovMainViewAvatar::create(
            spot.guid, [guid = spot.guid] { openUnit(guid); }, spot.scale);
        if (!figure) continue;
        const Size size = figure->contentSize();
        // Centres the figure on its spot: one of 100 by 200 at a scaled (300, 250) goes to (250,
        // 150).
        figure->setPosition(scaled(spot.at) - Point{size.width / 2, size.height / 2});
        layers_.back()->addChild(figure, spot.z);
        figures_.push_back(figure);
        const KovUnitData* const unit = KovProtagonistManager::sharedInstance()->GetUnitDataByInstanceId(spot.guid);
        if (unit->getnTemplateId() == kRifleman) figure->getpMenuItem()->SetMenuId(kRiflemanGuide, this);
    }
}

void KovMainView::showMainViewMoster() {
    // The name marks that a monster is there, so repeated news adds no second one. Without a
    // provider, or when it returns null, the city stays as it is.
    if (layers_.back()->childByName(kMonster) || !features().monster) return;
    MainViewFigure* const monster = features().monster();
    if (!monster) return;
    monster->setName(kMonster);
    monster->setPosition(scaled(monster->isOnGround() ? kMonsterOnGround : kMonsterInSky));
    layers_.back()->addChild(monster);
    monster->getpMenuItem()->SetMenuId(kMonsterGuide, this);
}

void KovMainView::RemoveMainViewMoster() { layers_.back()->removeChild(layers_.back()->childByName(kMonster)); }
