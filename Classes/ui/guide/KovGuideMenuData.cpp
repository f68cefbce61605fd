/*
 * Puts the mark of the tutorial on a button and reports its steps when the button is used.
 * SetMenuId ties the button to a menu, listens for steps that open and close, and takes up those
 * that are open already. What is open stands in vActiveStepIds, from which showOpenStep picks the
 * one step to show; its Mark brings a ring and words, or the overlay of a forced step.
 * OptGuideStep empties the list, reports the steps, and shows what is open after that.
 */
#include "Classes/ui/guide/KovGuideMenuData.h"

#include <algorithm>

#include "Classes/framework/device/KovPlatInterface.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/guide/KovForceGuideLayer.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Value.h"

using namespace engine;

// The mark's place among the button's children, and the hint's among those of the text parent.
constexpr int kMarkZ = 100, kHintZ = 10;

static KovGuideManager& guide() { return *KovGuideManager::sharedInstance(); }

static bool contains(const std::vector<int>& ids, int id) { return std::find(ids.begin(), ids.end(), id) != ids.end(); }

namespace {

// Stands on a button while a step is open there. Coming onto the stage with it, it brings what the step shows, and
// takes that away again when the button leaves: nothing may cover the screen for a button that isn't there.
class Mark : public Node {
public:
    bool init(const KovGuideStepData& step, KovGuideMenuData& target, Node* textParent) {
        step_ = step;
        target_ = &target;
        textParent_ = textParent ? textParent : this;
        return true;
    }

    void onEnter() override {
        if (step_.getbIsForce()) return cover();
        addChild(GuideRing::create(target_->node()));
        if (step_.hasText() && textParent_) say();
    }

    void onExit() override {
        removeAllChildren();
        // The frame call uses the hint and the target, so it has to end before they go.
        scheduler().cancelAll(this);
        if (const auto hint = std::exchange(pNFGTLayer, nullptr)) hint->removeFromParent();
        const auto overlay = std::exchange(pFGTLayer, nullptr);
        if (overlay && overlay->isOnStage()) scenes().removeModalLayer(overlay);
    }

private:
    void cover() {
        pFGTLayer = KovForceGuideLayer::create(step_, *target_);
        scenes().pushModalLayer(pFGTLayer);
    }

    void say() {
        pNFGTLayer = KovNFGuideTextLayer::create(step_);
        textParent_->addChild(pNFGTLayer, kHintZ);
        // The button may be on its way, scroll or hide.
        const auto follow = [this](float) {
            pNFGTLayer->setVisible(isShown());
            pNFGTLayer->pointAt(target_->hintPoint(step_));
        };
        // Once at once, or the hint would stand at its parent's origin until the next frame.
        follow(0);
        scheduler().everyFrame(this, "hint", follow);
    }

    KovGuideStepData step_;
    KovGuideMenuData* target_ = nullptr;
    // Weak, since it may be the mark itself, which would otherwise keep itself alive.
    Weak<Node> textParent_;
    Ref<KovNFGuideTextLayer> pNFGTLayer;
    Ref<KovForceGuideLayer> pFGTLayer;
};

}  // namespace

Point KovGuideMenuData::hintPoint(const KovGuideStepData&) const {
    const Size size = node_.contentSize();
    return node_.convertToWorldSpace({size.width / 2, size.height / 2});
}

void KovGuideMenuData::takeMark() {
    // The local reference keeps the mark alive until its onExit has cleared up.
    if (const Ref<Node> mark = std::exchange(pGuideShare, nullptr)) mark->removeFromParent();
}

void KovGuideMenuData::takeHighlight() {
    if (!pGuideShare) return;
    const KovGuideStepData* const step = guide().GetStepDataFromId(shownStepId_);
    if (!step || !step->getbIsForce()) takeMark();
}

// One at a time: the latest, unless an earlier one is forced and it isn't.
void KovGuideMenuData::showOpenStep() {
    const KovGuideStepData* chosen = nullptr;
    for (const int id : vActiveStepIds) {
        const KovGuideStepData* const step = guide().GetStepDataFromId(id);
        // A step that leads to the cards stays in the list while their screen is open, but is not
        // shown.
        if (!step || (leadsToCards(id) && scenes().getViewById(KovLayerIndex::takeCard))) continue;
        // With 1001 forced and 1002 not, 1001 stays; a forced 1003 after them would take its
        // place.
        if (!chosen || step->getbIsForce() || !chosen->getbIsForce()) chosen = step;
    }
    // The same step keeps its mark; a new one would begin its hint and sound again.
    if (pGuideShare && chosen && chosen->getnId() == shownStepId_) return;
    takeMark();
    if (!chosen) return;
    shownStepId_ = chosen->getnId();
    pGuideShare = make<Mark>(*chosen, *this, pGuideTextParNode.get());
    node_.addChild(pGuideShare, kMarkZ);
}

bool KovGuideMenuData::SetMenuId(int menuId, Node* textParent) {
    if (menuId != nMenuId) {
        vActiveStepIds.clear();
        takeMark();
    }
    nMenuId = menuId;
    pGuideTextParNode = textParent;
    if (menuId == 0) return false;

    // Only now: of the hundreds of buttons few are in the tutorial.
    const auto number = [](Object* value) { return static_cast<int>(static_cast<Value*>(value)->integer()); };
    const auto hear = [&](const char* name, Notifications::Handler handler) {
        notifications().observe(&node_, name, std::move(handler));
    };
    hear("MSG_NewerGuide_UpdateMenuSt", [=](Object* step) { UpdateGuideStyle(number(step)); });
    hear("MSG_NewerGuide_RemoveStep", [=](Object* step) { onRemoveSteps(number(step)); });
    hear("MSG_NewerGuide_DelayOpt", [=](Object* menu) { onDelayGuideOpt(number(menu)); });

    bool isAnyOpen = false;
    // Steps that opened before this button listened sent their message without it. They count in
    // the answer even if the button is folded away and UpdateGuideStyle passes them over.
    for (const int step : guide().GetMenuStepsFromId(menuId)) {
        if (!guide().CheckStepIdActive(step)) continue;
        isAnyOpen = true;
        UpdateGuideStyle(step);
    }
    return isAnyOpen;
}

bool KovGuideMenuData::CheckIsActive(int menuId) { return guide().CheckMenuCanActive(menuId); }

void KovGuideMenuData::UpdateGuideStyle(int stepId) {
    // The message reaches the buttons of other menus too, so steps that aren't of this menu are
    // dropped, as are those already listed.
    if (contains(vActiveStepIds, stepId) || !contains(guide().GetMenuStepsFromId(nMenuId), stepId)) return;
    // Not listed either, so that SetMenuId can take it up later.
    if (isFoldedAway()) return;
    vActiveStepIds.push_back(stepId);
    showOpenStep();
}

void KovGuideMenuData::OptGuideStep() {
    if (nMenuId == 0 || vActiveStepIds.empty()) return;
    // A report, or what it sets off, may drop the last reference to the button.
    const Ref<Node> held(&node_);
    takeMark();
    // Taken out first: the report may open the next step on this very button.
    const std::vector<int> done = std::exchange(vActiveStepIds, {});
    for (const int step : done) {
        KovPlatInterface& platform = *KovPlatInterface::sharedInstance();
        platform.guideEvent(platform.getServerId(), step,
                            KovProtagonistManager::sharedInstance()->GetCommander()->getsName().c_str());
        if (leadsToCards(step))
            vActiveStepIds.push_back(step);  // until a card is looked at
        else
            guide().RemoveProcessedStepId(step);
    }
    // Shows a step that was put back above, or one that opened during the reports.
    showOpenStep();
}

void KovGuideMenuData::onDelayGuideOpt(int menuId) {
    if (menuId == nMenuId) OptGuideStep();
}

void KovGuideMenuData::onRemoveSteps(int stepId) {
    const auto found = std::find(vActiveStepIds.begin(), vActiveStepIds.end(), stepId);
    if (found == vActiveStepIds.end()) return;
    vActiveStepIds.erase(found);
    if (stepId == shownStepId_) showOpenStep();
}
