// A guild as a whole: it is founded, changed and disbanded.
#include <algorithm>
#include <cstdlib>

#include "Classes/framework/data/Lookup.h"
#include "server/machinery/Banners.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/machinery/Writing.h"
#include "server/player/Goods.h"
#include "server/social/Chat.h"
#include "server/social/GuildAdmission.h"
#include "server/social/Guilds.h"

using namespace RuvEntity;

namespace server {

namespace {

WritingFault checkText(const std::string& text, const char* lengthSetting) {
    return checkWriting(text, static_cast<size_t>(setting(lengthSetting)));
}

// Names are compared exactly, capital letters included. The guild's own present name counts as
// taken too, so renaming it to the same name is refused before anything is paid.
ErrorCode checkName(const World& world, const std::string& name) {
    if (checkText(name, "League_Name_Length") != WritingFault::none) return League_Name_Illegal;
    const bool isTaken = std::any_of(world.guilds.begin(), world.guilds.end(),
                                     [&](const auto& entry) { return entry.second.name == name; });
    return isTaken ? League_Name_Repeat : Success;
}

// The number of a picture for each layer, such as "1|4|12|3".
bool isEmblem(const std::string& text) {
    // Built anew from the numbers that were read and compared with the text at the end, so that
    // one spelling alone passes. "01|4|12|3" gives "1|4|12|3" and fails, as do a fifth number, a
    // trailing bar or blanks.
    std::string known;
    const char* rest = text.c_str();
    for (const char* const count : {"Guild_Bg_Count", "Guild_Dec_Count", "Guild_Icon_Count", "Guild_Frame_Count"}) {
        char* end = nullptr;
        const long number = std::strtol(rest, &end, 10);
        // When the text ends too soon, strtol finds no digits and gives 0, which is refused here.
        // A number too large for a long comes back as the largest long and exceeds the count.
        if (number < 1 || number > setting(count)) return false;
        known += (known.empty() ? "" : "|") + std::to_string(number);
        // Steps over one bar if there is one; a different separator is left standing, and the last
        // comparison catches it.
        rest = *end == '|' ? end + 1 : end;
    }
    return known == text;
}

// --- founding and disbanding ---

ErrorCode checkFounding(const World& world, const Player& player, const CMD_LEAGUE_CTS_CREATE_LEAGUE& request) {
    // Takes nothing from the player and changes nothing; found asks for the gold only after this
    // has passed.
    if (!guidOfGuild(world, player.guid).empty()) return League_MemberInLeague;
    if (player.level < setting("UnionOpenLevel")) return League_LessApplyLevel;
    if (guildWaitOf(player) > 0) return League_MemberInCoolTime;
    if (const ErrorCode fault = checkName(world, request.league_name())) return fault;
    return isEmblem(request.league_icon()) ? Success : League_Icon_Illegal;
}

// The game goes to the new guild's town on the answer, and takes the guild's own data before it for an admission.
void found(Session& session, Player& player, const CMD_LEAGUE_CTS_CREATE_LEAGUE& request) {
    constexpr int kBanner = 4;
    Players& players = session.server.players;
    ErrorCode result = checkFounding(players.world, player, request);
    // Paying comes last, so that a bad name or emblem costs no gold. Its own result replaces the
    // earlier one and can still stop the founding.
    if (result == Success) result = pay(session, player, {{Gold, setting("League_Create_Gold")}});
    CMD_LEAGUE_STC_CRAETE_LEAGUE reply;
    reply.set_result(result);
    reply.set_cooltime(guildWaitOf(player));
    session.push(reply);
    if (result != Success) return;

    // As the leader of a guild he can't be admitted to another, so his applications there go.
    withdrawApplications(players.world, player.guid);
    Guild& guild = players.world.guilds[players.newGuid()];
    guild.name = request.league_name();
    guild.emblem = request.league_icon();
    // A new guild starts with applications to be answered and the lowest level allowed, until its
    // leader sets something else through change.
    guild.admission = LeagueType_Verify;
    guild.minLevel = setting("UnionOpenLevel");
    // Has to precede the sends below, which find the guild through its members: without this entry
    // sendGuild would tell him that he has been removed.
    guild.members[player.guid] = Leader;
    note(guild, Create, {player.name});
    sendGuild(session, player);
    sendGuildChannel(session, player);
    announce(session.server, kBanner, {player.name, guild.name});
}

// For the two requests that name the guild.
ErrorCode checkOwn(const World& world, const Player& player, const std::string& guid) {
    // Tells apart having no guild, naming one that does not exist and naming another's. Success
    // means that the sender leads the named guild, so callers may use at() with its guid.
    const std::string own = guidOfGuild(world, player.guid);
    if (own.empty()) return League_HasNoLeague;
    if (!lookUp(world.guilds, guid)) return League_Nonexistent;
    return own == guid ? checkRank(lookUp(world.guilds, guid), player, Leader) : League_HasNoPermission;
}

ErrorCode disband(Session& session, Player& player, const CMD_LEAGUE_CTS_CLOSE_LEAGUE& request) {
    World& world = session.server.players.world;
    if (const ErrorCode fault = checkOwn(world, player, request.league_guid())) return fault;
    // The sender is known to be the leader and a member, so a size of one means that he alone is
    // left. Others must leave or be expelled first.
    if (world.guilds.at(request.league_guid()).members.size() > 1) return League_NotOneMember;
    // The guild's log, notice and waiting applications go with it.
    world.guilds.erase(request.league_guid());
    // Disbanding costs the same waiting time as leaving, so it is no way around it.
    beginGuildWait(player);
    // Comes after the erasure, because the channel is sent empty only to one without a guild.
    sendGuildChannel(session, player);
    return Success;
}

// --- what its leaders change ---

ErrorCode change(Session& session, Player& player, const CMD_LEAGUE_CTS_SETING_LEAGUE& request) {
    // The checks all come before the first assignment, so a refused request leaves the guild as it
    // was, even if just one of its fields was wrong.
    World& world = session.server.players.world;
    if (const ErrorCode fault = checkOwn(world, player, request.league_guid())) return fault;
    if (!isEmblem(request.league_icon())) return League_Icon_Illegal;
    // The level table's number of rows serves as the highest level: with 80 rows and guilds
    // opening at level 10, limits from 10 to 80 are accepted.
    const int highest = static_cast<int>(table("Cmad_LevelUpConfig").size());
    const bool isKnownLevel = request.allow_level() >= setting("UnionOpenLevel") && request.allow_level() <= highest;
    if (!LeagueType_IsValid(request.allow_type()) || !isKnownLevel) return Fail;
    const WritingFault slogan = checkText(request.league_slogan(), "League_Logan_Count");
    // A slogan may be empty, unlike a name or a notice.
    if (slogan != WritingFault::none && slogan != WritingFault::empty) return League_Logan_Illegal;

    Guild& guild = world.guilds.at(request.league_guid());
    guild.emblem = request.league_icon();
    guild.admission = request.allow_type();
    guild.minLevel = request.allow_level();
    guild.slogan = request.league_slogan();
    // Called after the four fields are set, since it copies them into the messages at once.
    tellGuild(session.server, request.league_guid());
    return Success;
}

// Both answers name the text that is in force, and the game keeps it.
ErrorCode checkNotice(const Guild* guild, const Player& player, const std::string& words) {
    // A vice may change the notice, while the name and the other settings are left to the leader.
    // An empty notice falls under League_Notice_Illegal.
    if (const ErrorCode fault = checkRank(guild, player, Leader_Vice)) return fault;
    const WritingFault fault = checkText(words, "League_Notice_Length");
    if (fault == WritingFault::tooLong) return League_NoticeMaxLength;
    return fault == WritingFault::none ? Success : League_Notice_Illegal;
}

CMD_LEAGUE_STC_LEAGUE_NOTICE setNotice(Session& session, Player& player, const CMD_LEAGUE_CTS_LEAGUE_NOTICE& request) {
    World& world = session.server.players.world;
    // May be null. checkRank then refuses, so the guild is dereferenced only on Success.
    Guild* const guild = guildOf(world, player.guid);
    CMD_LEAGUE_STC_LEAGUE_NOTICE reply;
    reply.set_result(checkNotice(guild, player, request.league_notice()));
    if (reply.result() == Success) {
        guild->notice = request.league_notice();
        tellGuild(session.server, guidOfGuild(world, player.guid));
    }
    reply.set_league_notice(guild ? guild->notice : "");
    return reply;
}

ErrorCode checkRenaming(const World& world, const Guild* guild, const Player& player, const std::string& name) {
    // Also catches a null guild, before the name is looked at.
    if (const ErrorCode fault = checkRank(guild, player, Leader)) return fault;
    return checkName(world, name);
}

CMD_LEAGUE_STC_CHANGE_LEAGUE_NAME setName(Session& session, Player& player,
                                          const CMD_LEAGUE_CTS_CHANGE_LEAGUE_NAME& request) {
    World& world = session.server.players.world;
    Guild* const guild = guildOf(world, player.guid);
    ErrorCode result = checkRenaming(world, guild, player, request.league_name());
    // The gold is asked for only when rank and name are in order, and the second test below keeps
    // the old name if paying fails.
    if (result == Success) result = pay(session, player, {{Gold, setting("League_ChangeNameCost")}});
    if (result == Success) {
        guild->name = request.league_name();
        tellGuild(session.server, guidOfGuild(world, player.guid));
    }
    CMD_LEAGUE_STC_CHANGE_LEAGUE_NAME reply;
    reply.set_result(result);
    // After a refusal this is the old name, and empty for one without a guild.
    reply.set_league_name(guild ? guild->name : "");
    return reply;
}

}  // namespace

void addGuildManagement(Handlers& handlers) {
    handlers.add(found);
    handlers.add(disband);
    handlers.add(change);
    handlers.add(setNotice);
    handlers.add(setName);
}

}  // namespace server
