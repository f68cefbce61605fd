#pragma once
#include "Classes/framework/text/Text.h"
#include "server/machinery/Players.h"
#include "server/machinery/Session.h"
#include "server/player/Goods.h"

// Letters, with or without goods. They wait for a player who is away, and reach one who is here within a second.
namespace server {

// As a row of Mail_LetterConfig has it, with the words' places filled, and sent at that time.
Letter letterOf(const TableRow& row, int64_t time, const std::vector<TextArgument>& arguments = {});
void enclose(Letter& letter, const Goods& goods);
void post(Players& players, Player& receiver, Letter letter);

void sendMail(Session& session, Player& player);  // the whole box, for a login
void turnMail(Session& session, Player& player);  // what has come, or found room, since

}  // namespace server
