#pragma once
#include "server/Player.h"

namespace server {

// Points that come back by themselves: one each interval, up to a limit.
struct SupplyRule {
    int limit = 0;
    int interval = 0;  // seconds; none come back at 0
};
SupplyRule staminaRule(const Player& player);
SupplyRule skillPointRule();
SupplyRule rationRule();

// Adds what has come back until now. Done before every request, so that functions find the points as they are.
void refill(Player& player);

int secondsToNext(const Supply& supply, SupplyRule rule);  // 0 when no point is on its way

}  // namespace server
