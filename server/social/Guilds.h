#pragma once
#include <string>
#include <vector>

#include "league.pb.h"
#include "server/machinery/Players.h"
#include "server/machinery/Session.h"

// The guilds of the world: who is in which, and what is told of it. Players and made commanders are members alike.
namespace server {

Guild* guildOf(World& world, const std::string& commander);                 // by his guid; null for one without a guild
std::string guidOfGuild(const World& world, const std::string& commander);  // empty for one without a guild
std::vector<Session*> present(PracticeServer& server, const Guild& guild);  // the members who are playing

// What a game shows of a guild and of a member.
RuvEntity::M_LeagueInfo infoOf(Players& players, const std::string& guild);
std::vector<RuvEntity::M_LeagueInfo> liveliestGuilds(Players& players);  // all, by the last three days
RuvEntity::M_LeagueMember infoOf(PracticeServer& server, const Guild& guild, const Player& member);

void sendGuild(Session& session, Player& player);                 // what a login needs
void tellGuild(PracticeServer& server, const std::string& guid);  // the members who are playing, after a change
void note(Guild& guild, RuvEntity::LeagueLogType kind, std::vector<std::string> names);  // in its log

// What stands against a request: no guild, or a rank below this one.
RuvEntity::ErrorCode checkRank(const Guild* guild, const Player& sender, RuvEntity::LeagueMemberType lowest);

// Who leaves a guild can't join another for a while.
void beginGuildWait(Player& player);
int guildWaitOf(const Player& player);  // seconds

}  // namespace server
