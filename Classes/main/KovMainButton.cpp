/*
 * Runs one entrance button, from its look to the screen that it opens. Level limits and names come
 * from `KovMainManager`, the guide id, sound and views from `kEntrances`, and the screen and red
 * dot from `features().hub`. `update` works out afresh whether the button is hidden, locked,
 * selected or normal; nothing of this is stored, so it must be called again when a level or the
 * current view changes. A tap passes through `onClickButton`, which leads to `openHubFeature` for
 * most entrances and to `openMenuView` for those with views of their own.
 */
#include "Classes/main/KovMainButton.h"

#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/HubSounds.h"
#include "Classes/main/KovMainManager.h"
#include "Classes/main/KovMainScene.h"
#include "Classes/main/city/Activities.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/guide/GuideSteps.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/widgets/Looping.h"

using namespace engine;
using Id = KovMainButtonId;

constexpr float kPressedScale = 0.9f;
constexpr float kShineFrame = 0.1f, kShinePause = 4;  // seconds

// What belongs to an entrance besides its row in the table of buildings.
struct Entrance {
    Id id;
    int guideMenu;  // 0 is none
    UiSound sound;
    std::vector<KovLayerIndex> views;  // of the menu's entrances: where they are selected
};

// The last row also serves any id that has no row of its own, see `entranceOf`. It must stay last
// and neutral: no guide, no sound, no views.
static const Entrance kEntrances[] = {
    {Id::commander, 1340011, HubSound::tap, {KovLayerIndex::commander}},
    {Id::soldiers, 1340010, HubSound::tap, {KovLayerIndex::soldierRecruit}},
    {Id::scienceSkills, 1340014, HubSound::tap, {KovLayerIndex::cmdScienceSkill}},
    {Id::mainTasks, 1340012, HubSound::popup, {}},
    {Id::bag, 0, HubSound::tap, {KovLayerIndex::pack}},
    {Id::guild, 1340093, HubSound::tap, {KovLayerIndex::guildView, KovLayerIndex::guildApply}},
    {Id::ranking, 1340008, HubSound::tap, {KovLayerIndex::rankingList}},
    {Id::challenge, 1340083, HubSound::enter, {}},
    {Id::chapters, 1340003, HubSound::enter, {}},
    {Id::activities, 0, HubSound::tap, {}},
    {Id::takeCard, 1340005, HubSound::enter, {}},
    {Id::shop, 0, HubSound::enter, {}},
    {Id::mail, 0, HubSound::popup, {}},
    {Id::dailyTasks, 1340080, HubSound::popup, {}},
    {Id::signIn, 0, HubSound::tap, {}},
    {Id::firstRecharge, 0, HubSound::tap, {}},
    {Id::recharge, 0, HubSound::tap, {}},
    {Id::supplyDungeon, 1340004, HubSound::enter, {}},
    {Id::pvpTower, 1340001, HubSound::enter, {}},
    {Id::trainingDungeon, 1340006, HubSound::enter, {}},
    {Id::arena, 1340007, HubSound::enter, {}},
    {Id::mining, 1340090, HubSound::enter, {}},
    {Id::chat, 0, HubSound::none, {}},
};

static const Entrance& entranceOf(Id id) {
    const auto isIt = [id](const Entrance& entrance) { return entrance.id == id; };
    // The search leaves out the last row and so ends on it when nothing matches. For `none` that
    // gives the row of `chat`, and the result can always be dereferenced.
    return *std::find_if(std::begin(kEntrances), std::end(kEntrances) - 1, isIt);
}

static bool contains(const std::vector<KovLayerIndex>& views, KovLayerIndex view) {
    return std::find(views.begin(), views.end(), view) != views.end();
}

static bool isMenuView(KovLayerIndex view) {
    return std::any_of(std::begin(kEntrances), std::end(kEntrances),
                       [view](const Entrance& entrance) { return contains(entrance.views, view); });
}

// --- how it looks ---

KovMainButton* KovMainButton::create(Id id, Node* guideParent) { return make<KovMainButton>(id, guideParent); }

bool KovMainButton::init(Id id, Node* guideParent) {
    nId = id;
    pGuideParNode = guideParent;
    pButton = KovMovableSprite::create();
    pButton->setClickEvent(this, [this] { onClickButton(); });
    addChild(pButton);
    pRedPoint = placePicture(pButton, "Public_Func_HongDian.png", {{}, {1, 1}, 1});
    // Looks already here, so that whoever creates the button can ask at once for its size and
    // visibility, as the challenge screen does.
    update();
    return true;
}

void KovMainButton::onEnter() {
    Node::onEnter();
    // The guide's parent is held weakly; if it is gone by now, no guide id is set.
    if (pGuideParNode) SetMainGuideMenuId(pGuideParNode.get());
}

void KovMainButton::SetMainGuideMenuId(Node* guideParent) {
    if (const int menu = entranceOf(nId).guideMenu) pButton->SetMenuId(menu, guideParent);
}

void KovMainButton::update() {
    const KovMainButtonInfo* const info = KovMainManager::sharedInstance()->getButtonInfoById(nId);
    const bool works = info && info->isValid();
    // With a visible level of 15 and a valid level of 20 the button is hidden at 14, locked at 15
    // and works at 20. Without info it is hidden, so the early return below also keeps `*info`
    // from touching null.
    setVisible(isOffered() && (works || (info && info->isVisible())));
    if (!isVisible()) return;
    showFrames(*info);
    const Size size = pButton->contentSize();
    // The frames may differ in size, so the size is taken over after they are set, and the dot
    // goes to the new upper right corner.
    setContentSize(size);
    pRedPoint->setPosition(size.width, size.height);
    pRedPoint->setVisible(hasNotify());
}

// Some entrances come and go, and the store's reviewers see less.
bool KovMainButton::isOffered() const {
    if (nId == Id::ranking || nId == Id::activities) return !scenes().getbIsAppstoreAudit();
    if (nId != Id::firstRecharge) return true;
    // The first recharge is offered only while its activity exists and is visible.
    const auto gift = Activities::byType(Activities::kFirstRecharge);
    return gift && gift->isVisible;
}

// One that doesn't work yet could not show what its dot means.
bool KovMainButton::hasNotify() const {
    const KovMainButtonInfo* const info = KovMainManager::sharedInstance()->getButtonInfoById(nId);
    const HubFeature* const feature = lookUp(features().hub, nId);
    return info && info->isValid() && feature && feature->hasNotify();
}

// An entrance without views in its row never counts as selected.
bool KovMainButton::isSelect() const { return contains(entranceOf(nId).views, scenes().getCurrentViewIndex()); }

// A smaller picture in the middle of the place of the normal one.
static Node* shrunk(Node* picture, Size place) {
    Node* const holder = Node::create();
    // The holder has the full size of the normal picture, so a press shrinks what is seen to 0.9
    // but not the button's frame.
    holder->setContentSize(place);
    picture->setScale(kPressedScale);
    ::place(holder, picture, middle());
    return holder;
}

void KovMainButton::showFrames(const KovMainButtonInfo& info) {
    const auto frame = [&info](const char* state) { return createPicture(info.getsName() + state); };
    // Being locked comes before being selected, and both use a single frame without a pressed one.
    if (!info.isValid()) return pButton->setImage(frame("_D.png"));
    if (isSelect()) return pButton->setImage(frame("_S.png"));

    // This relies on the order of the enum: `mail`, `dailyTasks`, `signIn`, `firstRecharge` and
    // `recharge` stand together. An id put between them would get the shrunken picture too.
    const bool isInRow = nId >= Id::mail && nId <= Id::recharge;
    Node* const normal =
        nId == Id::recharge ? createLooping("Main_Recharge", kShineFrame, kShinePause) : frame("_N.png");
    Node* const pressed = nId == Id::recharge ? createPicture("Main_Recharge_1.png") : frame("_S.png");
    pButton->setImage(normal, isInRow ? shrunk(pressed, normal->contentSize()) : pressed);
}

// --- what it opens ---

static bool isThere(Id id) {
    const HubFeature* const feature = lookUp(features().hub, id);
    return feature && feature->create;
}

bool openHubFeature(Id id) {
    // The check comes before `hub[id]` is used, so the call to `create` below finds something to
    // call.
    if (!isThere(id)) return sayNotOpen(), false;
    Screen* const screen = features().hub[id].create();
    // The type of the created screen decides: a popup goes on the popup layers, another screen is
    // pushed as a view.
    if (auto* const popup = dynamic_cast<KovBasePopupLayer*>(screen))
        scenes().pushPopupLayer(popup);
    else
        scenes().pushView(dynamic_cast<KovBaseView*>(screen));
    return true;
}

// The menu's screens take each other's place, so that the way back is always the one to the city. A soldier's screen
// lies on the list of soldiers, or right on the city.
bool KovMainButton::openMenuView() {
    if (!isThere(nId)) return sayNotOpen(), false;
    // The soldier's screen goes first, so that the checks below judge what lay under it. If that
    // was the list of soldiers and its button was tapped, the list is selected now and nothing
    // more needs to open.
    if (scenes().getCurrentViewIndex() == KovLayerIndex::soldierInfo) scenes().popView();
    if (isSelect()) return true;
    // From the city the view is pushed; from another menu view it is switched, so the stack
    // doesn't grow with each change.
    if (!isMenuView(scenes().getCurrentViewIndex())) return openHubFeature(nId);
    scenes().switchView(dynamic_cast<KovBaseView*>(features().hub[nId].create()));
    return true;
}

void KovMainButton::onClickButton() {
    auto* const scene = dynamic_cast<KovMainScene*>(scenes().getCurrentScene());
    // Taps count only in the main scene, and not while the menu is folding.
    if (!scene || scene->isMenuMoving()) return;
    const KovMainButtonInfo* const info = KovMainManager::sharedInstance()->getButtonInfoById(nId);
    // A locked button tells the level that it needs. `info` is there, since `update` hides a
    // button without it.
    if (!info->isValid()) return KovWarningBox::show(text("MainScene_LevelLimit", info->getnValidLevel()));
    if (isSelect()) return;

    const Entrance& entrance = entranceOf(nId);
    // The tutorial may speak meanwhile.
    const bool isSpokenTo =
        nId == Id::takeCard && KovGuideManager::sharedInstance()->CheckStepIdActive(GuideStep::enterChapter);
    if (!isSpokenTo && entrance.sound != HubSound::none) play(entrance.sound);
    // The shop has no views in its row, so `isSelect` can't notice that it is open. This line
    // keeps a second shop from being pushed on the first.
    if (nId == Id::shop && scenes().getCurrentViewIndex() == KovLayerIndex::shop) return;

    const bool isOpen = entrance.views.empty() ? openHubFeature(nId) : openMenuView();
    // `openMenuView` also answers true when the wanted view is already there after the pop, so the
    // menu closes in that case too.
    if (isOpen) scene->closeMenu();
    if (isOpen && nId == Id::chat) scenes().setChatMenuVisible(false);
}
