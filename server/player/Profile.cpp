// The portrait that others see of a player: his commander's on foot, or that of one of his soldiers.
#include <algorithm>

#include "server/Player.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"
#include "system.pb.h"

using namespace RuvEntity;

namespace server {

// Commander portraits are tried first, so the one of the other gender gets its own refusal instead
// of being looked up among the soldiers.
static ErrorCode checkIcon(const Player& player, const std::string& icon) {
    const Table &commanders = table("Cmad_Commander"), &soldiers = table("Solr_Soldier");
    for (const int gender : {0, 1}) {
        if (commanders.find("Id", commanderId(gender)).s("Icon") == icon)
            return commanderId(gender) == commanderId(player.gender) ? Success : SystemSettings_GenderError;
    }
    // An icon that no soldier in the table has is an error of its own; one that exists but belongs
    // to nobody in his army is refused differently.
    if (!soldiers.find("Icon", icon)) return SystemSettings_IconError;
    const auto shows = [&](const Soldier& soldier) { return soldiers.find("Id", soldier.id).s("Icon") == icon; };
    return std::any_of(player.soldiers.begin(), player.soldiers.end(), shows) ? Success : SystemSettings_NotHaveSoldier;
}

static CMD_SYSTEMSETTINGS_STC_CHANGEICONRESPONSE changeIcon(Session&, Player& player,
                                                            const CMD_SYSTEMSETTINGS_CTS_CHANGEICON& request) {
    CMD_SYSTEMSETTINGS_STC_CHANGEICONRESPONSE reply;
    reply.set_returncode(checkIcon(player, request.iconid()));
    if (reply.returncode() == Success) player.icon = request.iconid();
    // Set from the player and not from the request: after a refusal the answer carries the
    // portrait that he still has.
    reply.set_iconid(player.icon);
    return reply;
}

void addProfile(Handlers& handlers) { handlers.add(changeIcon); }

}  // namespace server
