/*
 * Turns experience into levels for the commander and his soldiers, by different rules when a bar
 * is exactly full. The commander's gain runs through a fixed order: levels and their stamina are
 * settled first, then the new numbers are pushed, and only after a rise do skills, talents, tower,
 * arena, shops and tasks follow, since they depend on the new level. A soldier's rise is capped by
 * a limit looked up with the commander's level.
 */
#include "server/player/Levels.h"

#include <algorithm>

#include "Classes/framework/data/Bounded.h"
#include "server/State.h"
#include "server/battle/Formation.h"
#include "server/economy/Shops.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Tables.h"
#include "server/player/Supplies.h"
#include "server/player/Units.h"
#include "server/pvp/Arena.h"
#include "server/pvp/Tower.h"

using namespace RuvEntity;

namespace server {

// A skill's first row is its first level.
std::vector<int> learnSkills(Player& player) {
    constexpr int kBothGenders = 2;
    std::vector<int> learned;
    for (const TableRow& skill : table("Cmad_CommanderSkillConfig")) {
        const int id = skill.i("Id"), gender = skill.i("Gender");
        if (skill.i("ActivateLevel") > player.level || (gender != kBothGenders && gender != player.gender)) continue;
        // The thousands name the skill and the rest its level: a known 12004 keeps 12001 out, as
        // both give 12. Ids learned in this loop count too, so later rows of the same skill are
        // passed over.
        const auto isSameSkill = [id](int known) { return known / 1000 == id / 1000; };
        if (std::any_of(player.skills.begin(), player.skills.end(), isSameSkill)) continue;
        player.skills.push_back(id);
        learned.push_back(id);
    }
    return learned;
}

void gainExperience(Session& session, Player& player, int64_t gain) {
    const auto need = [&] { return expOfLevel("Cmad_LevelUpConfig", player.level); };
    const int before = player.level;
    int64_t exp = player.exp + gain;
    // need() reads the level anew each time. With 90 in the bar, a gain of 200 and needs of 100
    // and 150, the 290 shrink to 190, then 40, two levels up. A need of 0 ends the climb.
    while (need() > 0 && exp >= need()) {
        exp -= need();
        const int more = table("Stamina_LevelUpConfig").find("Level", ++player.level).i("AddStamina");
        player.stamina.points = bounded(int64_t{player.stamina.points} + more);
    }
    // Where need() is 0 there is no next level, and the surplus is dropped.
    player.exp = static_cast<int>(std::min<int64_t>(exp, need()));

    if (player.level > before) {
        // Runs after the rise, so that the new level's limit applies.
        refill(player);
        session.push(stamina(player));  // before the level, whose popup shows it
    }
    CMD_CRT_STC_UPDATEBASE update;
    for (const auto& [type, value] : {std::pair{2, player.exp}, {3, need()}, {1, player.level}}) {
        BaseData& data = *update.add_date_list();  // the level comes last: the game shows all three when it changes
        data.set_type(type);
        data.set_value(std::to_string(value));
    }
    session.push(update);
    if (player.level == before) return;
    session.push(abilityOf(player));
    const std::vector<int> learned = learnSkills(player);
    session.push(skills(learned, SkillUpdate::changed));
    callUp(session, player, learned);
    session.push(talents(player));
    openTower(session, player);
    openArena(session, player);
    openShops(session, player);
    countDeed(session, player, Deed::level);
}

void train(const Player& player, Soldier& soldier, int64_t gain) {
    const int limit = table("Cmad_LevelUpConfig").find("Level", player.level).i("MaxSoldierLevel");
    const auto need = [&] { return expOfLevel("Solr_SoldierLevelConfig", soldier.level); };
    int64_t exp = soldier.exp + gain;
    // With a need of 100, an exp of 100 stays and 101 becomes the next level with 1. At the limit
    // the surplus is cut off below.
    for (; exp > need() && need() > 0 && soldier.level < limit; ++soldier.level) exp -= need();
    soldier.exp = static_cast<int>(std::min<int64_t>(exp, need()));
}

int experienceIn(const TableRow& item) {
    constexpr int kExperience = 2;
    const TableRow effect = table("Prop_ItemConsumption").find("Id", item.i("ActionId"));
    return effect.i("Type") == kExperience ? effect.i("Value") : 0;
}

}  // namespace server
