#pragma once
#include "Item.pb.h"
#include "server/Player.h"

namespace server {

RuvEntity::CMD_CARDLOTTERY_STC_LOTTERYINFO freeDraws(const Player& player);

void renewFreeDraws(Player& player);  // for a new day; the game does the same by itself

}  // namespace server
