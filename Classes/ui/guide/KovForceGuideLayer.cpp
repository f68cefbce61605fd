/*
 * Runs the overlay of a forced tutorial step, from its opening to the press on its button. init()
 * strips the overlay that showed before, and onExit() lets the next one beneath build its ring and
 * words again. A touch that begins and ends on the target leads to onMenuItemClicked(), which
 * removes the layer, blocks other clicks if a forced step is to follow, and then clicks the
 * button. The weak button_ tells whether target_ may still be used.
 */
#include "Classes/ui/guide/KovForceGuideLayer.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/guide/GuideSteps.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/guide/KovGuideMenuData.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/input/Input.h"

using namespace engine;

constexpr float kHintAside = 300, kHintBelow = 90;  // design pixels from the button

// The words go towards the middle of the screen: left of a button in the right half, otherwise to
// its right.
Point besideButton(const Node& button) {
    const Size size = button.contentSize();
    const Point middle = button.convertToWorldSpace({size.width / 2, size.height / 2});
    const bool isRight = middle.x > director().frameSize().width / 2;
    return middle + scaled(Point{isRight ? -kHintAside : kHintAside, -kHintBelow});
}

// Null when no forced step is open.
static KovForceGuideLayer* topOverlay(const Node& device) {
    // Searched from the end, so of several overlays the last in the list wins.
    for (auto child = device.children().rbegin(); child != device.children().rend(); ++child) {
        auto* const overlay = dynamic_cast<KovForceGuideLayer*>(child->get());
        if (overlay && overlay->isOnStage()) return overlay;
    }
    return nullptr;
}

KovForceGuideLayer* KovForceGuideLayer::create(const KovGuideStepData& step, KovGuideMenuData& target) {
    return make<KovForceGuideLayer>(step, target);
}

bool KovForceGuideLayer::init(const KovGuideStepData& step, KovGuideMenuData& target) {
    scenes().removeModalLayer(KovLayerIndex::clickBlocker);
    // The earlier overlay stays where it is, without ring and words, until its turn comes in
    // onExit().
    if (KovForceGuideLayer* const earlier = topOverlay(*scenes().getpDeviceLayer())) earlier->removeSharedLayer();
    KovBaseModalLayer::init(KovLayerIndex::forceGuide, true);
    step_ = step;
    target_ = &target;
    button_ = &target.node();
    createSharedLayer();
    return true;
}

void KovForceGuideLayer::onExit() {
    KovBaseModalLayer::onExit();
    // Nothing is rebuilt when the whole device layer leaves the stage. The check of highlight_
    // below matters when a lower overlay leaves: the top one still has its ring and must not get a
    // second.
    KovForceGuideLayer* const next = parent()->isOnStage() ? topOverlay(*parent()) : nullptr;
    if (next && !next->highlight_) next->createSharedLayer();
}

void KovForceGuideLayer::createSharedLayer() {
    highlight_ = GuideRing::create(*button_.get());
    pContentLayer->addChild(highlight_);
    hint_ = KovNFGuideTextLayer::create(step_);
    pContentLayer->addChild(hint_);
    follow();
    scheduler().everyFrame(this, "follow", [this](float) { follow(); });
}

// The voice ends with the words.
void KovForceGuideLayer::removeSharedLayer() {
    // isOnTarget() uses highlight_ unchecked, so no press may still be running once the ring is
    // gone.
    input().cancelTouchesOf(this);
    scheduler().cancel(this, "follow");
    pContentLayer->removeAllChildren();
    highlight_ = nullptr;
    hint_ = nullptr;
}

// Climbs from the button until it meets the popup or its UI layer. Running out of parents means
// that the button lies outside the popup.
static bool isUnderPopup(const Node& button) {
    const KovBasePopupLayer* const popup = scenes().getCurrentPopupLayer();
    const Node* around = &button;
    while (popup && around && around != popup && around != popup->getpUILayer()) around = around->parent();
    return popup && !around;
}

void KovForceGuideLayer::follow() {
    if (!button_) return;
    // A battle or a popup may cover the button meanwhile. Nobody could press it then, and nothing else either.
    const bool isThere = button_->isShown() && !isUnderPopup(*button_.get());
    setVisible(isThere);
    pContentLayer->setVisible(isThere);
    // Takes off half the button's height as well, so that the distance counts from its lower edge:
    // for a height of 80, another 40 below besideButton().
    hint_->pointAt(besideButton(*button_.get()) - Point{0, button_->contentSize().height / 2});
}

// --- the finger ---

bool KovForceGuideLayer::isOnTarget(const Touch& touch) const {
    if (button_ && isUnderPopup(*button_.get())) return false;  // it has opened since the last frame
    // The ring reaches beyond the button, so a finger just beside it still counts.
    return highlight_->containsWorldPoint(touch.location()) ||
           (button_ && button_->containsWorldPoint(touch.location()));
}

bool KovForceGuideLayer::onTouchBegan(Touch& touch) {
    // Returns true off the target as well, which keeps the touch from what lies beneath. A second
    // finger can't take over a press.
    if (touch_ || !button_ || !highlight_ || !isOnTarget(touch)) return true;
    touch_ = &touch;
    target_->showPressed(true);
    return true;
}

void KovForceGuideLayer::onTouchMoved(Touch& touch) {
    if (touch_.get() == &touch && button_) target_->showPressed(isOnTarget(touch));
}

void KovForceGuideLayer::onTouchEnded(Touch& touch) {
    if (touch_.get() != &touch) return;
    // Closes the press before the click, since onMenuItemClicked() removes this layer.
    onTouchCancelled(touch);
    if (isOnTarget(touch)) onMenuItemClicked();
}

void KovForceGuideLayer::onTouchCancelled(Touch& touch) {
    if (touch_.get() != &touch) return;
    touch_ = nullptr;
    if (button_) target_->showPressed(false);
}

// Keeps the player from wandering off before the next forced step shows. Should none come, as after a refusal or a
// lost request, he goes on without the rest of the lesson.
static void blockClicks(int step) {
    KovBaseModalLayer* const blocker = KovBaseModalLayer::create(KovLayerIndex::clickBlocker, true);
    scenes().pushModalLayer(blocker);
    constexpr float kWait = KovGuideManager::kLongestWait;
    scheduler().everyFrame(blocker, "free", [blocker, step, left = kWait](float seconds) mutable {
        // The time comes last in the condition, so it runs down only while no answer is awaited
        // and nothing blocks the screen.
        if (scenes().isWaitingForAnswer() || scenes().IsBlockState() || (left -= seconds) > 0) return;
        logWarning("nothing follows the tutorial's step %d", step);
        scenes().removeModalLayer(blocker);
        KovGuideManager::sharedInstance()->giveUp(step);
    });
}

// Whether another forced step follows at once. In the first battle there is time to fight before it.
static bool leadsOn(int step) {
    // The step firstBattleWon itself is outside the range, so it can lead on.
    const bool isInBattle = step >= GuideStep::firstBattle && step < GuideStep::firstBattleWon;
    const KovGuideStepData* const next = KovGuideManager::sharedInstance()->GetStepDataFromId(step + 1);
    return !isInBattle && next && next->getbIsForce();
}

void KovForceGuideLayer::onMenuItemClicked() {
    // Removal may drop the last other reference, yet step_ and target_ are needed below it.
    const Ref<KovForceGuideLayer> held(this);
    const Ref<Node> button(button_.get());
    scenes().removeModalLayer(this);
    if (!button) return;
    // The blocker has to be up before the click: a step that the click opens at once removes it in
    // init(). An overlay that has just had its turn beneath makes it unnecessary.
    if (leadsOn(step_.getnId()) && !topOverlay(*scenes().getpDeviceLayer())) blockClicks(step_.getnId());
    target_->click();
}
