#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

// The commander has risen: what has grown with his level, which features it opens and which come next. It shows the
// player's state of the moment at which it opens, over whatever screen that is.
class KovCMDLevelUpLayer : public FramedPopup {
public:
    static void show();
    bool init();

    void shouldClose() override {}  // only its button does

private:
    void addInfoLayer(float x);
    void addRewardLayer();
    void onCloseBtnClick();
};
