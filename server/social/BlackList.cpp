/*
 * Keeps the list of names that a player doesn't want to hear. The game asks to add or remove one;
 * after a change it is sent the whole list anew, before the answer to its request. Others ask
 * isDeafTo, which compares names exactly.
 */
#include "server/social/BlackList.h"

#include <algorithm>

#include "chat.pb.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/pvp/Rivals.h"

using namespace RuvEntity;

namespace server {

bool isDeafTo(const Player& player, const std::string& name) {
    const auto& names = player.company.deaf;
    return std::find(names.begin(), names.end(), name) != names.end();
}

void sendBlackList(Session& session, const Player& player) {
    CMD_CHAT_STC_SENDBLACKLIST list;
    for (const std::string& name : player.company.deaf) list.add_namelist(name);
    session.push(list);
}

static ErrorCode add(Session& session, Player& player, const CMD_CHAT_CTS_REQUESTADDTOBLACKLIST& request) {
    // Finds nobody for an unknown name; the player himself is refused with the same answer.
    const Player* const other = rivalNamed(session.server.players, request.targetname());
    if (!other || other == &player) return Chat_CannotChatWithTarget;
    if (isDeafTo(player, other->name)) return Chat_TargetIsInBlackList;
    if (static_cast<int>(player.company.deaf.size()) >= setting("BlackListCount")) return Chat_BlackListCountLimit;
    // Stores the name as its bearer has it, not as the request wrote it, so that it matches when
    // he is the sender.
    player.company.deaf.push_back(other->name);
    sendBlackList(session, player);
    return Success;
}

static CMD_CHAT_STC_REMOVERESPONSE remove(Session& session, Player& player,
                                          const CMD_CHAT_CTS_REMOVECHARACTER& request) {
    CMD_CHAT_STC_REMOVERESPONSE reply;
    // The name goes back even when it wasn't listed.
    reply.set_targetname(request.targetname());
    const bool isListed = isDeafTo(player, request.targetname());
    reply.set_returncode(isListed ? Success : Chat_RemoveTargetNotExist);
    if (isListed) {
        auto& names = player.company.deaf;
        // isListed guarantees that the search finds an entry; erasing the end would be undefined.
        names.erase(std::find(names.begin(), names.end(), request.targetname()));
        sendBlackList(session, player);  // which the game shows at the answer
    }
    return reply;
}

void addBlackList(Handlers& handlers) {
    handlers.add(add);
    handlers.add(remove);
}

}  // namespace server
