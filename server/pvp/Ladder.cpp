/*
 * Answers who stands where in the arena, and moves ranks. world.ladder records only the ranks that
 * were joined or swapped; on the others made commander n stands on rank n, which is why lookups
 * try the map first and fall back to the number.
 */
#include "server/pvp/Ladder.h"

#include <algorithm>

#include "Classes/framework/data/Lookup.h"
#include "server/pvp/Rivals.h"

namespace server {

int lastRank(const World& world) {
    return std::max(kMadeCommanders, world.ladder.empty() ? 0 : world.ladder.rbegin()->first);
}

// Made commander 40, once beaten from rank 310, is found under 310 and not by his number.
int rankOf(const World& world, const std::string& guid) {
    for (const auto& [rank, holder] : world.ladder) {
        if (holder == guid) return rank;
    }
    return numberOf(guid);
}

const Player* holderOf(Players& players, int rank) {
    if (const std::string* const guid = lookUp(players.world.ladder, rank)) return findRival(players, *guid);
    return rank >= 1 && rank <= kMadeCommanders ? &madeCommander(players, rank) : nullptr;
}

const Formation& defenceOf(const Player& holder) {
    return numberOf(holder.guid) != 0 ? holder.formation : holder.arena.defence;
}

// A made commander has a past: the stronger he is, the longer.
int winsOf(const World& world, const std::string& guid) {
    constexpr int kNumbersForWin = 5;
    const int number = numberOf(guid);
    return lookUp(world.arenaWins, guid, 0) + (number == 0 ? 0 : (kMadeCommanders - number) / kNumbersForWin);
}

int joinLadder(World& world, const std::string& guid) {
    if (const int rank = rankOf(world, guid)) return rank;
    const int rank = lastRank(world) + 1;
    world.ladder[rank] = guid;
    return rank;
}

void swapRanks(World& world, const std::string& one, const std::string& other) {
    // Both ranks are read before either is written, or the second search could find the guid just
    // put in.
    const int first = rankOf(world, one), second = rankOf(world, other);
    world.ladder[first] = other;
    world.ladder[second] = one;
}

}  // namespace server
