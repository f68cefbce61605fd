#pragma once
#include "Classes/framework/screens/KovBasePopupLayer.h"

// What a box of the tower will bring, on a small card beside it.
class TowerShowRewardLayer : public KovBasePopupLayer {
public:
    // The amounts as the table has them; `box` is a point of the world.
    static TowerShowRewardLayer* create(int dollars, int towerCoins, engine::Point box);
    bool init(int dollars, int towerCoins, engine::Point box);

    void shouldClose() override;

private:
    void showLines();

    int nCoin = 0, nTowerCoin = 0;
};
