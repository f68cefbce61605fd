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

    KOV_PROPERTY(int, nType)  // 2 is a trader
    KOV_PROPERTY(std::string, sName)
    KOV_PROPERTY(std::string, sTitlePNG)
    KOV_PROPERTY(KovRewardType, nCostType)
};

// The price of having a shop's goods renewed before their time.
class KovRefreshTemplate {
public:
    explicit KovRefreshTemplate(const TableRow& row);

    KOV_PROPERTY(int, nShopId)
    KOV_PROPERTY(int, nCount)  // which renewal, from 1
    KOV_PROPERTY(KovRewardType, nCostType)
    KOV_PROPERTY(int, nCostValue)
};

// So many of an item for a price, at one position of a shop. It can be bought once.
class KovShopProp {
public:
    KovShopProp(int shopId, const RuvEntity::ShopItem& record);

    bool operator==(const KovShopProp& other) const;

    KOV_PROPERTY(int, nTemplateId)
    KOV_PROPERTY(int, nShopId)
    KOV_PROPERTY(KovRewardType, nCurrencyType)
    KOV_PROPERTY(int, nCostValue)
    KOV_PROPERTY(int, nItemCount)
    KOV_PROPERTY(int, nPosition)
    KOV_PROPERTY(bool, bPurchased)
};

// A shop that is open to the player, as the server last told of it.
class KovShop {
public:
    KovShop(const RuvEntity::Shop& record, const KovShopTemplate* row);

    KOV_PROPERTY(int, nShopId)
    KOV_PROPERTY(bool, bPermanent)
    KOV_PROPERTY(int, nRestTime)                           // seconds from then until its goods renew, or it closes
    KOV_PROPERTY(std::string, sRefreshTime)                // that renewal in the server's words
    KOV_PROPERTY(std::vector<KovShopProp>, vShopPropList)  // by position
    KOV_PROPERTY(int, nRefreshCount)                       // renewals paid for
    KOV_PROPERTY(const KovShopTemplate*, pTemplate)        // null when the table lacks it
};

std::string getCurrencyPng(KovRewardType type);  // a frame; empty for what no shop takes
