#pragma once
#include "activity.pb.h"
#include "server/Player.h"
#include "server/machinery/Session.h"

// The timed events of Activity_Config. Each commander has a calendar of his own, which begins with his first day.
namespace server {

// The events with their days and pages, and the first recharge. They go before the task list, which makes the game
// look at them again.
void sendEvents(Session& session, const Player& player);

// After any payment; the first one unlocks a gift.
void noteFirstRecharge(Session& session, Player& player);

// What a win brings now, where that kind of event doubles it:
//     encounter.spoils = withDoubleDrop(player, ActivityType_MultiReward_Tower, encounter.spoils);
Spoils withDoubleDrop(const Player& player, RuvEntity::ActivityType where, Spoils spoils);
int withDoubleDrop(const Player& player, RuvEntity::ActivityType where, int amount);

}  // namespace server
