#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

struct LevelNews;

// The commander has risen: what has grown with his level, which features it opens and which come next. It opens over
// whatever screen there is.
class KovCMDLevelUpLayer : public FramedPopup {
public:
    static void show(const LevelNews& news);
    bool init(const LevelNews& news);

    void onExit() override;
    void shouldClose() override {}  // only its button does

private:
    void addInfoLayer(const LevelNews& news, float x);
    void addRewardLayer(const LevelNews& news);
    void onCloseBtnClick();
};
