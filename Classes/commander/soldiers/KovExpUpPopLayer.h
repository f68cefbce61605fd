#pragma once
#include <string>
#include <vector>

#include "Classes/player/items/ItemUses.h"
#include "Classes/player/units/Experience.h"
#include "Classes/ui/boxes/FramedPopup.h"

class ExperienceBar;

// Feeds one soldier with any of the player's experience items. Each tap shows its result at once; the server hears of
// them all when the popup is closed.
class KovExpUpPopLayer : public FramedPopup {
public:
    static KovExpUpPopLayer* create(KovArms& soldier);
    bool init(KovArms& soldier);

    void shouldClose() override;

private:
    class ItemCell;

    void buildSoldier(KovArms& soldier);
    void buildList();
    void onPropClick(ItemCell& cell);
    void onItemUse(KovSoldierExpUseData& item, ItemCell& cell);

    std::string sInstanceId;
    int nShowLevel = 0, nShowExp = 0;  // after the uses so far
    std::vector<KovSoldierExpUseData> vUseItems;
    LevelRules rules_;
    ExperienceBar* pExpBar = nullptr;
};
