/*
 * Turns table rows and the server's records into plain values for the shops. A shop builds its
 * goods from its record, gives them its own id, and puts them in order of position.
 */
#include "Classes/economy/shop/KovShop.h"

#include <algorithm>
#include <tuple>

#include "Classes/framework/data/Table.h"
#include "Item.pb.h"
#include "common.pb.h"

using namespace RuvEntity;

KovShopTemplate::KovShopTemplate(const TableRow& row)
    : nType(row.i("Type")), sName(row.s("Name")), sTitlePNG(row.s("TitlePNG") + ".png"), nCostType(row.i("CostType")) {}

KovRefreshTemplate::KovRefreshTemplate(const TableRow& row)
    : nShopId(row.i("Id")), nCount(row.i("Count")), nCostType(row.i("CostType")), nCostValue(row.i("CostValue")) {}

KovShopProp::KovShopProp(int shopId, const ShopItem& record)
    : nTemplateId(record.template_id()),
      nShopId(shopId),
      nCurrencyType(record.costtype()),
      nCostValue(record.costvalue()),
      nItemCount(record.count()),
      nPosition(record.position()),
      bPurchased(record.purchased()) {}

// Compares all seven fields. The purchase popup relies on this to notice goods that have changed,
// so a new field has to be added here too.
bool KovShopProp::operator==(const KovShopProp& other) const {
    const auto all = [](const KovShopProp& p) {
        return std::tie(p.nTemplateId, p.nShopId, p.nCurrencyType, p.nCostValue, p.nItemCount, p.nPosition,
                        p.bPurchased);
    };
    return all(*this) == all(other);
}

static bool CompareShopPropPosition(const KovShopProp& a, const KovShopProp& b) {
    return a.getnPosition() < b.getnPosition();
}

KovShop::KovShop(const Shop& record, const KovShopTemplate* row)
    : nShopId(record.shop_id()),
      bPermanent(record.permanent()),
      nRestTime(record.freshtime()),
      sRefreshTime(record.showtime()),
      nRefreshCount(record.freshcount()),
      pTemplate(row) {
    for (const ShopItem& item : record.item_list()) vShopPropList.emplace_back(nShopId, item);
    // Stable, so goods that share a position keep the order in which the server sent them.
    std::stable_sort(vShopPropList.begin(), vShopPropList.end(), CompareShopPropPosition);
}

std::string getCurrencyPng(KovRewardType type) {
    KovReward money;
    // Other types are not set, so the icon asked for is that of a reward without a type.
    if (type == Coin || type == Gold || type == ArenaCoin || type == TowerCoin) money.setnType(type);
    return money.getIcon();
}
