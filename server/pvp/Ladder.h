#pragma once
#include <string>

#include "server/machinery/Players.h"

// Who stands where in the arena. Made commander n begins on rank n; players join at the end.
namespace server {

int lastRank(const World& world);
int rankOf(const World& world, const std::string& guid);  // 0 for one who hasn't joined
const Player* holderOf(Players& players, int rank);       // null beyond the ladder's ends
const Formation& defenceOf(const Player& holder);
int winsOf(const World& world, const std::string& guid);

int joinLadder(World& world, const std::string& guid);  // answers the rank, also of one who has it already
void swapRanks(World& world, const std::string& one, const std::string& other);

}  // namespace server
