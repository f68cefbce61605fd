#pragma once
#include <map>

#include "Classes/economy/draw/KovTakeCardManager.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

class KovTakeCardBoxLayer;

// The card draw: a claw machine with two boxes in it, and a third for a VIP. The boxes leave while the result of a draw
// is shown, and new ones come afterwards.
class KovTakeCardLayer : public KovBaseView {
public:
    static KovTakeCardLayer* create();
    bool init();

    void onEnter() override;
    void onExit() override;

private:
    using KovBaseView::init;

    void initBG();
    void onRefresh();
    void addBox();
    void toNormal();
    void showRewardPopLayer();

    HeldSheets sheets_{"Image/TakeCard/TakeCard_UI.plist", "Image/TakeCard/TakeCard_UI_2.plist"};
    engine::Node* pBoxContainer = nullptr;
    std::map<KovBoxType, KovTakeCardBoxLayer*> boxes_;
    engine::Weak<engine::Node> result_;
    bool bDecorated = false;  // the small claws are there
};
