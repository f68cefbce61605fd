#pragma once
#include "server/Player.h"

namespace server {

class Session;

int today();                            // by local time, counted from 1970; a player's own is `Player::day`
int64_t timeAt(int day, int hour = 0);  // when that hour of it comes, in seconds since 1970

// A machine without a battery starts years ago, until it has asked for the time. Nothing goes by its date.
bool isClockSet();

// What a stored time may be: one that lies further ahead than `longest` seconds is from a clock that was ahead, and
// counts as now.
void correct(int64_t& time, int64_t longest = 0);
void correctTimes(Player& player);  // all that he waits for

// Brings the player's day in line with the clock, before all else. On a new one, what was counted by the day begins
// anew. Answers whether it has changed.
bool beginDay(Player& player);

// What happens to a player by the clock, without his asking. Done at each step, before his requests.
void passTime(Session& session, Player& player);

}  // namespace server
