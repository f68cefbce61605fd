#pragma once
#include "character.pb.h"
#include "server/Player.h"
#include "soldier.pb.h"

class TableRow;

namespace server {

constexpr int kSoldierSlots = 6;

// What the commander and the soldiers can do, computed from the tables: growth times level, and what they wear. What a
// soldier gave for a quality goes on counting, and the quality itself is worth a level.
RuvEntity::CMD_CRT_STC_ABILITYINFO abilityOf(const Player& player);
RuvEntity::SoldierInfo infoOf(const Soldier& soldier);

int commanderId(int gender);  // the template, on foot

bool isRecruitable(const TableRow& soldier);  // the others are bosses
bool isSoldierCard(const TableRow& item);     // which becomes its soldier at once, and never lies in a bag

// A recruit as its template describes it.
Soldier recruit(int id, std::string guid);

// Null when the player has none of this guid.
template <class Owner>
auto findSoldier(Owner& player, const std::string& guid) -> decltype(player.soldiers.data()) {
    for (auto& soldier : player.soldiers) {
        if (soldier.guid == guid) return &soldier;
    }
    return nullptr;
}

bool ownsKind(const Player& player, int id);  // a soldier of this template

// What a level takes, by a table whose column Exp counts from the first level on; 0 at the last level.
int expOfLevel(const std::string& table, int level);

}  // namespace server
