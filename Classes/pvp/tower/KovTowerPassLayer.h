#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

// Congratulates on the first climb to the top, which has opened the senior tower.
class KovTowerPassLayer : public FramedPopup {
public:
    static KovTowerPassLayer* create();
    bool init();

    void shouldClose() override;
};
