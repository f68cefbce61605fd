// Popups, modal layers, and what else covers the screen.
#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/framework/loading/KovLoadingLayer.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/KovWaitNetLayer.h"
#include "Classes/framework/screens/TouchBlock.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"
#include "engine/input/Input.h"

using namespace engine;

// --- popups ---

// One mask dims the screen: that of the topmost opaque popup. Transparent ones above it keep their clear masks.
void KovSceneManager::showMasks(const PopupHost& place, bool visible) {
    // Runs from the top popup down. With an opaque A, an opaque B and a transparent C on top, C
    // and B show their masks, B then turns the flag off, and A's mask is hidden. Called with
    // false, it hides every mask of the place.
    for (auto popup = place.vPopupList.rbegin(); popup != place.vPopupList.rend(); ++popup) {
        if (Node* mask = (*popup)->getpMaskLayer()) mask->setVisible(visible);
        if (!(*popup)->isTransparent()) visible = false;
    }
}

// Where a slide leads; nowhere for the other kinds.
static Point wayOf(KovAnimationType animation) {
    const Size screen = director().visibleSize();
    switch (animation) {
        case KovAnimationType::slideRight:
            return {screen.width, 0};
        case KovAnimationType::slideLeft:
            return {-screen.width, 0};
        case KovAnimationType::slideDown:
            return {0, -screen.height};
        case KovAnimationType::slideUp:
            return {0, screen.height};
        default:
            return {};
    }
}

static Point middleOfScreen() {
    const Size screen = director().visibleSize();
    return {screen.width / 2, screen.height / 2};
}

// The popup joins its place's list before its panel moves, so whoever asks for the top screen
// during the movement already gets the new popup.
void KovSceneManager::pushPopupLayer(KovBasePopupLayer* popup, KovAnimationType animation) {
    // The end of a running movement may itself open or close screens, so the current place is read
    // only afterwards.
    finishTransition();
    PopupHost* const place = currentPlace();
    if (!popup || !place) return;
    input().cancelTouches();  // a finger that rests on a button would click it behind the popup
    // Has to be read before the push, for afterwards the popup itself is on top. It holds when the
    // scene has neither a view nor a popup above it; such a popup appears without movement.
    const bool isFirstOfScene = topScreen() == getCurrentScene();
    tellNext(*topScreen(), *popup);
    place->vPopupList.push_back(popup);
    showMasks(*place, true);

    Node* const panel = popup->getpUILayer();
    if (!panel || isFirstOfScene) return;
    // The panel already stands where it is to end, so a slide starts one screen short of it. With
    // slideUp on a screen 640 high, a panel meant for y = 0 starts at -640 and rises by 640.
    const Point way = wayOf(animation), at = panel->position();
    const auto arrived = [this] {
        // The block goes before the news is posted. A listener may open the next popup, and that
        // one's block would be taken down again if the order were reversed.
        ShowBlockLayer(false);
        notifications().post("MSG_Panel_PopupLayerActionEnd");
    };
    // Growing runs from scale 0 in the middle of the screen to the panel's own position at scale
    // 1.
    if (animation == KovAnimationType::grow) {
        ShowBlockLayer(true);
        panel->setPosition(middleOfScreen());
        panel->setScale(0);
        transition_->zoom(panel, at, 1, arrived);
    } else if (way != Point{}) {
        ShowBlockLayer(true);
        panel->setPosition(at - way);
        transition_->slide({panel}, way, arrived);
    }
}

void KovSceneManager::popPopupLayer(KovAnimationType animation) { closePopup(getCurrentPopupLayer(), animation); }

// Searches every scene and every view in the stacks, covered ones too, because a popup may be
// closed while another screen lies over it. Null means that no list holds it, for instance because
// it was closed before.
PopupHost* KovSceneManager::placeOf(const KovBasePopupLayer* popup) const {
    const auto holds = [popup](const PopupHost& place) {
        return std::find(place.vPopupList.begin(), place.vPopupList.end(), popup) != place.vPopupList.end();
    };
    for (const Ref<KovBaseScene>& scene : vSceneList) {
        if (holds(*scene)) return scene;
        for (const Ref<KovBaseView>& view : scene->vViewList) {
            if (holds(*view)) return view;
        }
    }
    return nullptr;
}

void KovSceneManager::closePopup(KovBasePopupLayer* popup, KovAnimationType animation) {
    // Erasing the popup from its list may drop the last reference, and so may the end of a running
    // movement, so it is held from here on.
    const Ref<KovBasePopupLayer> leaving(popup);
    finishTransition();
    if (!leaving) return;
    PopupHost* const place = placeOf(leaving);
    // Decided before the erase, since afterwards the popup is no longer the current one. Only the
    // top popup reports back to the screen below and moves out.
    const bool isOnTop = leaving == getCurrentPopupLayer();
    if (place) {
        auto& popups = place->vPopupList;
        popups.erase(std::find(popups.begin(), popups.end(), leaving));
        // With the popup out of the list, topScreen() is the screen that lay beneath it.
        if (isOnTop) tellPrevious(*leaving, *topScreen());
        // The topmost opaque popup may have changed, so the masks are set anew. In a place that is
        // covered they all stay hidden.
        showMasks(*place, place == currentPlace());
    }

    Node* const panel = leaving->getpUILayer();
    const Point way = wayOf(animation);
    // The list has let go of the popup by now, so this capture keeps it and its panel alive until
    // the movement has ended.
    const auto gone = [this, leaving] {
        leaving->removeFromParent();
        ShowBlockLayer(false);
    };
    if (isOnTop && panel && animation == KovAnimationType::shrink) {
        ShowBlockLayer(true);
        leaving->getpMaskLayer()->run(fadeOut(Transition::kZoomTime));
        transition_->zoom(panel, middleOfScreen(), 0, gone);
    } else if (isOnTop && panel && way != Point{}) {
        // The panel leaves from where it stands: slideDown on a screen 640 high takes it from y =
        // 0 to -640, and only then is the popup removed.
        ShowBlockLayer(true);
        transition_->slide({panel}, way, gone);
    } else {
        // Popups below the top, those without a panel and those closed with no movement leave at
        // once.
        leaving->removeFromParent();
    }
}

// Only the top popup passes its parameters on, straight to the view or scene at the bottom; those
// in between go without a word. It has to speak before the removal, which takes its parts away.
void KovSceneManager::popToRootView() {
    finishTransition();
    const Ref<KovBasePopupLayer> top = getCurrentPopupLayer();
    if (!top) return;
    tellPrevious(*top, *currentPlace());
    removePopups(*currentPlace());
}

void KovSceneManager::removePopups(PopupHost& place) {
    // The list is emptied before the first popup leaves, so code that runs on an exit finds no
    // popups here and cannot change the list being walked.
    for (const Ref<KovBasePopupLayer>& popup : std::exchange(place.vPopupList, {})) popup->removeFromParent();
}

void KovSceneManager::removeAllPopups(KovBaseScene& scene) {
    removePopups(scene);
    for (const Ref<KovBaseView>& view : scene.vViewList) removePopups(*view);
}

// --- modal layers ---

void KovSceneManager::pushModalLayer(KovBaseModalLayer* layer) {
    // This only records the layer; putting it on the stage is up to the caller.
    if (layer) vModalLayerList.push_back(layer);
}

void KovSceneManager::popModalLayer() {
    if (!vModalLayerList.empty()) removeModalLayer(vModalLayerList.back());
}

// With several layers of the same index, the one pushed first goes.
void KovSceneManager::removeModalLayer(KovLayerIndex index) {
    const auto found = std::find_if(vModalLayerList.begin(), vModalLayerList.end(),
                                    [index](const auto& layer) { return layer->getnIndex() == index; });
    if (found != vModalLayerList.end()) removeModalLayer(*found);
}

void KovSceneManager::removeModalLayer(KovBaseModalLayer* layer) {
    const auto found = std::find(vModalLayerList.begin(), vModalLayerList.end(), layer);
    if (found == vModalLayerList.end()) return;
    // The list may hold the last reference, and the layer is still needed after the erase.
    const Ref<KovBaseModalLayer> held(layer);
    vModalLayerList.erase(found);
    layer->removeFromParent();
}

// --- over the whole screen ---

void KovSceneManager::SetWaitNetLayer(bool show) {
    // Made at the first request and then kept, so later calls only show or hide it.
    if (show && !pWaitNetLayer && pDeviceLayer) {
        pWaitNetLayer = KovWaitNetLayer::create();
        pDeviceLayer->addChild(pWaitNetLayer, DeviceZ::waiting);
    }
    if (pWaitNetLayer) pWaitNetLayer->setVisible(show);
    if (pDeviceLayer) pDeviceLayer->watchSpinner(show);
    if (show) input().cancelTouches();  // a finger that rests on another button would send a second request
}

bool KovSceneManager::isWaitingForAnswer() const { return pWaitNetLayer && pWaitNetLayer->isVisible(); }

// This is a flag and not a count: a single call with false lifts the block, however many calls
// with true came before.
void KovSceneManager::ShowBlockLayer(bool show) {
    if (show && !pBlockLayer && pDeviceLayer) {
        pBlockLayer = Layer::create(director().visibleSize());
        pBlockLayer->listenToTouches({[](Touch&) { return true; }, {}, {}, {}, true});
        pDeviceLayer->addChild(pBlockLayer, DeviceZ::waiting);
    }
    if (pBlockLayer) pBlockLayer->setVisible(show);
    if (show) input().cancelTouches();  // a finger that is down already would close a popup twice, or open a second
}

// The loading screen takes the touches itself, so that no popup's movement can end its block.
bool KovSceneManager::IsBlockState() const {
    // Three covers count independently, so hiding the block layer does not end the state while the
    // loading screen or a TouchBlock is up.
    return (pBlockLayer && pBlockLayer->isVisible()) || (pLoadingLayer && pLoadingLayer->isVisible()) ||
           TouchBlock::isAnyUp();
}

void KovSceneManager::ShowAutoUpdateLayer(bool show) {
    constexpr int kTag = 10086;
    // Removing first lets a repeated call replace the update screen instead of stacking a second
    // one.
    pDeviceLayer->removeChildByTag(kTag);
    if (show && features().updateScreen) pDeviceLayer->addChild(features().updateScreen(), DeviceZ::panel, kTag);
}

// This and the setters below reach only the scene that is current now. Without a scene the call is
// lost, and nothing is kept for one that opens later.
void KovSceneManager::setPlayerVisible(bool visible) {
    if (KovBaseScene* scene = getCurrentScene()) scene->setHeadVisible(visible);
}
void KovSceneManager::setResourceVisible(bool visible) {
    if (KovBaseScene* scene = getCurrentScene()) scene->setWealthVisible(visible);
}
void KovSceneManager::setMenuVisible(bool visible) {
    if (KovBaseScene* scene = getCurrentScene()) scene->setMenuVisible(visible);
}
void KovSceneManager::setReturnVisible(bool visible) {
    if (KovBaseScene* scene = getCurrentScene()) scene->setReturnVisible(visible);
}
void KovSceneManager::setChatMenuVisible(bool visible) {
    if (KovBaseScene* scene = getCurrentScene()) scene->setChatVisible(visible);
}
