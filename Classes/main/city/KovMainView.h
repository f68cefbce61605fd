#pragma once
#include <vector>

#include "Classes/framework/screens/KovBaseView.h"
#include "Classes/main/KovMainButton.h"
#include "Classes/main/city/Advertisement.h"
#include "Classes/main/city/ContinuousLogin.h"
#include "Classes/ui/KovRootUILayer.h"

// The city: the player's formation on its street, the entrances to the features around it, and what there is to
// announce. While it is on top, the scene shows commander, menu and chat.
class KovMainView : public KovBaseView {
public:
    static KovMainView* create();
    bool init();

    void willShow() override;
    void willHide() override;
    void setParamFromNext(KovLayerIndex next, const ParamMap& params) override;
    void onExit() override;

private:
    using Buttons = std::vector<engine::Ref<KovMainButton>>;

    engine::Node* addCorner(engine::Size size, ROOTACHTYPE corner, std::initializer_list<KovMainButtonId> entries,
                            engine::Point step, Buttons& buttons);
    void observe();
    void show(bool visible);

    void onLevelUpdate();
    void onActivityUpdate();
    void onSignUpdate() { updateButton(KovMainButtonId::signIn); }
    void onMailUpdate() { updateButton(KovMainButtonId::mail); }
    void onTCardUpdate() { updateButton(KovMainButtonId::takeCard); }
    void updateButton(KovMainButtonId id);
    void refreshMailLayer();

    void onFormationUpdate();
    void showMainViewMoster();
    void RemoveMainViewMoster();

    std::vector<engine::Node*> layers_;               // of the city, from the back to the front
    std::vector<engine::Ref<engine::Node>> corners_;  // of the screen, with the buttons on them
    Buttons battles_, column_, row_;
    std::vector<engine::Ref<engine::Node>> figures_;
    engine::Ref<ContinuousLogin> reward_;
    Advertisement advertisement_;
};
