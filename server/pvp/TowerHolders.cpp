/*
 * Chooses who holds the fields of a new climb. Made commanders are first spread between two
 * strengths derived from the player's best army; then other players each push out the made one
 * nearest to them, and the row is sorted from weak to strong. The climb keeps guids only, with a
 * copy of each real player, and holderOf turns a place back into a commander.
 */
#include "server/pvp/TowerHolders.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>
#include <random>

#include "engine/base/Clock.h"
#include "server/battle/Formation.h"
#include "server/machinery/Tables.h"
#include "server/player/Training.h"
#include "server/player/Units.h"
#include "server/pvp/Rivals.h"

namespace server {

namespace {

constexpr size_t kMostPlayers = 5;  // in one tower

// Borrows the player; a climb keeps his guid and not this pointer.
struct Holder {
    int fight;
    const Player* player;
};

Holder rate(const Player& player) { return {fightOf(player, player.formation), &player}; }

// Not that of his formation, which he could empty before a reset.
int64_t bestFightOf(const Player& player) {
    std::vector<int> soldiers;
    for (const Soldier& soldier : player.soldiers) soldiers.push_back(infoOf(soldier).fight());
    std::sort(soldiers.begin(), soldiers.end(), std::greater<>());
    // Cuts the list to the strongest, or fills it up with zeros, which add nothing to the sum. The
    // skills below are only cut, as a zero there would be passed on as a skill.
    soldiers.resize(kMostSoldiers);
    std::vector<int> skills = battleSkills(player);
    skills.resize(std::min(skills.size(), kMostSkills));
    return std::accumulate(soldiers.begin(), soldiers.end(), int64_t{fightOf(player, {0, {}, skills})});
}

// Strength falls fast among the first numbers and slowly later, so each number is a multiple of the one before.
std::vector<Holder> madeHolders(Players& players, int count, int weakest, int strongest) {
    // A lower number is a stronger commander. The limit leaves enough numbers after the first for
    // all the fields.
    const int first = std::min(numberAsStrongAs(players, strongest), kMadeCommanders - count + 1);
    const double ratio = std::max(1.0, 1.0 * numberAsStrongAs(players, weakest) / first);
    std::mt19937 dice(static_cast<uint32_t>(engine::wallClock().seconds()));  // a login leaves the engine's alone
    std::vector<Holder> holders;
    for (int n = 0, number = 0; n < count; ++n) {
        const double chance = static_cast<double>(dice() % 100) / 100;
        // With 2 fields, first 100 and ratio 9, the first number falls between 100 and 300 and the
        // second between 300 and 900.
        const auto wanted = static_cast<int>(first * std::pow(ratio, (n + chance) / count));
        // Each number is above the one before, so nobody holds two fields, and enough are left for
        // the rest. If 1 is wanted three times, the result is 1, 2, 3.
        number = std::min(std::max(wanted, number + 1), kMadeCommanders - (count - 1 - n));
        holders.push_back(rate(madeCommander(players, number)));
    }
    return holders;
}

// All that a fight and the tower's card need of him.
Player likenessOf(const Player& player) {
    // Being a copy, it keeps the holder as he was when the climb began, whatever he trains later.
    // Anything more that describe or a fight comes to read must be copied here too.
    Player likeness;
    likeness.guid = player.guid;
    likeness.name = player.name;
    likeness.icon = player.icon;
    likeness.gender = player.gender;
    likeness.level = player.level;
    likeness.equipment = player.equipment;
    likeness.formation = player.formation;
    for (const std::string& guid : player.formation.soldiers) {
        if (const Soldier* const soldier = findSoldier(player, guid)) likeness.soldiers.push_back(*soldier);
    }
    return likeness;
}

}  // namespace

Climb newClimb(Players& players, const Player& player, bool isSenior) {
    const TableRow shares = table("Tower_RivalConfig").find("Type", isSenior);
    const int64_t strength = bestFightOf(player);
    const auto share = [&](const char* column) { return static_cast<int>(strength * shares.i(column) / 100); };
    const auto fields = static_cast<int>(table("Tower_BattleFieldConfig").size());
    std::vector<Holder> made = madeHolders(players, fields, share("First"), share("Last")), holders;

    Climb climb;
    climb.isSenior = isSenior;
    for (const Player* const other : players.commanders()) {
        if (made.empty() || holders.size() == kMostPlayers) break;
        if (other == &player || other->level < setting("TowerOpenLevel")) continue;
        const Holder guest = rate(*other);
        // Too strong for this climb; there is no lower bound.
        if (guest.fight > share("StrongestPlayer")) continue;
        const auto isNearer = [&](const Holder& a, const Holder& b) {
            return std::abs(a.fight - guest.fight) < std::abs(b.fight - guest.fight);
        };
        // One goes for each that comes, so the number of fields stays the same. A guest of 520
        // replaces a 500 rather than a 600.
        made.erase(std::min_element(made.begin(), made.end(), isNearer));
        holders.push_back(guest);
        climb.likenesses.push_back(likenessOf(*other));
    }
    holders.insert(holders.end(), made.begin(), made.end());
    std::stable_sort(holders.begin(), holders.end(),
                     [](const Holder& a, const Holder& b) { return a.fight < b.fight; });
    for (const Holder& holder : holders) climb.holders.push_back(holder.player->guid);
    return climb;
}

// Likenesses come first, since findRival would look beyond the climb's own copy. A pointer to a
// likeness lasts only as long as the climb does.
const Player* holderOf(Players& players, const Climb& climb, int place) {
    if (place < 0 || place >= static_cast<int>(climb.holders.size())) return nullptr;
    const std::string& guid = climb.holders[static_cast<size_t>(place)];
    for (const Player& likeness : climb.likenesses) {
        if (likeness.guid == guid) return &likeness;
    }
    return findRival(players, guid);
}

}  // namespace server
