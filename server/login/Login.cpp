// From the account to the player's data: the login server's part, then the gateway's.
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "login.pb.h"
#include "server/State.h"
#include "server/Time.h"
#include "server/login/Accounts.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Limits.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Writing.h"
#include "server/player/Guides.h"
#include "server/player/Supplies.h"

using namespace RuvEntity;

namespace server {

// Neither server speaks in ErrorCodes.
enum AccountResult { kWelcome = 0, kWrongPassword = 1, kWrongAccount = 2 };
// Begins at 1, unlike the account's results, where 0 is the welcome.
enum GatewayResult { kEntered = 1, kUnknownToken = 2 };

// The title is the first line of its file.
static void sendNotice(Session& session) {
    // Read anew at each successful login, so a changed notice shows without a restart.
    const std::string words = engine::files().read(engine::files().writablePath() + "practice/notice.txt");
    if (words.empty()) return;
    // Without a line break `find` gives the greatest number, which is cut to the length: all is
    // title then.
    const size_t end = std::min(words.find('\n'), words.size());
    CMD_LG_LTC_NOTICE notice;
    notice.set_tittle(words.substr(0, end));
    // The cut is needed, as `substr` throws beyond the end. "Hi\nAll" breaks at 2 and has its
    // content from 3 on; "Hello" has end 5, and 5 instead of 6 gives an empty content.
    notice.set_content(words.substr(std::min(end + 1, words.size())));
    session.push(notice);
}

static void login(Session& session, const CMD_LG_CTL_LOGIN& request) {
    CMD_LG_LTC_LOGIN reply;
    // The writing is checked first, so a malformed name never costs a password check. A refused
    // login leaves the session's account and player as they were.
    if (checkWriting(request.account(), kAccountLength) != WritingFault::none) {
        reply.set_result(kWrongAccount);
    } else if (!mayLogIn(session.server.players, request.account(), request.password())) {
        reply.set_result(kWrongPassword);
    } else {
        session.account = request.account();
        session.player = nullptr;  // he played for the account before
        reply.set_result(kWelcome);
        // `enter` turns this token back into the account, so the gateway needs no password.
        reply.set_token(session.server.newToken(session.account));
    }
    session.push(reply);
    if (reply.result() == kWelcome) sendNotice(session);
}

static CMD_LG_LTC_LATESTLOGININFO serverList(Session& session, const CMD_LG_CTL_SERVERLIST& request) {
    // The game gets two messages: the list itself, then the servers where this account has a
    // commander.
    session.push(session.server.serverList);
    CMD_LG_LTC_LATESTLOGININFO latest;
    // Not the session's account: the game may ask on another line than it logged in on.
    if (session.server.players.hasCommander(request.account())) latest.add_serverlist(kServerId);
    return latest;
}

static void enter(Session& session, const CMD_LG_CTG_LOGIN& request) {
    // Cleared before anything can fail, so an unknown token leaves nobody in play. It also keeps
    // the loop below from taking this very session for another one of the same account.
    session.player = nullptr;
    session.account = session.server.accountOf(request.token());
    if (session.account.empty()) return session.reply(kUnknownToken);
    Players& players = session.server.players;
    if (!players.failure().empty())  // nothing could be saved
        return session.server.dismiss(session, CMD_LG_GTC_CLOSECONNECTION::CatastrophicError);

    // The other sessions of this account go before this one takes up the same player, so that two
    // don't play him at once.
    for (Session& other : session.server.sessions) {
        const bool isHis = other.player && other.account == session.account;
        if (isHis) session.server.dismiss(other, CMD_LG_GTC_CLOSECONNECTION::ForceLogin);
    }
    // Emptied for each entry, so nothing stays from an earlier one. He stands in for an account
    // without a commander until `create` moves the session to the account's own player.
    session.newcomer = {};
    Player& player = players.hasCommander(session.account) ? players.ofAccount(session.account) : session.newcomer;
    session.player = &player;
    session.enteredAt = engine::wallClock().now();
    session.reply(kEntered);

    CMD_CRT_STC_STATUS status;
    status.set_status(player.guid.empty() ? Character_NotHave : Success);
    // A game that only reconnects has its status already, and its guides aren't resumed below.
    if (!request.reconnect()) session.push(status);
    // A newcomer has no data to send yet. `create` does the rest once he has a name.
    if (player.guid.empty()) return;

    // Before the data is sent, so that the game sees the new day and the refilled supplies.
    beginDay(player);
    refill(player);
    if (!request.reconnect()) resumeGuides(player);
    sendPlayerData(session, player);
}

// The empty answer is all that is sent; nothing is noted about the session here.
static CMD_LG_GTC_KEEPALIVE keepAlive(Session&, const CMD_LG_CTG_KEEPALIVE&) { return {}; }

// The request is answered but its content isn't kept.
static CMD_LG_STC_UmengInfoResp takePushToken(Session&, Player&, const CMD_LG_CTS_UmengInfo&) { return {}; }

void addLogin(Handlers& handlers) {
    handlers.add(login);
    handlers.add(serverList);
    handlers.add(enter);
    handlers.add(keepAlive);
    handlers.add(takePushToken);
}

}  // namespace server
