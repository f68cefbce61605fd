#pragma once
#include <vector>

#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

class KovRechargePrivilegeLayer;

// The player's VIP level and the way to the next, over two tabs: what real money buys, and what each level gives.
// Payment happens outside the game, so none of the game's buttons leads here.
class KovRechargeLayer : public KovBaseView {
public:
    static KovRechargeLayer* create();          // on the goods
    static KovRechargeLayer* createVipLayer();  // on the privileges
    bool init();

private:
    void onRechargeButton();
    void onPrivilegeButton();
    void showTab(bool isGoods);
    void onVipUpdate();
    void showWayTo(int level, int gold);

    HeldSheets sheets_{"Image/Recharge/Recharge.plist"};
    engine::Node* vipLayer = nullptr;
    KovRechargePrivilegeLayer* privileges_ = nullptr;
    std::vector<engine::Node*> goodsTab_, privilegesTab_;  // what shows on each
};
