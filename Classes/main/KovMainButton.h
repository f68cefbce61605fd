#pragma once
#include "Classes/main/KovMainButtonId.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovMainButtonInfo;

// One entrance to a feature. It sees by itself whether it is hidden, locked, open or selected and whether something
// waits behind it; `update` looks again. What it opens stands in `features().hub`.
class KovMainButton : public engine::Node {
public:
    // What the tutorial says of the button stands on `guideParent`; without one the button isn't part of it yet.
    static KovMainButton* create(KovMainButtonId id, engine::Node* guideParent);
    bool init(KovMainButtonId id, engine::Node* guideParent);

    void update();
    bool hasNotify() const;
    void SetMainGuideMenuId(engine::Node* guideParent);

    KovMainButtonId getnId() const { return nId; }

    void onEnter() override;

private:
    bool isOffered() const;
    bool isSelect() const;  // the player is on the screen that it opens
    void showFrames(const KovMainButtonInfo& info);
    void onClickButton();
    bool openMenuView();

    KovMainButtonId nId = KovMainButtonId::none;
    engine::Weak<engine::Node> pGuideParNode;
    engine::Ref<KovMovableSprite> pButton;
    engine::Ref<engine::Sprite> pRedPoint;
};

// Opens what a feature has put there, as a popup or above the current view; false when the feature isn't open.
bool openHubFeature(KovMainButtonId id);
