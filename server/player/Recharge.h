#pragma once
#include "server/Player.h"
#include "server/machinery/Session.h"

namespace server {

constexpr int kMonthCard = 1, kUltimateCard = 2;  // types of goods
constexpr int kMonthCardDays = 30;

// What real money has brought: first purchases, the month card and the ultimate card.
void sendRecharge(Session& session, const Player& player);

}  // namespace server
