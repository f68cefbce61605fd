/*
 * Moves goods into and out of a player's stocks and tells the game the new totals. Prices and
 * gains come as lists: `sum` merges a list by kind, `stock` finds the counter behind each kind,
 * and `change` adds or subtracts and sends the news. `pay` calls `change` only after `shortageOf`
 * has passed the whole price, while `give` first takes out what has no counter here, experience
 * and soldiers' cards. The remaining functions turn table cells and spoils into such lists, and
 * lists into messages.
 */
#include "server/player/Goods.h"

#include <algorithm>
#include <limits>
#include <map>

#include "Classes/framework/data/JsonCell.h"
#include "server/State.h"
#include "server/battle/Formation.h"
#include "server/economy/Factory.h"
#include "server/economy/Shops.h"
#include "server/economy/Tasks.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"
#include "server/pvp/Arena.h"
#include "server/pvp/Robbing.h"
#include "server/pvp/Tower.h"
#include "server/social/Diligence.h"

using namespace RuvEntity;

namespace server {

using Kind = std::pair<RewardType, int>;  // and the item

// A list may name a kind twice.
static std::map<Kind, int64_t> sum(const Goods& goods) {
    std::map<Kind, int64_t> sums;
    for (const Good& good : goods) {
        // Zero amounts get no entry and so cause no message. It matters for prices too:
        // `shortageOf` would refuse 0 of an item that isn't in the bag.
        if (good.amount != 0) sums[{good.type, good.item}] += good.amount;
    }
    return sums;
}

// Returns the counter itself, for `change` to write through. For an item that the player lacks,
// the bag gains an entry of 0, so whoever only looks must ask `bag.count` first, as `shortageOf`
// does.
static int& stock(Player& player, const Kind& kind) {
    switch (kind.first) {
        case Item:
            return player.bag[kind.second];
        case Stamina:
            return player.stamina.points;
        case SkillPoint:
            return player.skillPoints.points;
        case Rations:
            return player.rations.points;
        case VIPExp:
            return player.vipExp;
        default:
            return player.purse[kind.first];
    }
}

static ErrorCode lackOf(RewardType type) {
    switch (type) {
        case Coin:
            return Character_LessCoin;
        case Gold:
            return Character_LessGold;
        case Item:
            return Item_LessItemCount;
        case Stamina:
            return STAMINA_NotEnoughStamina;
        case SkillPoint:
            return Character_LessSkillPoint;
        case ArenaCoin:
            return Shop_LessArenaCoin;
        case TowerCoin:
            return Tower_LackOfTowerCoin;
        case LeagueCoin:
            return Shop_LessGuildCoin;
        case Rations:
            return Mining_NotEnoughRations;
        default:
            return Fail;
    }
}

// `sign` is 1 to give and -1 to take.
static void change(Session& session, Player& player, const std::map<Kind, int64_t>& sums, int sign) {
    CMD_RESOURCE_STC_INFO money;
    money.set_isupdate(1);
    CMD_ITEM_STC_UPDATEITEM items;
    items.set_result(Success);
    for (const auto& [kind, amount] : sums) {
        int& total = stock(player, kind);
        // Reckoned in 64 bits and cut at the largest int: 2147483600 and a gain of 100 make
        // 2147483647 instead of overflowing. There is no lower bound, so the stock must be known
        // to cover what is taken.
        total = static_cast<int>(std::min<int64_t>(total + sign * amount, std::numeric_limits<int>::max()));
        const auto& [type, item] = kind;
        if (type == Coin || type == Gold) {
            resourceData& data = *money.add_datalist();
            data.set_type(type);
            data.set_value(total);
        } else if (type == Item) {
            ItemInfo& info = *items.add_item_list();
            info.set_template_id(item);
            info.set_count(total);
            // Must come last, since `total` refers into the entry that goes. As empty stacks
            // vanish, `bag.count` is enough to tell whether the player has an item.
            if (total == 0) player.bag.erase(item);
        } else if (type == Stamina) {
            session.push(stamina(player));
        } else if (type == SkillPoint) {
            session.push(skillPoints(player));
        } else if (type == TowerCoin) {
            session.push(towerCoins(player));
        } else if (type == Rations) {
            sendRations(session, player);
        } else if (type == ArenaCoin) {
            session.push(arenaInfo(session.server.players, player));
        } else if (type == VIPExp) {
            CMD_VIP_STC_BASEINFO info = vip(player);
            info.set_isupdate(1);  // the game celebrates a new level
            session.push(info);
        }
    }
    // Dollars, gold and items were gathered in the loop, so a long list makes one message of each
    // sort, and none when nothing of the sort changed.
    if (money.datalist_size() > 0) session.push(money);
    if (items.item_list_size() > 0) session.push(items);
}

ErrorCode shortageOf(Player& player, const Goods& price) {
    // A negative amount would pass the comparison below and then, being subtracted, add to the
    // stock.
    if (std::any_of(price.begin(), price.end(), [](const Good& good) { return good.amount < 0; })) return Fail;
    // Compared by sums: two entries of 3 of one item ask for 6, so a player with 5 is refused.
    // With several shortages the order of the map decides which is named, not that of the list.
    for (const auto& [kind, amount] : sum(price)) {
        const bool isMissing = kind.first == Item && !player.bag.count(kind.second);
        if (isMissing || stock(player, kind) < amount) return lackOf(kind.first);
    }
    return Success;
}

ErrorCode pay(Session& session, Player& player, const Goods& price) {
    if (const ErrorCode shortage = shortageOf(player, price)) return shortage;
    change(session, player, sum(price), -1);
    // Counted only once the whole price is taken, so a refused payment leaves no trace in the
    // tasks.
    for (const Good& good : price) {
        if (good.type == Gold) countDeed(session, player, Deed::goldSpent, static_cast<int>(good.amount));
        if (good.type == Stamina) countStamina(player, static_cast<int>(good.amount));
    }
    return Success;
}

// The game learns its daily limits only from these messages.
static void riseInVip(Session& session, Player& player) {
    session.push(stamina(player));
    session.push(factory(player));
    session.push(arenaInfo(session.server.players, player));
    session.push(towerResets(player));
    mayBringTrader(session, player, Occasion::vipRise);
}

// Experience and soldiers' cards aren't kept: they take effect at once.
void give(Session& session, Player& player, const Goods& gain) {
    Goods kept;
    std::vector<Soldier> recruits;
    int64_t experience = 0;
    for (const Good& good : gain) {
        const TableRow item = table("Prop_ItemPrototype").find("Id", good.item);
        if (good.type == CharacterExp) {
            experience += good.amount;
        } else if (good.type == Item && isSoldierCard(item)) {
            // Each card becomes a soldier with a guid of his own: 3 cards make 3 recruits, and
            // none goes into the bag.
            for (int64_t n = 0; n < good.amount; ++n) {
                recruits.push_back(recruit(item.i("ActionId"), session.server.players.newGuid()));
            }
        } else {
            kept.push_back(good);
        }
    }
    // Read before `change`, which may add VIPExp; the comparison at the end needs the old level.
    const int oldVipLevel = vip(player).viplevel();
    change(session, player, sum(kept), 1);
    player.soldiers.insert(player.soldiers.end(), recruits.begin(), recruits.end());
    if (!recruits.empty()) {
        sendSoldiers(session, recruits, SoldierUpdate::added);
        callUp(session, player, recruits);
        countDeed(session, player, Deed::soldierKinds);
    }
    if (experience > 0) gainExperience(session, player, experience);
    // After the shops of a new level: the game announces a trader only if he is the last shop that it hears of.
    if (vip(player).viplevel() > oldVipLevel) riseInVip(session, player);
}

// --- rewards ---

Goods rewardOf(int id) { return goodsOf(JsonCell(table("Glob_RewardConfig").find("ID", id).s("Items")).objects()); }

Goods rewardsIn(const TableRow& row) { return goodsOf(JsonCell(row.s("Rewards")).objects()); }

Goods goodsOf(const std::vector<JsonObject>& rewards) {
    Goods goods;
    for (const JsonObject& reward : rewards) {
        goods.push_back({static_cast<RewardType>(reward.i("Type")), reward.i("Count"), reward.i("ItemID")});
    }
    return goods;
}

// The dollars are listed even when they are 0; `sum` drops them when the list is given.
Goods goodsOf(const Spoils& spoils) {
    Goods goods = {{Coin, spoils.dollars}};
    for (const auto& [item, count] : spoils.items) goods.push_back({Item, count, item});
    return goods;
}

Reward toShow(const Good& good) {
    Reward reward;
    reward.set_type(good.type);
    reward.set_amount(static_cast<uint32_t>(good.amount));
    if (good.type == Item) reward.set_itemid(static_cast<uint32_t>(good.item));
    return reward;
}

void addTo(google::protobuf::RepeatedPtrField<Reward>& list, const Goods& goods) {
    for (const Good& good : goods) *list.Add() = toShow(good);
}

}  // namespace server
