/*
 * Holds the open shops as the server last described them and keeps their time. Shop messages go
 * through onShopInfo_Res, where keep stores a record with its template and, if time is left, a
 * countdown; shops_ and countDowns_ share their ids and are cleared together by deleteShop. A
 * countdown that runs out asks for the shop again or closes it. Changes are told by notification,
 * on which screens can read the shops anew.
 */
#include "Classes/economy/shop/KovShopManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/data/Table.h"
#include "Classes/framework/device/UiSound.h"
#include "Item.pb.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

constexpr int kTrader = 2;                        // type of shop
constexpr int kChangedShops = 0, kWholeList = 2;  // any other list adds shops
constexpr int kBuySound = 136200039;

static void tellChange() { notifications().post("MSG_SHOP_Refresh"); }

void KovShopManager::init() {
    // The tables come before the observer, since a shop takes its template pointer when it is
    // stored.
    initShopBaseConfig();
    initShopRefreshConfig();
    observe<CMD_Shop_STC_Info>(this, [this](const auto& message) { onShopInfo_Res(message); });
    notifications().observe(this, "MSG_SHOP_CheckTemporaryShop", [this](Object*) { onCheckTemporaryShop(); });
}

void KovShopManager::initShopBaseConfig() {
    for (const TableRow& row : Table("Shop_BaseConfig")) templates_.emplace(row.i("Id"), row);
}

void KovShopManager::initShopRefreshConfig() {
    refreshTemplates_.clear();
    for (const TableRow& row : Table("Shop_RefreshConfig")) refreshTemplates_.emplace_back(row);
}

void KovShopManager::shutDown() {
    // Walks a copy of the ids, as deleteShop erases from the map. Ending the countdowns matters
    // too, for their callbacks hold this manager.
    for (const int id : getvShopIdList()) deleteShop(id);
    DataManager::shutDown();
}

// --- what screens ask ---

std::vector<int> KovShopManager::getvShopIdList() const {
    std::vector<int> ids;
    for (const auto& [id, shop] : shops_) ids.push_back(id);
    return ids;
}

const KovShop* KovShopManager::getShopById(int id) const { return lookUp(shops_, id); }

const KovShopTemplate* KovShopManager::getShopTemplate(int id) const { return lookUp(templates_, id); }

const KovShopProp* KovShopManager::getShopProp(int shopId, int position) const {
    const KovShop* const shop = getShopById(shopId);
    if (!shop) return nullptr;
    for (const KovShopProp& goods : shop->getvShopPropList()) {
        if (goods.getnPosition() == position) return &goods;
    }
    return nullptr;
}

const KovRefreshTemplate* KovShopManager::getRefreshTemplate(int shopId, int refreshCount) const {
    int last = 0;
    for (const KovRefreshTemplate& row : refreshTemplates_) {
        if (row.getnShopId() == shopId) last = std::max(last, row.getnCount());
    }
    // Rows 1 to 5 as an example: after 2 renewals the next is min(2, 4) + 1 = 3, after 7 it is
    // min(7, 4) + 1 = 5, the last row. A shop without rows gives null.
    const int next = std::min(refreshCount, last - 1) + 1;
    for (const KovRefreshTemplate& row : refreshTemplates_) {
        if (row.getnShopId() == shopId && row.getnCount() == next) return &row;
    }
    return nullptr;
}

int KovShopManager::getTemporaryShopRestTime(int shopId) const {
    const auto found = countDowns_.find(shopId);
    return found == countDowns_.end() ? -1 : found->second->getRestTime();
}

// --- what the server tells ---

void KovShopManager::onShopInfo_Res(const CMD_Shop_STC_Info& message) {
    wasWholeList_ = message.isupdate() == kWholeList;
    hasTraderCome_ = false;
    if (wasWholeList_) {
        for (const int id : getvShopIdList()) deleteShop(id);
    }
    for (const Shop& record : message.shop_list()) {
        message.isupdate() == kChangedShops ? updateShop(record) : addShop(record);
    }
    // Without a countdown nothing else would close a temporary shop that arrives with no time
    // left, so it is closed here.
    for (const int id : getvShopIdList()) {
        const KovShop* const shop = getShopById(id);
        if (!shop->getbPermanent() && shop->getnRestTime() <= 0) onTemporaryShopClose(id);
    }
    tellChange();
}

void KovShopManager::addShop(const Shop& record) {
    keep(record);
    toAnnounce_.reset();
    if (!record.permanent()) toAnnounce_ = record.shop_id();
    const KovShopTemplate* const row = getShopTemplate(record.shop_id());
    if (row && row->getnType() == kTrader) hasTraderCome_ = true;
}

void KovShopManager::updateShop(const Shop& record) {
    if (getShopById(record.shop_id())) keep(record);
}

// In the place of a shop with the same id.
void KovShopManager::keep(const Shop& record) {
    const int id = record.shop_id(), seconds = record.freshtime();
    // try_emplace leaves an existing entry alone, so the old shop has to go first, and its
    // countdown with it.
    deleteShop(id);
    shops_.try_emplace(id, record, getShopTemplate(id));
    if (seconds <= 0) return;
    const auto whenOver =
        record.permanent() ? &KovShopManager::onPermanentShopRefresh : &KovShopManager::onTemporaryShopClose;
    countDowns_[id] = KovCountDown::create();
    // The interval equals the whole time, so the callback comes once, at the end. It captures the
    // id and not the record, which belongs to the message.
    countDowns_[id]->start(seconds, seconds, this, [this, whenOver, id](int) { (this->*whenOver)(id); });
}

void KovShopManager::deleteShop(int id) {
    shops_.erase(id);
    // extract takes the countdown out of the map but keeps a hold on it until destroy returns,
    // which matters when the call comes from that countdown's own callback. Without one the handle
    // is empty and nothing happens.
    if (const auto countDown = countDowns_.extract(id)) countDown.mapped()->destroy();
}

// --- time ---

void KovShopManager::onPermanentShopRefresh(int shopId) { onShopInfo_Req(shopId); }

void KovShopManager::onTemporaryShopClose(int shopId) {
    // Removed before the messages go out, so that whoever reads the shops on hearing them no
    // longer finds it.
    deleteShop(shopId);
    hasTraderCome_ = false;
    tellChange();
    notifications().post("MSG_SHOP_CloseTemporaryShop");
}

// A trader comes in mid-battle or behind a popup; the player hears of it when he has time, if the trader is still
// there.
void KovShopManager::onCheckTemporaryShop() {
    if (toAnnounce_ && !wasWholeList_) {
        // The id is taken out before it is used, so an arrival is hinted at no more than once, and
        // is used up even if the shop has closed meanwhile.
        const int id = *std::exchange(toAnnounce_, std::nullopt);
        if (getShopById(id)) features().traderHint(id);
    }
    if (hasTraderCome_) notifications().post("MSG_SHOP_OpenTemporaryShop");
}

// --- requests ---

void KovShopManager::onShopInfo_Req(int shopId) {
    CMD_Shop_CTS_Info message;
    message.set_shop_id(shopId);
    request(this, message).answer(Shop_STC_INFO, [] {}).send();  // the lasting observer reads it
}

void KovShopManager::onBuyItem_Req(int shopId, int position) {
    CMD_Shop_CTS_BUYITEM message;
    message.set_position(position);
    message.set_shop_id(shopId);
    const auto refused = [](int, const auto&) { return play(UiSound::refuse), false; };
    request(this, message).answer<CMD_Shop_STC_BUYITEM>([](const auto&) { onBuyItem_Res(); }, refused).send();
}

void KovShopManager::onBuyItem_Res() {
    playSound(kBuySound);
    notifications().post("MSG_SHOP_BuySuccess");
}

void KovShopManager::onRefreshShop_Req(int shopId) {
    CMD_Shop_CTS_REFRESHBUYITEM message;
    message.set_shop_id(shopId);
    request(this, message).answer<CMD_Shop_STC_REFRESHBUYITEM>([](const auto&) { onRefreshShop_ReS(); }).send();
}

// Stores nothing: it only has the screens read again what the manager holds.
void KovShopManager::onRefreshShop_ReS() { tellChange(); }
