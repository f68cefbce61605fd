#pragma once
#include <string>

#include "errorcode.pb.h"
#include "server/Player.h"
#include "server/machinery/Session.h"

// Real money is paid outside the game. Here a note in the data folder stands for what a payment service would report.
namespace server {

// Credits a good of Recharge_BaseConfig, and tells the game all that it brings. An unknown good, or a second ultimate
// card, is refused with nothing changed.
RuvEntity::ErrorCode creditPayment(Session& session, Player& player, int good);

// For the server of this data folder, whether it runs or not. `order` is "COMMANDER:GOOD". Answers what is wrong with
// it, or nothing.
std::string leavePaymentNote(const std::string& order);

// Credits the notes of those who play now. To be called right after a save: a note goes only when what it has brought
// is saved, so that no crash loses a payment or repeats it.
void takePaymentNotes(PracticeServer& server);

}  // namespace server
