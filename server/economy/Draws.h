#pragma once
#include "Item.pb.h"
#include "server/Player.h"

namespace server {

RuvEntity::CMD_CARDLOTTERY_STC_LOTTERYINFO freeDraws(const Player& player);

// By the LotteryType of CardLottery_LotteryConfig.
enum Lottery { kYellowDraw = 0, kBlueDraw = 2 };
bool holdsNewSoldier(const Player& player, Lottery type);

void renewFreeDraws(Player& player);  // for a new day; the game does the same by itself

}  // namespace server
