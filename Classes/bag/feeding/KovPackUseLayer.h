#pragma once
#include <vector>

#include "Classes/player/items/ItemUses.h"
#include "Classes/player/units/Experience.h"
#include "Classes/ui/boxes/FramedPopup.h"

class KovPackUseCellItem;

// Shares out one kind of experience item among the soldiers. Each tap shows its result at once; the server hears of
// them all when the popup is closed, which only its button does.
class KovPackUseLayer : public FramedPopup {
public:
    static KovPackUseLayer* createWithProp(const KovProp& item);
    bool init(const KovProp& item);

private:
    void buildList();
    void onArmsClick(KovPackUseCellItem& cell);
    void useItem(KovPackUseData& share, KovPackUseCellItem& cell);
    void onCloseButton();

    const KovProp* item_ = nullptr;
    int remaining_ = 0;
    LevelRules rules_;
    std::vector<KovPackUseData> shares_;
    engine::Label* count_ = nullptr;
};
