#pragma once
#include <vector>

#include "Classes/economy/draw/KovTakeCardManager.h"
#include "Classes/framework/screens/KovBasePopupLayer.h"

// The result of the last draw: the claw brings a box and pulls off its lid, and the cards fly out one by one. A soldier
// among them holds up the rest until his own card has been seen. It lies over the cabinet, whose pictures it uses.
class KovTakeCardPopLayer : public KovBasePopupLayer {
public:
    static KovTakeCardPopLayer* create();
    bool init();

    struct Layout;

private:
    using KovBasePopupLayer::init;

    // In the order in which they happen.
    void onAddBox();
    void onOpenBox();
    void onOpenBoxPreStart();
    void doTitle();
    void onShowItem();
    void onSoldierCard(int soldier);
    void doBtnLayer();
    void onOkBtnClick();
    void onBuyAgainClick();
    void onClose();

    engine::Node* createCard(const KovReward& reward, bool hasNameBar) const;
    bool checkIsSpecial(const KovPropTemplate& item) const;

    int nBuyType = -1;
    KovBoxType box_ = KovBoxType::yellow;
    std::vector<KovReward> vRewardList;
    const Layout* layout_ = nullptr;
    size_t nShowIndex = 0;  // of the next card
    engine::Node *pBoxLayer = nullptr, *pBoxLid = nullptr, *pClaw = nullptr, *pLight = nullptr;
};
