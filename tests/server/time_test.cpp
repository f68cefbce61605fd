// What a clock leaves behind that was wrong for a while: nobody waits for its date, and nothing is paid twice.
#include "server/Time.h"

#include "character.pb.h"
#include "mining.pb.h"
#include "resources.pb.h"
#include "server/State.h"
#include "server/economy/Draws.h"
#include "server/economy/Tasks.h"
#include "server/player/Goods.h"
#include "server/pvp/Arena.h"
#include "server/pvp/MineOutput.h"
#include "server/social/Diligence.h"
#include "system.pb.h"
#include "task.pb.h"
#include "tests/server/VeteransTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kDay = 86400;

// The player belongs to the server, so the pointer is good only as long as that server lives.
struct Commander {
    server::Player* player = nullptr;
    std::unique_ptr<Guest> line;
};

class WrongClockTest : public VeteransTest<Commander> {
protected:
    server::Player& me() { return *ada.player; }
    server::Session& session() { return *server->sessionOf(me()); }

    // A negative number turns the clock back. Listening afterwards takes in what the server sends
    // about the change.
    void pass(int days) {
        wallClock().advance(double{kDay} * days);
        ada.line->listen();
    }
    void restartAt(double time) {
        // The old server goes before the clock is set, so it doesn't see the jump; the new one
        // starts with the time already wrong. Ada comes in again because her pointer and line
        // belonged to the old one.
        server = nullptr;
        wallClock().set(time);
        startServer();
        ada = comeIn("Ada");
    }

    // Tries all that comes once a day, and answers how much did: the calendar, the month card, a daily task.
    int earn() {
        constexpr int kArenaTask = 129203001;
        me().monthCardEnd = server::today() + kDay;
        // Enough fights to finish the task on a new day. If it was fetched that day already, they
        // don't help and the request fails.
        server::countDeed(session(), me(), server::Deed::arenaFight, 3);
        CMD_Task_CTS_Fetch task;
        task.set_id(kArenaTask);
        const int signedIn = ada.line->ask<CMD_SIGNIN_STC_GETREWARDRESPONSE>(CMD_SIGNIN_CTS_GETREWARD()).returncode();
        // Adds up three truth values, so 3 means that everything paid and 0 that nothing did.
        return (signedIn == SignIn_Success_First || signedIn == SignIn_Success_Two) +
               (ada.line->ask<CMD_RECHARGE_STC_GETMONTHREWARDRESPONSE>(CMD_RECHARGE_CTS_GETMONTHREWARD()).result() ==
                Success) +
               (ada.line->ask<CMD_Task_STC_Fetch>(task).result() == Success);
    }
};

TEST_F(WrongClockTest, NobodyWaitsForWhatHeTouchedWhileItWasAhead) {
    pass(40);
    const int64_t then = wallClock().seconds();
    // Paying starts the refilling of each of these at a date 40 days too late.
    EXPECT_EQ(server::pay(session(), me(), {{Stamina, 50}, {SkillPoint, 5}, {Rations, 5}}), Success);
    me().freeDraws[server::kBlueDraw].nextAt = then + kDay;
    me().mining.mines[1] = {"1", 1510011, 1000, then, {}, then + 3600};
    me().arena.coolDownEnd = then + 300;
    me().company.guildWait = then + kDay;
    player("Bob").company.seenAt = then;  // he leads a guild, and is away

    pass(-40);
    // A full wait of 360 seconds, not one of 40 days.
    EXPECT_EQ(server::stamina(me()).nextaddtime(), 360);
    EXPECT_EQ(server::arenaInfo(server->players, me()).countdown(), 0);
    EXPECT_EQ(server::freeDraws(me()).info(server::kBlueDraw).remaincount(), 1u);
    EXPECT_LE(me().company.guildWait, wallClock().seconds());
    EXPECT_EQ(server::livenessOf(me(), 1), 50);
    for (const auto& [id, shelf] : me().shops.open) EXPECT_LE(shelf.until, wallClock().seconds() + kDay) << id;

    pass(1);
    // A day holds 240 waits of 360 seconds, more than the 50 points paid, so the stamina is full
    // again.
    EXPECT_EQ(me().stamina.points, 130);
    EXPECT_EQ(me().skillPoints.points, 10);
    EXPECT_EQ(me().rations.points, 10);
    EXPECT_EQ(server::outputOf(me().mining.mines[1]).left, 0);
    // Counted from the moment the clock was put right, or Bob would have been seen 39 days in the
    // future.
    EXPECT_EQ(server::absenceOf(*server, player("Bob")), kDay);

    // Five hours ahead needs no change of day to be noticed; listening is enough to have it
    // mended.
    me().arena.coolDownEnd = wallClock().seconds() + 5 * 3600;  // touched while it was ahead, on the same day
    ada.line->listen();
    EXPECT_EQ(server::arenaInfo(server->players, me()).countdown(), 0);
}

TEST_F(WrongClockTest, DaysAheadPayNothingAgainAndAMonthGoesOn) {
    me().signIns.days = 0;
    // The clock moves on after each round, so the loop leaves off on day 21, which the next line
    // earns.
    for (int day = 1; day <= 20; ++day, pass(1)) EXPECT_EQ(earn(), 3) << day;
    EXPECT_EQ(earn(), 3);
    const size_t news = ada.line->count<CMD_GLOB_STC_NEWDAY>();
    pass(40);
    EXPECT_EQ(earn(), 3);
    // Forty days on, another month has begun and the calendar starts over at 1.
    EXPECT_EQ(ada.line->last<CMD_SIGNIN_STC_SENDSIGNININFO>().totalsignindays(), 1u);
    pass(-40);
    // Back on day 21, whose three rewards are already taken.
    EXPECT_EQ(earn(), 0);
    EXPECT_EQ(ada.line->count<CMD_GLOB_STC_NEWDAY>(), news + 1) << "or the game would clear its counts";
    pass(1);
    EXPECT_EQ(earn(), 3);
    // The 21 days from before the jump and today: the visit to the later month neither counts nor
    // wipes them.
    EXPECT_EQ(ada.line->last<CMD_SIGNIN_STC_SENDSIGNININFO>().totalsignindays(), 22u);
}

TEST_F(WrongClockTest, WithoutABatteryNothingTurns) {
    constexpr double kStartOf2022 = 1641034800;
    const double now = wallClock().now();
    EXPECT_EQ(earn(), 3);
    me().stamina = {50, wallClock().seconds() - 10, 2};
    const size_t letters = me().company.mail.size();
    // Two starts a day apart with the wrong date, then one with the right time, 20 seconds after
    // the first.
    for (const double time : {kStartOf2022, kStartOf2022 + kDay, now + 20}) {
        restartAt(time);
        EXPECT_EQ(earn(), 0);
        EXPECT_EQ(me().stamina.bought, 2);
        // The stamina was last counted at 10 seconds before now, so at now + 20 there are 360 - 30
        // = 330 left. With the wrong date the wait is a whole one.
        EXPECT_EQ(server::stamina(me()).nextaddtime(), time == now + 20 ? 330 : 360);
        EXPECT_EQ(me().company.mail.size(), letters);
    }
}

}  // namespace
