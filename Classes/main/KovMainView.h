#pragma once
#include <vector>

#include "Classes/framework/KovBaseView.h"
#include "Classes/main/Advertisement.h"
#include "Classes/main/ContinuousLogin.h"
#include "Classes/main/KovMainButton.h"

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
    void addCorners();
    void observe();
    void show(bool visible);
    void updateButtons();
    void arrangeRow();

    void onFormationUpdate();
    void showMainViewMoster();
    void RemoveMainViewMoster();

    std::vector<engine::Node*> layers_;               // of the city, from the back to the front
    std::vector<engine::Ref<engine::Node>> corners_;  // of the screen, with the buttons on them
    std::vector<engine::Ref<KovMainButton>> buttons_;
    std::vector<engine::Ref<engine::Node>> figures_;
    engine::Ref<ContinuousLogin> reward_;
    Advertisement advertisement_;
};
