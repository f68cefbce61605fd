#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/player/items/KovReward.h"

class TableRow;
namespace RuvEntity {
class Shop;
class ShopItem;
}  // namespace RuvEntity

inline constexpr int kGeneralShop = 120001, kArenaShop = 120002, kTowerShop = 120003;

// What a shop is called, and what is paid with there.
class KovShopTemplate {
public:
    explicit KovShopTemplate(const TableRow& row);

    KOV_READONLY(int, nType)  // 2 is a trader
    KOV_READONLY(std::string, sName)
    KOV_READONLY(std::string, sTitlePNG)
    KOV_READONLY(KovRewardType, nCostType)
};

// The price of having a shop's goods renewed before their time.
class KovRefreshTemplate {
public:
    explicit KovRefreshTemplate(const TableRow& row);

    KOV_READONLY(int, nShopId)
    KOV_READONLY(int, nCount)  // which renewal, from 1
    KOV_READONLY(KovRewardType, nCostType)
    KOV_READONLY(int, nCostValue)
};

// So many of an item for a price, at one position of a shop. It can be bought once.
class KovShopProp {
public:
    KovShopProp(int shopId, const RuvEntity::ShopItem& record);

    bool operator==(const KovShopProp& other) const;

    KOV_READONLY(int, nTemplateId)
    KOV_READONLY(int, nShopId)
    KOV_READONLY(KovRewardType, nCurrencyType)
    KOV_READONLY(int, nCostValue)
    KOV_READONLY(int, nItemCount)
    KOV_READONLY(int, nPosition)
    KOV_READONLY(bool, bPurchased)
};

// A shop that is open to the player, as the server last told of it.
class KovShop {
public:
    KovShop(const RuvEntity::Shop& record, const KovShopTemplate* row);

    KOV_READONLY(int, nShopId)
    KOV_READONLY(bool, bPermanent)
    KOV_READONLY(int, nRestTime)                           // seconds from then until its goods renew, or it closes
    KOV_READONLY(std::string, sRefreshTime)                // that renewal in the server's words
    KOV_READONLY(std::vector<KovShopProp>, vShopPropList)  // by position
    KOV_READONLY(int, nRefreshCount)                       // renewals paid for
    KOV_READONLY(const KovShopTemplate*, pTemplate)        // null when the table lacks it
};

std::string getCurrencyPng(KovRewardType type);  // a frame; empty for what no shop takes
