#pragma once
#include "Classes/battle/BattleType.h"
#include "Classes/framework/screens/KovBasePopupLayer.h"

// What each unit has dealt in the battle that has just ended, measured against the best of all: the player's on the
// left, the rival's last wave on the right.
class KovBattleStatisticLayer : public KovBasePopupLayer {
public:
    static KovBattleStatisticLayer* create(BattleType type);
    bool init(BattleType type);

    void shouldClose() override { onCloseBtnClick(); }

private:
    void onCloseBtnClick();
};
