#pragma once
#include "server/battle/Battles.h"
#include "server/machinery/Tables.h"

// What the fields of chapters and of dungeons have in common.
namespace server {

TableRow fieldOf(int id);
TableRow dropOf(int field);  // what a win there brings

// What a win on the battle's field takes and brings beside its spoils.
void payAndLearn(Session& session, Player& player, const OpenBattle& battle, int stamina, bool isFirstWin);

}  // namespace server
