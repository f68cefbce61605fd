#pragma once
#include "server/machinery/PracticeServer.h"

// What the computer's commanders do for the guilds, so that one player alone finds company. Theirs are guilds like all
// others from the day on which they are founded (Guild_MadeConfig).
namespace server {

void foundMadeGuilds(Players& players);  // once in a world's life

// By the clock: they answer this player's applications, and come to him while he leads a guild.
void turnMadeGuilds(Session& session, Player& player);

}  // namespace server
