#pragma once
#include <vector>

#include "engine/nodes/Node.h"

class KovGuideStepData;

// Makes a button a place of the tutorial: while a step of its menu is open the button shows that, and pressing it
// completes the step. The second base of KovMovableSprite and KovGuideMenuItem.
class KovGuideMenuData {
public:
    // The tutorial knows its places by menu ids; 0 takes the button out of it. What a step says stands on `textParent`,
    // or else on the button. Answers whether a step is open here.
    bool SetMenuId(int menuId, engine::Node* textParent = nullptr);
    // Completes what is open here. Each click does so by itself, right before its handler runs.
    void OptGuideStep();

    static bool CheckIsActive(int menuId);  // whether a step of that menu is open

    int getnMenuId() const { return nMenuId; }
    const std::vector<int>& getvActiveStepIds() const { return vActiveStepIds; }

    // For the overlay of a forced step, which takes the touches in the button's place.
    engine::Node& node() const { return node_; }
    virtual void showPressed(bool pressed) = 0;
    virtual void click() = 0;

    // Where the words of a step that forces nothing stand, in world space.
    virtual engine::Point hintPoint(const KovGuideStepData& step) const;

protected:
    explicit KovGuideMenuData(engine::Node& node) : node_(node) {}
    ~KovGuideMenuData() = default;

    void takeHighlight();  // and the hint; their step stays open, and a forced one keeps its overlay

private:
    // Its menu is shut or on its way; once it has opened it sets the id again.
    virtual bool isFoldedAway() const { return false; }
    // It shows this step until the card screen is open, where another button completes it.
    virtual bool leadsToCards(int /*stepId*/) const { return false; }

    void UpdateGuideStyle(int stepId);
    void onRemoveSteps(int stepId);
    void onDelayGuideOpt(int menuId);
    void showOpenStep();
    void takeMark();

    engine::Node& node_;
    int nMenuId = 0;
    std::vector<int> vActiveStepIds;
    engine::Weak<engine::Node> pGuideTextParNode;
    engine::Ref<engine::Node> pGuideShare;  // on the button; brings and takes all that a step shows
    int shownStepId_ = 0;                   // that step
};
