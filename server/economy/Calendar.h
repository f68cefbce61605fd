#pragma once
#include "server/Player.h"
#include "server/machinery/Tables.h"

// When the events of Activity_Config run. Each commander has a calendar of his own: an event begins `FirstDay` days
// after his first one, lasts `Days` (0: always) and comes again after `Every` days (0: never).
namespace server {

// Days as today() counts them; the end is the day after the last.
struct Turn {
    int begin = 0, end = 0;

    bool isEndless() const { return begin == end; }
    bool covers(int day) const { return isEndless() || (begin <= day && day < end); }
};

constexpr int kDaysShownEnded = 1;

// The turn that the game is told of on that day: the one that runs or has just ended, otherwise the next.
Turn turnOf(const Player& player, const TableRow& event, int day);
bool runsOn(const Player& player, const TableRow& event, int day);
bool countsByDay(const TableRow& event);                    // its tasks begin anew each day
int openingOf(const Player& player, const TableRow& page);  // the day, for a row of Activity_NewServerPage

TableRow eventOfType(int type);
int secondsAt(int day);  // when it begins, since 1970

}  // namespace server
