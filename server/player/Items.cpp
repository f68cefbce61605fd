// What the player does with his items; those for soldiers are used in Soldiers.cpp.
#include <algorithm>

#include "Classes/framework/data/Lookup.h"
#include "Item.pb.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

static TableRow itemOf(int id) { return table("Prop_ItemPrototype").find("Id", id); }

// Cards don't lie in the bag, as `give` turns them into soldiers. So for a card this counts the
// soldiers of the kind that its ActionId names.
static int64_t countOf(const Player& player, int id) {
    const TableRow item = itemOf(id);
    if (!isSoldierCard(item)) return lookUp(player.bag, id, 0);
    const auto isHe = [kind = item.i("ActionId")](const Soldier& soldier) { return soldier.id == kind; };
    return std::count_if(player.soldiers.begin(), player.soldiers.end(), isHe);
}

// For trying things out: a practice server gives what it is asked for, until the player has a stack of it.
static ErrorCode grant(Session& session, Player& player, const CMD_ITEM_CTS_ADDITEM& request) {
    Goods wishes;
    std::map<int, int64_t> counts;  // an item may stand in several entries
    for (const ItemInfo& item : request.item_list()) {
        const int id = item.template_id();
        // Starts from what the player owns and then keeps a running count over the entries. With
        // 90 owned and a MaxCount of 99, a first entry of 5 makes 95 and passes, a second makes
        // 100 and refuses the whole request, before anything is given.
        int64_t& count = counts.try_emplace(id, countOf(player, id)).first->second;
        if (item.count() < 1 || (count += item.count()) > itemOf(id).i("MaxCount")) return Item_LackItemConfig;
        wishes.push_back({Item, item.count(), id});
    }
    give(session, player, wishes);
    return Success;
}

static ErrorCode sell(Session& session, Player& player, const CMD_ITEM_CTS_DELETEITEM& request) {
    Goods sold;
    int64_t worth = 0;
    for (const ItemInfo& item : request.item_list()) {
        if (item.count() < 1) return Fail;
        sold.push_back({Item, item.count(), item.template_id()});
        // In 64 bits, because price times count can exceed an int: 50000 pieces at 50000 dollars
        // are worth 2500000000.
        worth += int64_t{itemOf(item.template_id()).i("Coin")} * item.count();
    }
    // The items go before the dollars come. `pay` adds up entries of the same item, so the player
    // can't sell more than he has by naming it twice.
    if (const ErrorCode shortage = pay(session, player, sold)) return shortage;
    give(session, player, {{Coin, worth}});
    return Success;
}

// What one of an item holds; nothing for what can't be opened.
static Goods contentOf(int id) {
    enum Use { stamina = 1, dollars = 3, gold = 4, rewards = 5 };
    // Two steps: the item's ActionId leads to its row of consumption, whose Type says how to read
    // Value, as an amount or as the id of a reward.
    const TableRow use = table("Prop_ItemConsumption").find("Id", itemOf(id).i("ActionId"));
    switch (use.i("Type")) {
        case stamina:
            return {{Stamina, use.i("Value")}};
        case dollars:
            return {{Coin, use.i("Value")}};
        case gold:
            return {{Gold, use.i("Value")}};
        case rewards:
            return rewardOf(use.i("Value"));
        default:
            return {};
    }
}

static CMD_ITEM_STC_USEOTHERITEM use(Session& session, Player& player, const CMD_ITEM_CTS_USEOTHERITEM& request) {
    CMD_ITEM_STC_USEOTHERITEM reply;
    // Set beforehand for the early returns in the loop. One entry that can't be opened refuses the
    // whole request, with nothing paid yet.
    reply.set_result(Item_LackItemConfig);
    Goods used, gain;
    for (const ItemInfo& item : request.item_list()) {
        const Goods content = contentOf(item.template_id());
        if (content.empty() || item.count() < 1) return reply;
        used.push_back({Item, item.count(), item.template_id()});
        // Per item times count: 3 items that hold 60 stamina each give 180.
        for (const Good& good : content) gain.push_back({good.type, good.amount * item.count(), good.item});
    }
    reply.set_result(pay(session, player, used));
    if (reply.result() != Success) return reply;
    give(session, player, gain);
    addTo(*reply.mutable_reward_list(), gain);
    return reply;
}

// Composed from one fragment, or exchanged for several materials.
static ErrorCode make(Session& session, Player& player, const CMD_ITEM_CTS_EXCHANGEITEM& request) {
    const int id = request.template_id(), count = request.count();
    const Table& recipes = table("Bag_ItemSourceExchange");
    // An id may have a recipe of either type; type 0 is taken when both exist.
    TableRow recipe = recipes.find("Id", id, "Type", "0");
    if (!recipe) recipe = recipes.find("Id", id, "Type", "1");
    if (!recipe || count < 1) return Item_LackExchangeConfig;
    Goods price = {{Coin, int64_t{recipe.i("Coin")} * count}};
    // Needs are per piece: 3 of a material for each of 4 pieces make 12.
    for (const auto& [material, need] : recipe.pairs("Items")) price.push_back({Item, int64_t{need} * count, material});
    if (const ErrorCode shortage = pay(session, player, price)) return shortage;
    give(session, player, {{Item, count, id}});
    return Success;
}

void addItems(Handlers& handlers) {
    handlers.add(grant);
    handlers.add(sell);
    handlers.add(use);
    handlers.add(make);
}

}  // namespace server
