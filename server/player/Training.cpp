/*
 * Raises a commander's gear and skills to what a level allows, and picks out the skills for
 * battle.
 */
#include "server/player/Training.h"

#include "server/machinery/Tables.h"
#include "server/player/Levels.h"

namespace server {

void equipUpTo(Player& player, int level) {
    for (const TableRow& piece : table("Cmad_Equipment")) {
        // Later rows replace earlier ones of the same Type, so the last that fits the level stays.
        if (piece.i("LimitLevel") <= level) player.equipment[piece.i("Type")] = piece.i("Id");
    }
}

void teachUpTo(Player& player, int level) {
    const Table& levels = table("Cmad_CommanderSkillConfig");
    learnSkills(player);
    // Climbs one id at a time, in place, until the next is absent or needs a higher level.
    for (int& id : player.skills) {
        while (levels.find("Id", id + 1) && levels.find("Id", id + 1).i("UpgradeLevel") <= level) ++id;
    }
}

std::vector<int> battleSkills(const Player& player) {
    constexpr int kForBattle = 1;  // type of skill
    std::vector<int> found;
    for (const int id : player.skills) {
        if (table("Cmad_CommanderSkillConfig").find("Id", id).i("SkillType") == kForBattle) found.push_back(id);
    }
    return found;
}

}  // namespace server
