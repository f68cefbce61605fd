#pragma once
#include "Classes/pvp/mining/MineParts.h"

// The mines of others that are on offer for robbing, each on a card. It asks for them anew whenever it opens, and shows
// the loot when the player comes back from a battle.
class KovMiningOtherLayer : public MinePopup {
public:
    static KovMiningOtherLayer* create();
    bool init();

private:
    void onMineUpdate();
    static void onShowReward();

    engine::Node* cards_ = nullptr;
};

// The card of one of them.
class KovMiningOtherMine : public engine::Node {
public:
    static KovMiningOtherMine* create(const KovMine& mine);
    bool init(const KovMine& mine);
};
