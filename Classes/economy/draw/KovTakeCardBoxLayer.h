#pragma once
#include "Classes/economy/draw/KovTakeCardManager.h"
#include "engine/nodes/Node.h"

class KovTakeCardCheckLayer;

// A box in the cabinet. Its front tells what it holds and costs; its button brings down the claw, and unrolls the panel
// with the buttons to draw.
class KovTakeCardBoxLayer : public engine::Node {
public:
    static KovTakeCardBoxLayer* create(KovBoxType type);
    bool init(KovBoxType type);

    void onEnter() override;
    void toNormal();  // rolls the panel up

private:
    using Node::init;

    void initInfo();
    void addNormalPriceTag();
    void addInfoRed();
    void onAddCheckBtn();
    void onCheckClick();
    void removeZhuaZi();

    KovBoxType nBoxType = KovBoxType::none;
    engine::Node* pContent = nullptr;  // all that gives way to the panel
    engine::Node* pClaw = nullptr;     // these two while it is open
    KovTakeCardCheckLayer* pCheckLayer = nullptr;
};
