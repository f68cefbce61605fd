#pragma once
#include "Classes/pvp/tower/KovTowerFieldData.h"
#include "Classes/ui/boxes/FramedPopup.h"

// The choice of difficulty that resets the tower. The answer goes to the tower's screen.
class KovTowerSelHardLayer : public FramedPopup {
public:
    static KovTowerSelHardLayer* create();
    bool init();

    void shouldClose() override;

private:
    void addSign(TowerHardLevel level, const char* picture, float x, bool isOpen);
    void onMenuBtnClick(TowerHardLevel level);
    void CloseBtnClick();
};
