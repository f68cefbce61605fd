#pragma once
#include "chapter.pb.h"
#include "server/battle/Battles.h"

namespace server {

RuvEntity::CMD_CHAPTER_STC_CHAPTERLIST chapters(const Player& player);  // all of them, with their fields and chests

// A win takes stamina and a try, brings experience, and passes the field. A loss changes nothing.
void settleChapter(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome);

// For tests and benchmarks: all that lies before the field is passed with full stars, and the field itself isn't.
void advanceTo(Player& player, int field);

}  // namespace server
