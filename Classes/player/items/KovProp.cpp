/*
 * Builds an item's template from its table row, and counts how many of an item could be made from
 * what the player owns. The count follows recipes down recursively, adding to a material's stock
 * what could be made of it in turn. The constructor sets no links between items, so they must be
 * in place before counting.
 */
#include "Classes/player/items/KovProp.h"

#include <algorithm>
#include <limits>
#include <map>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"

KovPropTemplate::KovPropTemplate(const TableRow& row)
    : nId(row.i("Id")),
      sName(row.s("Name")),
      nType(static_cast<PropType>(row.i("Type"))),
      sImage(row.s("Icon") + ".png"),
      nPrice(row.i("Coin")),
      nMaxCount(row.i("MaxCount")),
      nQuality(row.i("Quality")),
      sDesc(row.s("Desc")),
      sInfo(row.s("Info")),
      nActionId(row.i("ActionId")),
      nActionType(row.i("ActionType")),
      nUseLevel(row.i("Level")) {
    if (nType == PropType::equipment) {
        pEquipTemplate = KovProtagonistManager::sharedInstance()->getEquipTemplateById(nActionId);
    }
    if (nType == PropType::fragment) sTypeName = text("Prop_Type_1");
    if (nType == PropType::training) sTypeName = text("Prop_Type_2");
}

int KovProp::getnExchangeCount() const {
    if (isCounting_) return 0;  // its recipe leads back to itself
    isCounting_ = true;
    const auto available = [](const KovProp& material) {
        // Added in 64 bits, as two large counts could overflow an int before bounded sees the sum.
        return bounded(int64_t{material.nCount} + material.getnExchangeCount());
    };
    int count = 0;
    if (pComposePrevProp) {
        count = available(*pComposePrevProp) / pComposePrevProp->getnComposeCount();
    } else if (!vMaterialProps.empty()) {
        std::map<const KovProp*, int> needs;  // a recipe may name a material twice
        for (size_t i = 0; i < vMaterialProps.size(); ++i) needs[vMaterialProps[i]] += vMaterialCounts[i];
        // Starts at the maximum so that the scarcest material decides: 7 at 2 apiece allow 3, 6 at
        // 3 apiece allow 2, so the count is 2.
        count = std::numeric_limits<int>::max();
        for (auto [material, need] : needs) count = std::min(count, available(*material) / need);
    }
    isCounting_ = false;
    return count;
}
