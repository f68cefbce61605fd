#pragma once
#include <vector>

#include "engine/nodes/Layer.h"

class Grid;
class KovRechargeGood;

// The recharge screen's tab of goods, three in a row. The store's reviewers see no cards, but goods of their own.
class KovRechargeGoodsLayer : public engine::Layer {
public:
    static KovRechargeGoodsLayer* create();
    bool init();

private:
    void onGoodsUpdate();

    Grid* grid_ = nullptr;
    std::vector<const KovRechargeGood*> vShownGoods;  // the manager reads them once, and keeps them
};
