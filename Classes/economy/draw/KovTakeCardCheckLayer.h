#pragma once
#include <string>
#include <vector>

#include "Classes/economy/draw/KovTakeCardManager.h"
#include "engine/nodes/Node.h"

class KovMovableSprite;

// The panel that unrolls over a box, between its lid and its bottom: prices and buttons for one draw and for ten, or
// the hot items of the VIP box.
class KovTakeCardCheckLayer : public engine::Node {
public:
    static constexpr float kLidOpenY = 355;  // design pixels

    static KovTakeCardCheckLayer* create(KovBoxType type);
    bool init(KovBoxType type);

    KovMovableSprite* getpBuyOne() const { return pBuyOne; }
    void hideAction();  // takes 0.4 seconds, and no more taps

private:
    using Node::init;

    void initNormal();
    void initVip();
    void addInfo(const std::string& words);
    void addPrice(int type, float y);
    KovMovableSprite* addBuyBtn(int type, float y);
    void roll(bool open, float wait, float seconds);
    void onBuyBtnClick(int type);

    KovBoxType nBoxType = KovBoxType::none;
    engine::Node *pContent = nullptr, *pStencil = nullptr, *lid_ = nullptr, *bottom_ = nullptr;
    KovMovableSprite* pBuyOne = nullptr;
    std::vector<KovMovableSprite*> buttons_;  // that take taps
};
