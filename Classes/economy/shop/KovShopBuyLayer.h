#pragma once
#include "Classes/ui/boxes/Panel.h"

class KovShopProp;

// Shows an offer with all that the player may want to know of its item, and buys it when he agrees. Whether he can pay
// is for the server to say.
class KovShopBuyLayer : public Panel {
public:
    static KovShopBuyLayer* create(const KovShopProp& goods);  // null for an item that no table knows
    bool init(const KovShopProp& goods);

private:
    void onCloseBtnClick();
    void onBuyBtnClick(const KovShopProp& goods);
};
