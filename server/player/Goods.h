#pragma once
#include <cstdint>
#include <vector>

#include "common.pb.h"
#include "errorcode.pb.h"
#include "server/Player.h"
#include "server/machinery/Session.h"

class JsonObject;
class TableRow;

namespace server {

// So much of a currency, or of an item.
struct Good {
    RuvEntity::RewardType type;
    int64_t amount;
    int item = 0;
};
using Goods = std::vector<Good>;

// Both tell the game the new totals. A price that can't be paid in full takes nothing; the answer says what is short:
//     if (const ErrorCode shortage = pay(session, player, {{Gold, 20}, {Item, 3, 105001}})) return shortage;
RuvEntity::ErrorCode pay(Session& session, Player& player, const Goods& price);
void give(Session& session, Player& player, const Goods& gain);
RuvEntity::ErrorCode shortageOf(Player& player, const Goods& price);  // what `pay` would answer

Goods rewardOf(int id);                                 // that the tables give this id
Goods rewardsIn(const TableRow& row);                   // its column "Rewards"
Goods goodsOf(const std::vector<JsonObject>& rewards);  // as a cell lists them
Goods goodsOf(const Spoils& spoils);
RuvEntity::Reward toShow(const Good& good);
void addTo(google::protobuf::RepeatedPtrField<RuvEntity::Reward>& list, const Goods& goods);  // for the game to show

}  // namespace server
