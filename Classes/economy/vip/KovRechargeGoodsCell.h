#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovRechargeGood;

// The tile of one thing that real money buys: its price, and the gold with its bonus or the state of a card. Payment
// happens outside the game, so a tap only says that it isn't open.
class KovRechargeGoodsCell : public KovMovableSprite {
public:
    static KovRechargeGoodsCell* create();
    bool init() override;

    void show(const KovRechargeGood& good);

private:
    void showCard(const std::string& status, const char* tag);
    void showGold(const KovRechargeGood& good);

    engine::Node* content_ = nullptr;
};
