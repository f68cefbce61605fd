#pragma once
#include "errorcode.pb.h"
#include "server/Player.h"
#include "server/machinery/Session.h"

class RefreshPrices;

// A player's own mines: the offer of empty ones, digging and fetching.
namespace server {

void sendMining(Session& session, Player& player);  // all that a login needs; after soldiers and skills
void sendOwnMines(Session& session, const Player& player);
void markDiggers(Session& session, const Player& player);  // a whole list of soldiers makes the game forget them

bool isDigging(const Player& player, const std::string& soldier);  // until his mine is fetched
bool mayMine(const Player& player);                                // by his level
void replaceInMines(Player& player, int skill, int next);

// Takes the price of one more refresh of either offer, and counts it.
RuvEntity::ErrorCode payRefresh(Session& session, Player& player, const RefreshPrices& prices, int& refreshes);

}  // namespace server
