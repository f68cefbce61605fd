#pragma once
#include <vector>

#include "Classes/ui/boxes/FramedPopup.h"

class KovProp;

// Sells all of the player's junk in one step. It stays open when the server refuses.
class KovAutoSaleLayer : public FramedPopup {
public:
    using Junk = std::vector<const KovProp*>;

    static KovAutoSaleLayer* create(Junk junk);
    bool init(Junk junk);

    void shouldClose() override;

private:
    engine::Node* getPropInfo();
    void addProp(engine::Node* list, const KovProp& item, engine::Point at);
    void showCounts();
    void onOkBtnClick();
    void onSaleSuccess();

    Junk junk_;
    std::vector<engine::Label*> counts_;  // of each
    engine::Label* total_ = nullptr;
};
