#pragma once
#include "Classes/framework/screens/KovBaseModalLayer.h"
#include "Classes/ui/guide/GuideRing.h"
#include "Classes/ui/guide/KovNFGuideTextLayer.h"

class KovGuideMenuData;

// The place next to a button for longer words, in world space.
engine::Point besideButton(const engine::Node& button);

// Covers the screen for a forced step: the only thing left to press is the step's button. It leaves with its
// button. Of several the latest shows, and the others wait unseen beneath it for their turn.
class KovForceGuideLayer : public KovBaseModalLayer {
public:
    static KovForceGuideLayer* create(const KovGuideStepData& step, KovGuideMenuData& target);
    bool init(const KovGuideStepData& step, KovGuideMenuData& target);

    void onExit() override;

    bool isPressing() const { return bool(touch_); }  // the button, for the finger that is down

    bool onTouchBegan(engine::Touch& touch) override;
    void onTouchMoved(engine::Touch& touch) override;
    void onTouchEnded(engine::Touch& touch) override;
    void onTouchCancelled(engine::Touch& touch) override;

private:
    void createSharedLayer();  // the ring and the words
    void removeSharedLayer();
    void follow();  // the button, which may be on its way
    bool isOnTarget(const engine::Touch& touch) const;
    void onMenuItemClicked();

    KovGuideStepData step_;
    KovGuideMenuData* target_ = nullptr;
    engine::Weak<engine::Node> button_;  // the same, to know whether it still exists
    engine::Ref<GuideRing> highlight_;
    engine::Ref<KovNFGuideTextLayer> hint_;
    engine::Weak<engine::Touch> touch_;
};
