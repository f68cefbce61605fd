// What happens to those who are in a guild: they leave, are expelled, and rise and fall in rank.
#include <algorithm>

#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/pvp/Rivals.h"
#include "server/social/Chat.h"
#include "server/social/Diligence.h"
#include "server/social/Guilds.h"

using namespace RuvEntity;

namespace server {

namespace {

// Success promises that the target is in the member map and that findRival finds him; callers rely
// on it when they dereference findRival or use at() without a test.
ErrorCode checkTarget(Players& players, const Guild& guild, const Player& sender, const std::string& target) {
    if (target == sender.guid) return League_IsSelf;
    return guild.members.count(target) > 0 && findRival(players, target) ? Success : League_IsNotMember;
}

// Only the leader does anything to another member.
ErrorCode checkLeader(Players& players, const Player& sender, const std::string& target) {
    // A null guild is refused by checkRank, so it can be dereferenced for the second check.
    const Guild* const guild = guildOf(players.world, sender.guid);
    if (const ErrorCode fault = checkRank(guild, sender, Leader)) return fault;
    return checkTarget(players, *guild, sender, target);
}

// --- out ---

void takeOut(PracticeServer& server, const std::string& guid, const std::string& member) {
    Guild& guild = server.players.world.guilds.at(guid);
    // Erased before the messages go out, so that the member count in them is already right and
    // present no longer includes the one who went.
    guild.members.erase(member);
    tellGuild(server, guid);
    CMD_LEAGUE_STC_REMOVE_LEAGUE_MEMBER removal;
    removal.add_member_guid(member);
    for (Session* const session : present(server, guild)) session->push(removal);
}

// His game hears it from the answer; a push would count as an expulsion.
ErrorCode leave(Session& session, Player& player, const CMD_LEAGUE_CTS_LEAVE_LEAGUE&) {
    World& world = session.server.players.world;
    Guild* const guild = guildOf(world, player.guid);
    if (!guild) return League_HasNoLeague;
    // A leader has to hand over first or, if he is alone, disband the guild, so a guild is not
    // left without a leader.
    if (guild->members.at(player.guid) == Leader) return League_LeaderCanNotLeave;
    note(*guild, Leave, {player.name});
    // The guid is looked up while he is still a member; after takeOut it would be empty.
    takeOut(session.server, guidOfGuild(world, player.guid), player.guid);
    // Only one who leaves by himself has to wait; expel does not begin a waiting time.
    beginGuildWait(player);
    sendGuildChannel(session, player);
    return Success;
}

ErrorCode expel(Session& session, Player& player, const CMD_LEAGUE_CTS_DROPPED_LEAGUE& request) {
    Players& players = session.server.players;
    if (const ErrorCode fault = checkLeader(players, player, request.member_guid())) return fault;
    // checkLeader has already found this member, so the pointer is not null.
    const Player& member = *findRival(players, request.member_guid());
    // The order of the names matters to whoever shows the log: first the one expelled, then the
    // one who did it.
    note(*guildOf(players.world, player.guid), Delete, {member.name, player.name});
    takeOut(session.server, guidOfGuild(players.world, player.guid), member.guid);
    // takeOut no longer reaches him, so he is told separately if he is here. sendGuild finds him
    // without a guild and pushes his removal.
    if (Session* const his = session.server.sessionOf(member)) {
        sendGuild(*his, *his->player);
        sendGuildChannel(*his, *his->player);
    }
    return Success;
}

// --- up and down ---

void rank(PracticeServer& server, Guild& guild, const std::vector<std::pair<std::string, LeagueMemberType>>& changes) {
    // One message carries all the changes, so that games learn of the old and the new leader
    // together and don't see a guild with two or none.
    CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER update;
    for (const auto& [guid, position] : changes) {
        // Each guid must belong to a member whom findRival finds. The callers have checked this;
        // otherwise the dereference would fail, or the assignment below would add a stranger.
        const Player& member = *findRival(server.players, guid);
        // Set before infoOf, which reads the position from the guild.
        guild.members[guid] = position;
        note(guild, position == Leader ? ToBeLeader : position == Leader_Vice ? ToBeVice : ToBeMember, {member.name});
        *update.add_member() = infoOf(server, guild, member);
    }
    for (Session* const session : present(server, guild)) session->push(update);
}

ErrorCode handOver(Session& session, Player& player, const CMD_LEAGUE_CTS_EXCHANGE_LEAGUE_LEADER& request) {
    Players& players = session.server.players;
    if (const ErrorCode fault = checkLeader(players, player, request.member_guid())) return fault;
    // The old leader becomes an ordinary member, not a vice.
    rank(session.server, *guildOf(players.world, player.guid),
         {{player.guid, NormalMember}, {request.member_guid(), Leader}});
    return Success;
}

ErrorCode impeach(Session& session, Player& player, const CMD_LEAGUE_CTS_IMPEACH_LEAGUE_LEADER& request) {
    constexpr int kDay = 86400;
    Players& players = session.server.players;
    Guild* const guild = guildOf(players.world, player.guid);
    // The leader as the sender's game knows him. He may have been replaced since, so his position
    // is tested below.
    const std::string& leader = request.member_guid();
    if (!guild) return League_HasNoLeague;
    if (guild->members.at(player.guid) == Leader) return League_HasNoPermission;
    if (const ErrorCode fault = checkTarget(players, *guild, player, leader)) return fault;
    // Absence is 0 while the leader has a session, so one who is here can't be impeached if the
    // setting is above 0.
    const int away = absenceOf(session.server, *findRival(players, leader));
    // With a setting of 7 the leader must have been away for 7 * 86400 = 604800 seconds; one
    // second less is refused.
    if (guild->members.at(leader) != Leader || away < setting("League_ImpeachLeader_Day") * kDay)
        return League_HasNoImpeachCondition;
    // The first member to ask becomes leader himself, whether he was a vice or not.
    rank(session.server, *guild, {{leader, NormalMember}, {player.guid, Leader}});
    return Success;
}

ErrorCode appoint(Session& session, Player& player, const CMD_LEAGUE_CTS_EXCHANGE_LEAGUE_POSITION& request) {
    constexpr int kMostVices = 2;
    Players& players = session.server.players;
    if (const ErrorCode fault = checkLeader(players, player, request.member_guid())) return fault;
    // Leader is refused as a position here, since it would give the guild two; handOver changes
    // both members at once.
    if (request.position() != Leader_Vice && request.position() != NormalMember) return Fail;
    Guild& guild = *guildOf(players.world, player.guid);
    if (guild.members.at(request.member_guid()) == request.position()) return League_SamePosition;
    // The target is not among those counted when he is to become a vice, as an equal position was
    // refused above. With two vices a third is refused, while lowering one is still possible.
    const auto vices = std::count_if(guild.members.begin(), guild.members.end(),
                                     [](const auto& member) { return member.second == Leader_Vice; });
    if (request.position() == Leader_Vice && vices >= kMostVices) return League_HasMaxPositionCount;
    rank(session.server, guild, {{request.member_guid(), static_cast<LeagueMemberType>(request.position())}});
    return Success;
}

}  // namespace

void addGuildMembers(Handlers& handlers) {
    handlers.add(leave);
    handlers.add(expel);
    handlers.add(handOver);
    handlers.add(impeach);
    handlers.add(appoint);
}

}  // namespace server
