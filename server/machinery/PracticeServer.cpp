/*
 * Does all the server's work in step(): it takes in new callers, answers a limited number of
 * requests for each session, lets one sign-in through, drops dead lines, and then beats and saves
 * when the clock says so. A session counts as playing while its `player` is set; dismissing clears
 * that, but leaves the session in the list until its line closes. Requests pass through answer(),
 * whether serve() or signIn() has found them.
 */
#include "server/machinery/PracticeServer.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "engine/app/PendingWork.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "server/Time.h"
#include "server/economy/Payment.h"
#include "server/login/Accounts.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Limits.h"
#include "server/machinery/Tables.h"
#include "server/player/Guides.h"
#include "server/player/Supplies.h"
#include "server/pvp/Rankings.h"
#include "server/social/MadeGuilds.h"
#include "system.pb.h"
#include "test.pb.h"

using namespace RuvEntity;
using namespace engine;

namespace server {

// The answer refers to the entry within `page`, so that a caller can fill in more, such as the
// tips.
static ServerInfo& addServer(PageInfo& page, int id, const std::string& name, int state, int port) {
    ServerInfo& info = *page.add_servers();
    info.set_serverid(id);
    info.set_type(0);
    info.set_zone(0);
    info.set_name(name);
    info.set_gateip(IPAddress().text());
    info.set_gateport(port);
    info.set_state(state);
    return info;
}

// `players` is declared before `listener_` and so is built first: the folder is locked and read
// even if the port turns out to be taken. In that case the port is what gets reported.
PracticeServer::PracticeServer(int wantedPort) : listener_(IPAddress(), wantedPort, kWaitingCallers) {
    if (!listener_.isListening())
        failure_ = "Port " + std::to_string(wantedPort) + " is taken.";
    else
        failure_ = players.failure();
    forgetTables();

    constexpr int kClosed = 0, kRecommended = 5;
    PageInfo& page = *serverList.add_pages();
    page.set_pagename("Practice");
    page.set_sortid(1);
    addServer(page, kServerId, "Home beach", kRecommended, port());
    addServer(page, kServerId + 1, "Far island", kClosed, port()).set_tips("The ferry is being repaired.");
}

void PracticeServer::step() {
    if (bringsGuilds) foundMadeGuilds(players);
    closeRankedDay(players);
    while (listener_.HasInput()) {
        std::unique_ptr<TCPSocket> caller = listener_.AcceptClient();
        // Input without a caller ends the loop, which might otherwise spin and hold up the step.
        if (!caller) break;
        sessions.emplace_back(*this, std::move(caller));
    }
    for (Session& session : sessions) serve(session);
    signIn();
    // Measured on the steady clock like `calledAt`, so that setting the game's clock neither
    // throws callers out nor lets them linger.
    const auto realTime = std::chrono::steady_clock::now();
    sessions.remove_if([realTime](const Session& session) {
        const bool isStranger = session.account.empty() && realTime - session.calledAt > kLoginPatience;
        return isStranger || !session.connection.isOpen();
    });

    const double now = wallClock().now();  // which somebody may set back
    // The distance counts in both directions. If the clock is set back by an hour, the plain
    // difference would stay negative for that hour, and no beat would come.
    if (std::abs(now - lastBeat_) >= kHeartbeat) {
        lastBeat_ = now;
        beat();
    }
    if (std::abs(now - lastSave_) >= kSaveInterval) {
        lastSave_ = now;
        save();
        takePaymentNotes(*this);
    }
}

// Nobody plays on for nothing. What isn't saved stays here, and is tried again.
void PracticeServer::save() {
    // The same failure returns at each attempt; it is logged only when its sentence changes.
    const std::string before = players.failure();
    players.save();
    if (players.failure().empty()) return;
    if (players.failure() != before) logError("%s", players.failure().c_str());
    for (Session& session : sessions) {
        if (session.player) dismiss(session, CMD_LG_GTC_CLOSECONNECTION::CatastrophicError);
    }
}

void PracticeServer::stepWithFrames() {
    constexpr double kPatience = 5;  // real seconds for a request that is on its way
    const auto call = [this](float) {
        PendingWork::wait(kPatience);
        step();
    };
    scheduler().everyFrame(this, "step", call, Scheduler::Phase::beforeActions);
}

void PracticeServer::serve(Session& session) {
    session.connection.receive();
    if (session.player) passTime(session, *session.player);
    // The limit keeps one busy caller from holding up the others; what is left waits for the next
    // step. A sign-in stays at the front for signIn(), and the requests behind it wait too, which
    // keeps them in order.
    for (int count = 0; count < kMostRequestsAStep; ++count) {
        const Frame* const next = session.connection.next();
        if (!next || isSignIn(next->code)) break;
        answer(session);
    }
    session.connection.flush();
}

// Whoever hashes a password keeps everybody waiting. So there is one sign-in a step: that of the latest caller, and who
// has had one goes behind all others. However many lines somebody fills with them, a player gets in at once.
void PracticeServer::signIn() {
    // New callers are added at the end, so the search from the back finds the latest one.
    const auto next = std::find_if(sessions.rbegin(), sessions.rend(), [](Session& session) {
        const Frame* const frame = session.connection.next();
        return frame && isSignIn(frame->code);
    });
    if (next == sessions.rend()) return;
    answer(*next);
    // If A, B and C all wait to sign in, C is answered and the order becomes C, A, B; next come B
    // and then A. A newcomer D joins at the end and is first again. Splicing moves the list's node
    // and not the session, so pointers to it stay valid.
    sessions.splice(sessions.begin(), sessions, std::prev(next.base()));
}

void PracticeServer::answer(Session& session) {
    // Taken even from a dismissed session: a sign-in left at its front would be picked by signIn()
    // again and again.
    const Frame frame = session.connection.take();
    if (session.isDismissed) return;
    if (session.player) refill(*session.player);
    session.request = frame.code;
    if (intercept && intercept(session, frame)) return;
    handlers().handle(session, frame);
    // Asked anew, because the handler may have set the player or dismissed him.
    if (session.player) updateGuides(session, *session.player);
}

// Keeps the game from giving up on a slow answer.
void PracticeServer::beat() {
    CMD_MSG_STC_HEARTBEAT heartbeat;
    heartbeat.set_currenttime(static_cast<uint32_t>(wallClock().seconds()));
    for (Session& session : sessions) {
        if (session.player) session.push(heartbeat);
    }
}

std::string PracticeServer::newToken(const std::string& account) {
    std::random_device chance;
    std::string token;
    for (int n = 0; n < 4; ++n) token += std::to_string(chance()) + '.';
    return tokens_[account] = token;
}

// Each token contains dots, so an empty one finds nobody.
std::string PracticeServer::accountOf(const std::string& token) const {
    for (const auto& [account, known] : tokens_) {
        if (known == token) return account;
    }
    return {};
}

// Compares addresses: a copy of a player is never found.
Session* PracticeServer::sessionOf(const Player& player) {
    for (Session& session : sessions) {
        if (session.player == &player) return &session;
    }
    return nullptr;
}

// The game closes the line itself; if we did, it would come back behind the notice.
void PracticeServer::dismiss(Session& session, CMD_LG_GTC_CLOSECONNECTION::CloseReason reason) {
    CMD_LG_GTC_CLOSECONNECTION notice;
    notice.set_reason(reason);
    session.push(notice);
    session.player = nullptr;
    session.isDismissed = true;
}

}  // namespace server
