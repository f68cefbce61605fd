#include "server/social/Guilds.h"

#include "server/machinery/PracticeServer.h"

using namespace RuvEntity;

namespace server {

std::string guidOfGuild(const World& world, const std::string& commander) {
    for (const auto& [guid, guild] : world.guilds) {
        if (guild.members.count(commander) > 0) return guid;
    }
    return {};
}

Guild* guildOf(World& world, const std::string& commander) {
    const auto found = world.guilds.find(guidOfGuild(world, commander));
    return found == world.guilds.end() ? nullptr : &found->second;
}

std::vector<Session*> present(PracticeServer& server, const Guild& guild) {
    std::vector<Session*> all;
    for (Session& session : server.sessions) {
        if (session.player && !session.isDismissed && guild.members.count(session.player->guid) > 0)
            all.push_back(&session);
    }
    return all;
}

}  // namespace server
