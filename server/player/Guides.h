#pragma once
#include "server/Player.h"
#include "server/machinery/Session.h"

// The tutorial. The game goes through a lesson by itself and reports each step; here stands which lesson comes when.
namespace server {

void beginGuides(Player& player);  // of a new commander

// The screens of interrupted lessons are gone, so they begin again, as far as the player still has the means.
void resumeGuides(Player& player);

// After each request and with each new day: opens what is due, and closes what the player has found out by himself.
void updateGuides(Session& session, Player& player);
void openLesson(Session& session, Player& player, int lesson);  // that no check opens

bool isFollowing(const Player& player, int lesson);  // beyond its first step
void skipTutorial(Player& player);                   // for one who knows the game

}  // namespace server
