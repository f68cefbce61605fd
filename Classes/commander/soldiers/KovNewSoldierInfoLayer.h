#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

class SolrBaseSoldier;

// A kind of soldier that the player can't recruit yet: how it looks and grows, what it can do, and where the handbooks
// are found that it takes.
class KovNewSoldierInfoLayer : public FramedPopup {
public:
    static KovNewSoldierInfoLayer* create(const SolrBaseSoldier& kind);
    bool init(const SolrBaseSoldier& kind);

private:
    void initLeftContent();
    void addGrowth();
    void addTabs();
    void onGetWayBtnClick();
    void onBaseInfoBtnClick();

    const SolrBaseSoldier* pTemplate = nullptr;
    engine::Node* pTabContent = nullptr;
};
