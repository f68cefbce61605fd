#pragma once
#include <vector>

#include "Classes/framework/screens/KovBaseView.h"

// Base of the four scenes. A scene fills the game area and carries a stack of views.
class KovBaseScene : public PopupHost {
public:
    virtual bool init(KovLayerIndex index);

    // The parts of the bar that the main scene keeps above its views; other scenes have none.
    virtual void setHeadVisible(bool) {}
    virtual void setWealthVisible(bool) {}
    virtual void setMenuVisible(bool) {}
    virtual void setReturnVisible(bool) {}
    virtual void setChatVisible(bool) {}

    std::vector<engine::Ref<KovBaseView>> vViewList;  // bottom first; the scene manager's
};
