// Shops and the trader. Each position of a shop gets one of the offers that the stock table has for it at the player's
// level. Goods change only together with a list that tells the game, so nobody buys what he hasn't seen.
#include "server/economy/Shops.h"

#include <algorithm>

#include "Classes/framework/text/Text.h"
#include "Item.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "server/Time.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"

using namespace RuvEntity;
using engine::wallClock;

namespace server {

namespace {

enum class ListKind { changed, added, whole };

TableRow shopOf(int id) { return table("Shop_BaseConfig").find("Id", id); }
TableRow offerOf(int id) { return table("Shop_StockConfig").find("Id", id); }

bool isOver(const Shelf& shelf) { return shelf.until <= wallClock().seconds(); }

// --- stock ---

void restock(Shelf& shelf, int id, int level) {
    std::map<int, std::vector<int>> choices;  // by position
    for (const TableRow& offer : table("Shop_StockConfig")) {
        if (offer.i("ShopId") == id && level >= offer.i("MinLevel") && level <= offer.i("MaxLevel"))
            choices[offer.i("Position")].push_back(offer.i("Id"));
    }
    shelf.offers.clear();
    shelf.sold.clear();
    for (const auto& [position, offers] : choices)
        shelf.offers.push_back(offers[engine::randomNumber() % offers.size()]);
}

// The next of the shop's hours, by local time.
int64_t nextRenewal(int id) {
    int64_t next = timeAt(today() + 2);
    for (const int hour : shopOf(id).numbers("RefreshHours")) {
        const int64_t at = timeAt(today(), hour);
        next = std::min(next, at > wallClock().seconds() ? at : timeAt(today() + 1, hour));
    }
    return next;
}

// Brings a shop up to date: a standing one whose time is up gets new goods, and a trader leaves. Answers whether either
// has happened.
bool catchUp(Player& player, int id) {
    const auto found = player.shops.open.find(id);
    if (found == player.shops.open.end() || !isOver(found->second)) return false;
    if (isTrader(id)) return player.shops.open.erase(found), true;
    restock(found->second, id, player.level);
    found->second.until = nextRenewal(id);
    return true;
}

// Those that are up to date and open; the trader first, because the game would announce him again at the end of a list.
std::vector<int> currentShops(Player& player) {
    std::vector<int> ids;
    for (const TableRow& shop : table("Shop_BaseConfig")) {
        const int id = shop.i("Id");
        catchUp(player, id);
        if (player.shops.open.count(id)) ids.insert(isTrader(id) ? ids.begin() : ids.end(), id);
    }
    return ids;
}

// Answers those that are new.
std::vector<int> openByLevel(Player& player) {
    std::vector<int> ids;
    for (const TableRow& shop : table("Shop_BaseConfig")) {
        const int id = shop.i("Id");
        if (isTrader(id) || player.level < shop.i("LimitLevel") || !player.shops.open.try_emplace(id).second) continue;
        catchUp(player, id);
        ids.push_back(id);
    }
    return ids;
}

// --- lists ---

void describe(Shop& shop, int id, const Shelf& shelf) {
    shop.set_shop_id(id);
    shop.set_permanent(!isTrader(id));
    shop.set_freshtime(static_cast<int>(std::max<int64_t>(shelf.until - wallClock().seconds(), 1)));
    shop.set_freshcount(shelf.renewals);
    const std::tm then = wallClock().local(shelf.until);
    shop.set_showtime(formatText("%d:%02d", {then.tm_hour, then.tm_min}));
    int position = 0;
    for (const int offerId : shelf.offers) {
        ++position;
        const TableRow offer = offerOf(offerId);
        if (!offer) continue;  // an older table had it
        ShopItem& item = *shop.add_item_list();
        item.set_template_id(offer.i("ItemId"));
        item.set_count(offer.i("Count"));
        item.set_costtype(offer.i("CostType"));
        item.set_costvalue(offer.i("CostValue"));
        item.set_position(position);
        item.set_purchased(shelf.sold.count(position) > 0);
    }
}

// Leaves out those that aren't open.
CMD_Shop_STC_Info listOf(const Player& player, const std::vector<int>& ids, ListKind kind) {
    CMD_Shop_STC_Info list;
    list.set_isupdate(static_cast<int>(kind));
    for (const int id : ids) {
        if (player.shops.open.count(id)) describe(*list.add_shop_list(), id, player.shops.open.at(id));
    }
    return list;
}

// --- requests ---

Goods priceOf(const TableRow& row) { return {{static_cast<RewardType>(row.i("CostType")), row.i("CostValue")}}; }

CMD_Shop_STC_Info tellAgain(Session&, Player& player, const CMD_Shop_CTS_Info& request) {
    catchUp(player, request.shop_id());
    return listOf(player, {request.shop_id()}, ListKind::changed);
}

// The game expects the shop's new state after the answer.
void answer(Session& session, const Player& player, int id, ErrorCode result, bool hasChanged) {
    session.reply(result);
    if (hasChanged) session.push(listOf(player, {id}, ListKind::changed));
}

void buy(Session& session, Player& player, const CMD_Shop_CTS_BUYITEM& request) {
    const int id = request.shop_id(), position = request.position();
    const bool isNewStock = catchUp(player, id);
    if (!player.shops.open.count(id)) return session.reply(Shop_LackShop);
    Shelf& shelf = player.shops.open.at(id);
    const bool isThere = position >= 1 && position <= static_cast<int>(shelf.offers.size());
    const TableRow offer = offerOf(isThere ? shelf.offers[static_cast<size_t>(position - 1)] : 0);
    if (isNewStock || !offer || shelf.sold.count(position))
        return answer(session, player, id, Shop_LackSellItem, isNewStock);
    if (const ErrorCode shortage = pay(session, player, priceOf(offer))) return session.reply(shortage);
    shelf.sold.insert(position);
    give(session, player, {{Item, offer.i("Count"), offer.i("ItemId")}});
    countDeed(session, player, Deed::purchase, 1, id);
    answer(session, player, id, Success, true);
}

// Past the table's last row, all cost what that one does.
TableRow renewalPrice(int id, int done) {
    const Table& prices = table("Shop_RefreshConfig");
    int count = 1;
    while (count <= done && prices.find("Id", id, "Count", count + 1)) ++count;
    return prices.find("Id", id, "Count", count);
}

// Goods that were due this very moment come for nothing.
void renew(Session& session, Player& player, const CMD_Shop_CTS_REFRESHBUYITEM& request) {
    const int id = request.shop_id();
    const bool isNewStock = catchUp(player, id);
    if (!player.shops.open.count(id)) return session.reply(Shop_LackShop);
    if (!isNewStock) {
        Shelf& shelf = player.shops.open.at(id);
        const TableRow price = renewalPrice(id, shelf.renewals);
        if (const ErrorCode obstacle = price ? pay(session, player, priceOf(price)) : Fail)
            return session.reply(obstacle);
        ++shelf.renewals;
        restock(shelf, id, player.level);
    }
    answer(session, player, id, Success, true);
}

}  // namespace

bool isTrader(int shop) {
    constexpr int kTrader = 2;  // type of shop
    return shopOf(shop).i("Type") == kTrader;
}

void sendShops(Session& session, Player& player) {
    openByLevel(player);
    session.push(listOf(player, currentShops(player), ListKind::whole));
}

void openShops(Session& session, Player& player) {
    const std::vector<int> ids = openByLevel(player);
    if (!ids.empty()) session.push(listOf(player, ids, ListKind::added));
}

void forgetRenewals(Player& player) {
    for (auto& [id, shelf] : player.shops.open) shelf.renewals = 0;
}

void updateShops(Session& session, Player& player) {
    session.push(listOf(player, currentShops(player), ListKind::changed));
}

void mayBringTrader(Session& session, Player& player, Occasion occasion) {
    for (const TableRow& shop : table("Shop_BaseConfig")) {
        const int id = shop.i("Id");
        if (!isTrader(id) || player.level < shop.i("LimitLevel")) continue;
        catchUp(player, id);
        if (player.shops.open.count(id)) continue;
        if (occasion == Occasion::wonBattle && ++player.shops.wins < setting("TraderAfterWins")) return;
        player.shops.wins = 0;
        Shelf& shelf = player.shops.open[id];
        restock(shelf, id, player.level);
        shelf.until = wallClock().seconds() + setting("TraderStayTime");
        return session.push(listOf(player, {id}, ListKind::added));
    }
}

void addShops(Handlers& handlers) {
    handlers.add(tellAgain);
    handlers.add(buy);
    handlers.add(renew);
}

}  // namespace server
