// The army: recruits, what makes soldiers stronger, and how they leave.
#include <algorithm>
#include <map>
#include <set>

#include "server/State.h"
#include "server/battle/Formation.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Lessons.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"
#include "server/pvp/Arena.h"
#include "server/pvp/Mines.h"

using namespace RuvEntity;

namespace server {

namespace {

// Both tables are keyed by two columns. An empty row is how the callers learn that a star or
// quality doesn't exist, for instance the one after the last.
TableRow starOf(int id, int star) { return table("Solr_SoldierStar").find("Id", id, "Star", star); }
TableRow qualityOf(int id, int quality) { return table("Solr_SoldierQuality").find("Id", id, "Quality", quality); }

// The game compares this soldier with the one it had.
void tell(Session& session, const Soldier& soldier) { sendSoldiers(session, {soldier}, SoldierUpdate::changed); }

// Recruits a soldier for the fragments and coins of his first star. He gets a new guid, by which
// the other requests find him, since the template id names only his kind.
ErrorCode add(Session& session, Player& player, const CMD_SOLR_CTS_ADDSOLDIER& request) {
    const int id = request.template_id();
    const TableRow unit = table("Solr_Soldier").find("Id", id);
    // The unit's own row says with which star he starts. Without a row for that star there is no
    // price, so he is refused.
    const TableRow star = starOf(id, unit.i("Star"));
    if (!isRecruitable(unit) || !star) return Solr_LackSoldierInfo;
    const Goods price = {{Item, star.i("Count"), star.i("ItemId")}, {Coin, star.i("Coin")}};
    if (const ErrorCode shortage = pay(session, player, price)) return shortage;
    player.soldiers.push_back(recruit(id, session.server.players.newGuid()));
    sendSoldiers(session, {player.soldiers.back()}, SoldierUpdate::added);
    callUp(session, player, std::vector{player.soldiers.back()});
    countDeed(session, player, Deed::soldierKinds);
    player.lessons.insert(kRecruitLesson);
    return Success;
}

// Raises a soldier by one star. The answer is only a code; the changed soldier goes out separately
// through tell.
ErrorCode upStar(Session& session, Player& player, const CMD_SOLR_CTS_UPSTAR& request) {
    Soldier* const soldier = findSoldier(player, request.guid());
    if (!soldier) return Solr_LackSoldierInfo;
    const TableRow now = starOf(soldier->id, soldier->star), next = starOf(soldier->id, soldier->star + 1);
    if (!next) return Solr_MaxSoldierStar;
    // The star table holds totals counted from nothing, so a step costs the difference: with 30
    // fragments at star 2 and 80 at star 3, the third star costs 50.
    const Goods price = {{Item, next.i("Count") - now.i("Count"), next.i("ItemId")},
                         {Coin, next.i("Coin") - now.i("Coin")}};
    if (const ErrorCode shortage = pay(session, player, price)) return shortage;
    ++soldier->star;
    tell(session, *soldier);
    countDeed(session, player, Deed::soldierRaised);
    return Success;
}

// A rise in quality uses up a complete set of equipment as well as coins. The price is that of the
// quality he leaves, unlike the star's, which is a difference of two rows.
ErrorCode upQuality(Session& session, Player& player, const CMD_SOLR_CTS_UPQUALITY& request) {
    Soldier* const soldier = findSoldier(player, request.guid());
    if (!soldier) return Solr_LackSoldierInfo;
    if (!qualityOf(soldier->id, soldier->quality + 1)) return Solr_MaxSoldierQuality;
    // worn holds the numbers of the filled slots, each once, so its size tells whether all are
    // filled.
    if (static_cast<int>(soldier->worn.size()) < kSoldierSlots) return Solr_LackEquipment;
    const int price = qualityOf(soldier->id, soldier->quality).i("Coin");
    if (const ErrorCode shortage = pay(session, player, {{Coin, price}})) return shortage;
    ++soldier->quality;
    // What fits a slot depends on the quality, so the old slot numbers would claim equipment of
    // the new quality that he never put on.
    soldier->worn.clear();
    tell(session, *soldier);
    countDeed(session, player, Deed::soldierRaised);
    return Success;
}

// What a soldier leaves to the player.
void addLegacy(const Soldier& soldier, Goods& goods) {
    // Unlike the price of a star, this count is taken from the row as it stands, and so are the
    // coins for his quality below.
    const int fragments = table("Solr_SoldierStarReward").find("Star", soldier.star).i("Count");
    goods.push_back({Item, fragments, starOf(soldier.id, soldier.star).i("ItemId")});
    goods.push_back({Coin, table("Solr_SoldierQualityReward").find("Quality", soldier.quality).i("Coin")});
    for (auto [item, count] : table("Solr_SoldierLevelReward").find("Level", soldier.level).pairs("Items")) {
        goods.push_back({Item, count, item});
    }
}

// Dismisses several soldiers, or none of them: the first loop checks every guid and only gathers
// the goods, and the army is touched after all have passed.
CMD_SOLR_STC_DELETESOLDIER retire(Session& session, Player& player, const CMD_SOLR_CTS_DELETESOLDIER& request) {
    CMD_SOLR_STC_DELETESOLDIER reply;
    // The answer to an unknown guid is set in advance, so the early return in the loop needs no
    // more.
    reply.set_result(Solr_LackSoldierInfo);
    // A set, so that a guid sent twice leaves its goods only once.
    const std::set<std::string> leaving(request.guid().begin(), request.guid().end());
    Goods legacy;
    for (const std::string& guid : leaving) {
        // The pointer is used only within this turn, before the erase below moves soldiers about.
        const Soldier* const soldier = findSoldier(player, guid);
        if (!soldier) return reply;
        if (isDigging(player, guid)) return reply.set_result(Mining_SoldierInDigging), reply;
        addLegacy(*soldier, legacy);
    }
    const auto leaves = [&](const std::string& guid) { return leaving.count(guid) > 0; };
    auto& army = player.soldiers;
    army.erase(std::remove_if(army.begin(), army.end(), [&](const Soldier& s) { return leaves(s.guid); }), army.end());
    // Both line-ups hold guids, and one that stayed behind would point to nobody. They are pushed
    // again further down for the same reason.
    for (auto* line : {&player.formation.soldiers, &player.arena.defence.soldiers})
        line->erase(std::remove_if(line->begin(), line->end(), leaves), line->end());
    give(session, player, legacy);
    session.push(formation(player));
    session.push(arenaInfo(session.server.players, player));
    countDeed(session, player, Deed::soldierKinds);
    reply.set_result(Success);
    for (const std::string& guid : leaving) reply.add_guid(guid);
    return reply;
}

// --- items for soldiers ---

ErrorCode feed(Session& session, Player& player, const CMD_ITEM_CTS_USEITEM& request) {
    // Everything is gathered and checked before a single payment for the whole request. One bad
    // entry therefore means that nobody eats and nothing is spent.
    Goods price;
    std::map<Soldier*, int64_t> meals;  // each is told of once, or the game would compare it with itself
    for (const auto& use : request.item_list()) {
        Soldier* const soldier = findSoldier(player, use.param());
        if (!soldier) return Solr_LackSoldierInfo;
        for (const ItemInfo& item : use.item_list()) {
            const TableRow manual = table("Prop_ItemPrototype").find("Id", item.template_id());
            const int experience = experienceIn(manual);
            // A count below 1 would make a price of nothing or less, and take experience away.
            if (experience <= 0 || item.count() < 1) return Item_LackItemConfig;
            if (player.level < manual.i("Level")) return Character_LevelLimited;
            price.push_back({Item, item.count(), item.template_id()});
            // Adds up over all entries for the same soldier: 3 manuals of 100 and 2 of 500 make
            // one meal of 1300. The product is taken in 64 bits, as a large count would overflow
            // an int.
            meals[soldier] += int64_t{experience} * item.count();
        }
    }
    if (const ErrorCode shortage = pay(session, player, price)) return shortage;
    std::vector<Soldier> fed;
    for (auto [soldier, experience] : meals) {
        // A soldier at his limit loses what doesn't fit in his bar, though the manuals are paid in
        // full.
        train(player, *soldier, experience);
        fed.push_back(*soldier);
    }
    sendSoldiers(session, fed, SoldierUpdate::changed);
    // Counts the manuals and not the entries: one entry of 5 counts as 5.
    for (const Good& manuals : price) countDeed(session, player, Deed::manualRead, static_cast<int>(manuals.amount));
    return Success;
}

ErrorCode equip(Session& session, Player& player, const std::string& guid, int slot, int item) {
    Soldier* const soldier = findSoldier(player, guid);
    if (!soldier) return Solr_LackSoldierInfo;
    // The column is named after the slot, so slot 3 reads EquipHole3. The quality's row thus
    // decides which single piece of equipment belongs there.
    const int fitting = qualityOf(soldier->id, soldier->quality).i("EquipHole" + std::to_string(slot));
    const TableRow equipment = table("Prop_ItemEquipment").find("Id", fitting);
    // The bag's item and the equipment have different ids; the item's ActionId links them. The
    // check of the equipment row is needed too, for a hole of 0 would match an item whose ActionId
    // is 0.
    const bool fits = table("Prop_ItemPrototype").find("Id", item).i("ActionId") == fitting;
    if (!equipment || !fits) return Solr_LackEquipmentConfig;
    if (soldier->worn.count(slot)) return Solr_AlreadyHaveEquipment;
    if (soldier->level < equipment.i("LimitLevel")) return Character_LevelLimited;
    if (const ErrorCode shortage = pay(session, player, {{Item, 1, item}})) return shortage;
    // Only the slot is remembered; the piece itself follows from the soldier's quality.
    soldier->worn.insert(slot);
    tell(session, *soldier);
    countDeed(session, player, Deed::soldierEquipped);
    return Success;
}

// For "guid" soldiers eat their items, for "guid,slot" one puts its item on. That has a second answer, unless it fails:
// the game shows each refusal.
void useItem(Session& session, Player& player, const CMD_ITEM_CTS_USEITEM& request) {
    const bool isOne = request.item_list_size() == 1 && request.item_list(0).item_list_size() == 1;
    // The two branches differ in type, so this makes a temporary string, which the reference keeps
    // alive to the end of the method. The inner lists are read only if they have their one entry.
    const std::string& param = isOne ? request.item_list(0).param() : "";
    const size_t comma = param.find(',');
    // Only a single item for a single target can be equipment. Anything else goes to feed, which
    // takes the whole param as a guid.
    if (comma == param.npos) return session.reply(feed(session, player, request));

    // "ab7,3" becomes the guid "ab7" and slot 3. If no number follows the comma, atoi gives 0.
    const int slot = std::atoi(param.c_str() + comma + 1), item = request.item_list(0).item_list(0).template_id();
    const ErrorCode result = equip(session, player, param.substr(0, comma), slot, item);
    session.reply(result);
    if (result != Success) return;
    CMD_SOLR_STC_WEAREQUIPMENT worn;
    worn.set_result(Success);
    session.push(worn);
}

}  // namespace

void addSoldiers(Handlers& handlers) {
    handlers.add(add);
    handlers.add(upStar);
    handlers.add(upQuality);
    handlers.add(retire);
    handlers.add(useItem);
}

}  // namespace server
