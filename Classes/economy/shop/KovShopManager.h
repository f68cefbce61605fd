#pragma once
#include <map>
#include <optional>
#include <vector>

#include "Classes/economy/shop/KovShop.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/time/KovCountDown.h"

namespace RuvEntity {
class CMD_Shop_STC_Info;
}

// The shops that are open to the player. A standing one is asked for again when its goods are due, a temporary one
// closes when its time is up. A request changes no shop; the server sends it anew, and "MSG_SHOP_Refresh" tells of
// that.
class KovShopManager : public Singleton<KovShopManager> {
public:
    void init();  // a step of loading
    void shutDown() override;

    // Null for what isn't there. Shops and goods last until the next "MSG_SHOP_Refresh".
    std::vector<int> getvShopIdList() const;  // ascending
    const KovShop* getShopById(int id) const;
    const KovShopTemplate* getShopTemplate(int id) const;
    const KovShopProp* getShopProp(int shopId, int position) const;
    // Of the next renewal; past the table's last row they all cost what that one does.
    const KovRefreshTemplate* getRefreshTemplate(int shopId, int refreshCount) const;
    int getTemporaryShopRestTime(int shopId) const;  // seconds; -1 without a countdown

    void onBuyItem_Req(int shopId, int position);
    void onRefreshShop_Req(int shopId);

private:
    void initShopBaseConfig();
    void initShopRefreshConfig();

    void onShopInfo_Req(int shopId);
    void onShopInfo_Res(const RuvEntity::CMD_Shop_STC_Info& message);
    void addShop(const RuvEntity::Shop& record);
    void updateShop(const RuvEntity::Shop& record);
    void keep(const RuvEntity::Shop& record);
    void deleteShop(int id);

    void onPermanentShopRefresh(int shopId);
    void onTemporaryShopClose(int shopId);
    void onCheckTemporaryShop();

    static void onBuyItem_Res();
    static void onRefreshShop_ReS();

    std::map<int, KovShopTemplate> templates_;
    std::vector<KovRefreshTemplate> refreshTemplates_;
    std::map<int, KovShop> shops_;
    std::map<int, engine::Ref<KovCountDown>> countDowns_;  // by shop
    std::optional<int> toAnnounce_;
    bool wasWholeList_ = true;    // the last one, which announces nothing
    bool hasTraderCome_ = false;  // with the last one
};
