/*
 * Moves between scenes, views and popups by changing their lists and telling the screens in a
 * fixed order. The one that leaves hears willHide before the one that arrives hears willShow, and
 * neighbours pass parameters through tellNext and tellPrevious. Popups and masks lie on the device
 * layer, not inside their scene, so they are shown, hidden and raised separately. The public steps
 * first finish a running transition, so that they start from settled lists and positions.
 */
#include "Classes/framework/screens/KovSceneManager.h"

#include <algorithm>

#include "Classes/framework/loading/KovLoadingLayer.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"
#include "engine/input/Input.h"

using namespace engine;

static Ref<KovSceneManager>& instance() {
    static Ref<KovSceneManager> manager;
    return manager;
}

// After destroy, the next call builds a fresh manager with empty lists.
KovSceneManager* KovSceneManager::sharedSceneManager() {
    if (!instance()) instance() = new KovSceneManager;
    return instance();
}

void KovSceneManager::destroy() { instance() = nullptr; }

KovSceneManager::KovSceneManager() : transition_(new Transition) {
    notifications().observe(this, "network_connection_error", [this](Object*) { onNetworkDisconnected(); });
}

KovSceneManager::~KovSceneManager() = default;

void KovSceneManager::finishTransition() { transition_->finish(); }

// --- what is open ---

KovBaseScene* KovSceneManager::getCurrentScene() const {
    return vSceneList.empty() ? nullptr : vSceneList.back().get();
}

KovBaseView* KovSceneManager::getCurrentView() const {
    const KovBaseScene* scene = getCurrentScene();
    return !scene || scene->vViewList.empty() ? nullptr : scene->vViewList.back().get();
}

// A view hides the scene's own popups from this search: they count only while the scene has no
// view.
PopupHost* KovSceneManager::currentPlace() const {
    if (KovBaseView* view = getCurrentView()) return view;
    return getCurrentScene();
}

KovBasePopupLayer* KovSceneManager::getCurrentPopupLayer() const {
    const PopupHost* place = currentPlace();
    return !place || place->vPopupList.empty() ? nullptr : place->vPopupList.back().get();
}

static KovLayerIndex indexOf(const Screen* screen) { return screen ? screen->getnIndex() : KovLayerIndex::none; }

KovLayerIndex KovSceneManager::getCurrentSceneIndex() const { return indexOf(getCurrentScene()); }
KovLayerIndex KovSceneManager::getCurrentViewIndex() const { return indexOf(getCurrentView()); }
KovLayerIndex KovSceneManager::getCurrentPopupLayerIndex() const { return indexOf(getCurrentPopupLayer()); }

// Null for the lowest view, for one that isn't in the current scene, and for null itself.
KovBaseView* KovSceneManager::getPrevView(const KovBaseView* view) const {
    KovBaseView* previous = nullptr;
    if (const KovBaseScene* scene = getCurrentScene()) {
        for (const Ref<KovBaseView>& next : scene->vViewList) {
            if (next == view) return previous;
            previous = next;
        }
    }
    return nullptr;
}

KovBaseView* KovSceneManager::getViewById(KovLayerIndex index) const {
    if (const KovBaseScene* scene = getCurrentScene()) {
        for (const Ref<KovBaseView>& view : scene->vViewList) {
            if (view->getnIndex() == index) return view;
        }
    }
    return nullptr;
}

// Looks through covered views and their popups too, but not through the modal layers.
bool KovSceneManager::isLayerExist(KovLayerIndex index) const {
    const auto hasPopup = [index](const PopupHost& place) {
        return std::any_of(place.vPopupList.begin(), place.vPopupList.end(),
                           [index](const auto& popup) { return popup->getnIndex() == index; });
    };
    const KovBaseScene* scene = getCurrentScene();
    return scene && (hasPopup(*scene) ||
                     std::any_of(scene->vViewList.begin(), scene->vViewList.end(),
                                 [&](const auto& view) { return view->getnIndex() == index || hasPopup(*view); }));
}

// --- what neighbours tell each other ---

void KovSceneManager::tellNext(Screen& from, Screen& next) {
    Screen::ParamMap params;
    from.getParamForNext(next.getnIndex(), params);
    next.setParamFromPrev(from.getnIndex(), params);
    next.setnPrevIndex(from.getnIndex());
}

void KovSceneManager::tellPrevious(Screen& from, Screen& previous) {
    Screen::ParamMap params;
    from.getParamForPrev(previous.getnIndex(), params);
    previous.setParamFromNext(from.getnIndex(), params);
}

// The one that speaks for the current place: its top popup if there is one, otherwise the view or
// scene itself.
Screen* KovSceneManager::topScreen() const {
    if (KovBasePopupLayer* popup = getCurrentPopupLayer()) return popup;
    return currentPlace();
}

// Above a panel that still slides away, and above what their view has just built or shown.
static void raisePopups(const PopupHost& place) {
    for (const Ref<KovBasePopupLayer>& popup : place.vPopupList) {
        popup->setZ(DeviceZ::panel);
        if (Node* panel = popup->getpUILayer()) panel->setZ(DeviceZ::panel);
    }
}

// --- scenes ---

void KovSceneManager::addScene(KovBaseScene* scene) {
    if (!scene) return;
    pRootLayer->addChild(scene);
    vSceneList.push_back(scene);
    scene->willShow();
}

void KovSceneManager::removeScene() {
    // The reference keeps the scene alive until the end, after its parent and the list have let
    // go.
    const Ref<KovBaseScene> scene = getCurrentScene();
    if (!scene) return;
    popToRootView();
    scene->willHide();
    removeAllPopups(*scene);
    scene->removeFromParent();
    vSceneList.pop_back();
}

void KovSceneManager::pushScene(KovBaseScene* scene) {
    finishTransition();
    if (const Ref<KovBaseScene> covered = getCurrentScene()) {
        covered->willHide();
        // A copy, so the loop holds even if a view changes the list while it is told.
        const auto views = covered->vViewList;
        for (const Ref<KovBaseView>& view : views) view->willUnload();
        // All views unload, but only the top one was showing; those below heard willHide when they
        // were covered.
        if (!views.empty()) views.back()->willHide();
        // Masks on the device layer don't vanish with the scene.
        showMasks(*currentPlace(), false);
        covered->setVisible(false);
    }
    addScene(scene);
}

// Undoes pushScene: the scene is told first, then all its views load, and only the top one shows.
void KovSceneManager::popScene() {
    finishTransition();
    removeScene();
    if (const Ref<KovBaseScene> scene = getCurrentScene()) {
        scene->willShow();
        const auto views = scene->vViewList;
        for (const Ref<KovBaseView>& view : views) view->willLoad();
        if (!views.empty()) views.back()->willShow();
        showMasks(*currentPlace(), true);
        raisePopups(*currentPlace());
        scene->setVisible(true);
    }
}

// Unlike popScene followed by pushScene, this doesn't wake the scene below in between.
void KovSceneManager::switchScene(KovBaseScene* scene) {
    finishTransition();
    removeScene();
    addScene(scene);
}

// --- views ---

static void shift(const Screen& screen, Point by) {
    for (Node* part : {screen.getpUILayer(), screen.getpMaskLayer()}) {
        if (part) part->setPosition(part->position() + by);
    }
}

static void showParts(const Screen& screen, bool visible) {
    for (Node* part : {screen.getpUILayer(), screen.getpMaskLayer()}) {
        if (part) part->setVisible(visible);
    }
}

// Panels and masks of two views cross the screen side by side.
void KovSceneManager::slideViews(KovBaseView& leaving, KovBaseView& arriving, Point by, Transition::Done done) {
    showParts(leaving, true);
    shift(arriving, Point{} - by);
    transition_->slide(
        {arriving.getpUILayer(), arriving.getpMaskLayer(), leaving.getpUILayer(), leaving.getpMaskLayer()}, by,
        std::move(done));
}

void KovSceneManager::addView(KovBaseView* view) {
    KovBaseScene* scene = getCurrentScene();
    scene->addChild(view);
    scene->vViewList.push_back(view);
    view->willShow();
}

// Only for the top view, as the list drops its last entry whatever is passed. The caller must hold
// a reference if it still needs the view.
void KovSceneManager::removeView(KovBaseView* view) {
    view->removeFromParent();
    getCurrentScene()->vViewList.pop_back();
}

void KovSceneManager::pushView(KovBaseView* view, bool animated) {
    finishTransition();
    if (!view || !getCurrentScene()) return;
    input().cancelTouches();  // a finger that rests on a button would click it behind the view
    const Ref<KovBaseView> covered = getCurrentView();
    if (!covered) {
        // The first view has no neighbour, so it gets the scene's index and no parameters.
        view->setnPrevIndex(getCurrentSceneIndex());
        return addView(view);
    }
    // Before the new view's willShow: both may use the same bars, and hiding them later would take
    // them from the new view.
    covered->willHide();
    showMasks(*covered, false);
    // Must precede addView: afterwards topScreen would be the new view itself. It also gives the
    // view its parameters before willShow.
    tellNext(*topScreen(), *view);
    addView(view);
    if (!animated) return covered->setVisible(false);

    const Point by{-director().visibleSize().width, 0};
    slideViews(*covered, *view, by, [covered, by] {
        // Back to its resting place, so that a later reveal finds the panel where it was.
        shift(*covered, Point{} - by);
        showParts(*covered, false);
        covered->setVisible(false);
        notifications().post("MSG_Panel_PopupLayerActionEnd");
    });
}

void KovSceneManager::popView(bool animated) {
    finishTransition();
    const Ref<KovBaseView> leaving = getCurrentView();
    // The last view of a scene can't be popped; without any view this returns too.
    if (!getPrevView(leaving)) return;
    popToRootView();
    leaving->willHide();
    // Off the list at once, so that topScreen below finds the view beneath or its popup. The node
    // itself stays a child until the slide is over.
    getCurrentScene()->vViewList.pop_back();
    tellPrevious(*leaving, *topScreen());
    if (!animated) leaving->removeFromParent();

    const Ref<KovBaseView> view = getCurrentView();
    reveal(*view);
    if (!animated) return;
    slideViews(*leaving, *view, {director().visibleSize().width, 0}, [this, leaving] {
        ShowBlockLayer(false);
        leaving->removeFromParent();
    });
    ShowBlockLayer(true);  // what slides away clicks no more
}

// For a view that was covered. Popups are raised last, after willShow has made the view's mask
// visible.
void KovSceneManager::reveal(KovBaseView& view) {
    view.willShow();
    view.setVisible(true);
    showMasks(view, true);
    raisePopups(view);
}

void KovSceneManager::switchView(KovBaseView* view) {
    finishTransition();
    if (!view || !getCurrentScene()) return;
    popToRootView();
    view->setnPrevIndex(getCurrentSceneIndex());
    if (const Ref<KovBaseView> leaving = getCurrentView()) {
        // The new view takes over the place in the stack, so it inherits the previous index: if
        // the old one came from view 5, so does the new one. No parameters pass between the two.
        view->setnPrevIndex(leaving->getnPrevIndex());
        leaving->willHide();
        removeView(leaving);
    }
    addView(view);
}

void KovSceneManager::popToView(KovLayerIndex index) {
    finishTransition();
    const Ref<KovBaseView> leaving = getCurrentView();
    // An unknown index changes nothing; it also guarantees that the loop below ends.
    if (!getViewById(index)) return;
    for (Ref<KovBaseView> view = leaving; view->getnIndex() != index; view = getCurrentView()) {
        popToRootView();
        // With A, B, C, D open and B wanted, D hears willHide and goes, then C goes silently,
        // since it was hidden when D covered it. B then gets its parameters from D.
        if (view == leaving) view->willHide();
        removeView(view);
    }
    tellPrevious(*leaving, *topScreen());
    reveal(*getCurrentView());
}
