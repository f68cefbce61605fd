#pragma once
#include "rankinglist.pb.h"
#include "server/machinery/Players.h"

// The arena's ranking, the four fight lists, with players and made commanders side by side, and that of the guilds.
namespace server {

// Once a day has ended, notes where every player stood, present or not, and posts what that brings him. Comes before
// all else of the new day.
void closeRankedDay(Players& players);

int rankAtDayEnd(Players& players, const Player& player, RuvEntity::RankingListType list);  // 0: he wasn't in it

}  // namespace server
