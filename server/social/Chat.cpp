/*
 * Carries chat in the world, in a guild and between two players. send checks the words and hands
 * them to one of three channels, which makes its own checks before it changes anything, then
 * stores the line through keep and pushes it as news to those who are there. sendChat later
 * delivers what was stored. Lines to the world are also counted: a daily allowance is used up
 * before bought ones.
 */
#include "server/social/Chat.h"

#include <algorithm>
#include <cstdlib>

#include "chat.pb.h"
#include "engine/base/Clock.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/machinery/Writing.h"
#include "server/pvp/Rivals.h"
#include "server/social/BlackList.h"
#include "server/social/Guilds.h"

using namespace RuvEntity;

namespace server {

namespace {

using Lines = std::vector<ChatLine>;

int64_t now() { return engine::wallClock().seconds(); }

// The receiver stays empty, and listOf then leaves the field out; whispers fill it in afterwards.
ChatLine lineBy(const Player& sender, const std::string& words) {
    return {sender.icon, sender.name, sender.level, {}, words, now()};
}

// Serves all three channels, whose messages have the same fields. The flag tells news from a list
// of what was stored.
template <class Message>
Message listOf(const Lines& lines, bool isUpdate) {
    Message message;
    message.set_isupdate(isUpdate);
    for (const ChatLine& line : lines) {
        ChatRecord& record = *message.add_chatrecords();
        record.set_sendericon(line.icon);
        record.set_sendername(line.name);
        record.set_senderlevel(line.level);
        if (!line.receiver.empty()) record.set_recvname(line.receiver);
        record.set_content(line.words);
        record.set_sendtime(static_cast<int>(line.time));
    }
    return message;
}

void keep(Lines& channel, const Lines& lines) {
    channel.insert(channel.end(), lines.begin(), lines.end());
    const auto most = static_cast<size_t>(setting("MostMessageCount"));
    // The oldest lines go first: with a limit of 50, 48 stored and 3 new ones, the first is
    // dropped.
    if (channel.size() > most) channel.erase(channel.begin(), channel.end() - static_cast<ptrdiff_t>(most));
}

// The game counts whole seconds and begins within one, and a line may be on its way for longer than the one before.
bool isTooSoon(int64_t last, int pause) {
    constexpr int kLeniency = 2;
    // With a pause of 10, a line after 7 seconds is refused and one after 8 is taken. If the clock
    // went back an hour, the distance is 3600 and not -3600, which would block the player until
    // the clock caught up.
    return std::abs(now() - last) < pause - kLeniency;  // the clock may have been set back
}

// --- the world ---

// Nobody comes into an empty room.
void beginWorldChannel(Players& players) {
    for (const TableRow& row : table("Rival_WorldLines")) {
        ChatLine line = lineBy(madeCommander(players, row.i("Commander")), row.s("Words"));
        // Dates the line back from now: 5 minutes ago takes off 300 seconds.
        line.time -= row.i("MinutesAgo") * 60;
        players.world.chat.push_back(line);
    }
}

void topUp(Player& player) {
    // Stores today and compares the day before it, so a second call on the same day changes
    // nothing. On a new day the allowance is set and not added to, so unused free lines lapse;
    // bought ones stay.
    if (std::exchange(player.company.worldLinesDay, player.day) == player.day) return;
    player.company.worldLines = setting("PublicFreeCount");
}

CMD_CHAT_STC_FREEWORLDCHATCOUNT worldLinesOf(const Player& player) {
    CMD_CHAT_STC_FREEWORLDCHATCOUNT message;
    message.set_worldchatcount(player.company.worldLines + player.company.boughtLines);
    return message;
}

ErrorCode tellWorld(Session& session, Player& player, const std::string& words) {
    Company& company = player.company;
    if (player.level < setting("PublicLevelLimit")) return Chat_PublicChatLevelNotEnough;
    if (isTooSoon(company.worldLineAt, setting("PublicChatIntervalTime"))) return Chat_TimeLimitInPublic;
    // A reference, so the decrement below reaches the count that pays: the free lines while there
    // are some, then the bought ones.
    int& lines = company.worldLines > 0 ? company.worldLines : company.boughtLines;
    if (lines <= 0) return Chat_ChatCountNotEnough;

    --lines;
    company.worldLineAt = now();
    session.push(worldLinesOf(player));
    const Lines line = {lineBy(player, words)};
    keep(session.server.players.world.chat, line);
    const auto news = listOf<CMD_CHAT_STC_SENDPUBLICRECORDS>(line, true);
    for (Session& listener : session.server.sessions) {
        // Passes over connections on which no player has logged in yet.
        if (listener.player && !listener.player->guid.empty()) listener.push(news);
    }
    return Success;
}

ErrorCode buyLines(Session& session, Player& player, const CMD_CHAT_CTS_BUYCOUNT&) {
    // pay answers with an error when it fails, so lines are added only once the gold is gone.
    if (pay(session, player, {{Gold, setting("PublicBuyCountNeedGold")}})) return Chat_NotEnoughGoldToBuyCount;
    player.company.boughtLines += setting("PublicBuyCountAddCount");
    session.push(worldLinesOf(player));
    return Success;
}

// --- the guild ---

ErrorCode tellGuild(Session& session, Player& player, const std::string& words) {
    Guild* const guild = guildOf(session.server.players.world, player.guid);
    if (!guild) return Chat_NotInLeague;
    if (player.level < setting("UnionOpenLevel")) return Chat_LeagueChatLevelNotEnough;
    if (isTooSoon(player.company.guildLineAt, setting("LeagueChatIntervalTime"))) return Chat_TimeLimitInLeague;

    player.company.guildLineAt = now();
    const Lines line = {lineBy(player, words)};
    keep(guild->chat, line);
    const auto news = listOf<CMD_CHAT_STC_SENDLEAGUERECORDS>(line, true);
    // Members who are away find the line in the guild's stored chat, through sendGuildChannel.
    for (Session* const member : present(session.server, *guild)) member->push(news);
    return Success;
}

// --- between two ---

// The lines that have come while he was away follow as news, so that his game marks them.
void sendWhispers(Session& session, Player& player) {
    Company& company = player.company;
    // keep may have dropped some of the unheard lines: with 60 unheard and 50 stored, all 50 are
    // fresh. Without the minimum, firstFresh would lie before the beginning.
    const size_t fresh = std::min(static_cast<size_t>(company.unheard), company.whispers.size());
    const auto firstFresh = company.whispers.end() - static_cast<ptrdiff_t>(fresh);
    session.push(listOf<CMD_CHAT_STC_SENDPRIVATERECORDS>({company.whispers.begin(), firstFresh}, false));
    if (fresh > 0) session.push(listOf<CMD_CHAT_STC_SENDPRIVATERECORDS>({firstFresh, company.whispers.end()}, true));
    company.unheard = 0;
}

// Stores the lines first, whether he is there or not. If he isn't, they are counted for
// sendWhispers.
void hear(PracticeServer& server, Player& player, const Lines& lines) {
    keep(player.company.whispers, lines);
    if (Session* const session = server.sessionOf(player))
        session->push(listOf<CMD_CHAT_STC_SENDPRIVATERECORDS>(lines, true));
    else
        player.company.unheard += static_cast<int>(lines.size());
}

// A made commander always says the same.
ChatLine answerOf(const Player& made, const Player& player) {
    const Table& answers = table("Rival_Answers");
    // The remainder picks the row: number 205 with 100 answers takes Id 5. Ids must therefore run
    // from 0 without a gap, and the table mustn't be empty, which whisper checks.
    ChatLine line = lineBy(made, answers.find("Id", numberOf(made.guid) % static_cast<int>(answers.size())).s("Words"));
    line.receiver = player.name;
    return line;
}

ErrorCode whisper(PracticeServer& server, Player& player, const std::string& to, const std::string& words) {
    if (player.level < setting("PrivateLevelLimit")) return Chat_PrivateChatLevelNotEnough;
    const Player* const other = rivalNamed(server.players, to);
    // A listener who is deaf to the sender gives the same answer as a name that doesn't exist.
    if (!other || other == &player || isDeafTo(*other, player.name)) return Chat_CannotChatWithTarget;
    if (isDeafTo(player, to)) return Chat_TargetIsInBlackList;

    Lines lines = {lineBy(player, words)};
    lines[0].receiver = to;
    // A made commander isn't found here; he answers at once in place of a listener.
    if (Player* const listener = server.players.byGuid(other->guid))
        hear(server, *listener, lines);
    else if (table("Rival_Answers").size() > 0)
        lines.push_back(answerOf(*other, player));
    // The sender gets his own line back too, followed by the answer if there is one.
    hear(server, player, lines);
    return Success;
}

ErrorCode send(Session& session, Player& player, const CMD_CHAT_CTS_SENDCHATINFO& request) {
    const std::string& words = request.content();
    const WritingFault fault = checkWriting(words, static_cast<size_t>(setting("ChatWordsLimit")));
    if (fault == WritingFault::empty) return Chat_Blank;
    if (fault == WritingFault::tooLong) return Chat_WordsBeyond;
    if (fault != WritingFault::none) return Fail;
    if (request.type() == Private) return whisper(session.server, player, request.targetname(), words);
    // Any type other than private or league goes to the world.
    return request.type() == League ? tellGuild(session, player, words) : tellWorld(session, player, words);
}

}  // namespace

void sendGuildChannel(Session& session, Player& player) {
    const Guild* const guild = guildOf(session.server.players.world, player.guid);
    // Without a guild an empty list is still sent.
    session.push(listOf<CMD_CHAT_STC_SENDLEAGUERECORDS>(guild ? guild->chat : Lines(), false));
}

void sendChat(Session& session, Player& player) {
    Players& players = session.server.players;
    if (players.world.chat.empty()) beginWorldChannel(players);
    // Must come before worldLinesOf at the end, or the game would be told yesterday's count.
    topUp(player);
    sendBlackList(session, player);  // the game leaves out what these have said
    session.push(listOf<CMD_CHAT_STC_SENDPUBLICRECORDS>(players.world.chat, false));
    sendGuildChannel(session, player);
    sendWhispers(session, player);
    session.push(worldLinesOf(player));
}

void turnChat(Session& session, Player& player) {
    topUp(player);
    session.push(worldLinesOf(player));
}

void addChat(Handlers& handlers) {
    handlers.add(send);
    handlers.add(buyLines);
    addBlackList(handlers);
}

}  // namespace server
