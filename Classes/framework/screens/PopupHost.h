#pragma once
#include <vector>

#include "Classes/framework/screens/KovBasePopupLayer.h"

// A screen that popups open on: a view, or a scene while it has no view. They share its hooks.
class PopupHost : public Screen {
public:
    void willShow() override;
    void willHide() override;
    void willLoad() override;
    void willUnload() override;

    std::vector<engine::Ref<KovBasePopupLayer>> vPopupList;  // bottom first; the scene manager's
};
