/*
 * Works out on which days a player's events run, and what follows from it. turnOf() turns a row's
 * day numbers into a span on the player's own calendar, counted from his first day. runsOn(),
 * openingOf() and roundOf() build on that span, and withDoubleDrop() asks runsOn() before it
 * raises an amount. Nothing here changes the player.
 */
#include "server/economy/Calendar.h"

#include "Classes/framework/data/Bounded.h"
#include "server/Time.h"
#include "server/economy/Events.h"
#include "server/economy/Tasks.h"

using namespace RuvEntity;

namespace server {

TableRow eventOfType(int type) { return table("Activity_Config").find("Type", type); }

int secondsAt(int day) { return bounded(timeAt(day)); }

Turn turnOf(const Player& player, const TableRow& event, int day) {
    const int days = event.i("Days"), every = event.i("Every");
    if (days <= 0) return {};
    int begin = player.events.firstDay + event.i("FirstDay");
    if (every > 0 && day >= begin) {
        begin += (day - begin) / every * every;
        // Say the first turn begins on day 102, with Days 3 and Every 7. On day 112 the turn is
        // 109 to 112, over but still shown; on day 113 it moves on to begin at 116.
        if (day >= begin + days + kDaysShownEnded) begin += every;
    }
    return {begin, begin + days};
}

bool runsOn(const Player& player, const TableRow& event, int day) {
    // A row that wasn't found doesn't run, whatever turnOf() would make of it.
    return event && turnOf(player, event, day).covers(day);
}

bool countsByDay(const TableRow& event) {
    const int type = event.i("Type");
    return type == ActivityType_DayAccumulativeConsume || type == ActivityType_DayTotalRecharge ||
           type == ActivityType_DayTotalCountRecharge || type == ActivityType_RechargeOnce;
}

int openingOf(const Player& player, const TableRow& page) {
    return turnOf(player, eventOfType(ActivityType_NewServer), player.day).begin + page.i("FirstDay");
}

TaskRound roundOf(const Player& player, const TableRow& task) {
    const TableRow event = table("Activity_Config").find("Id", task.i("Event"));
    const TableRow page = table("Activity_NewServerPage").find("Id", task.i("Page"));
    const Turn turn = turnOf(player, event, player.day);
    return {runsOn(player, event, player.day) && (!page || player.day >= openingOf(player, page)),
            countsByDay(event) ? player.day : turn.begin, !turn.isEndless() && player.day >= turn.end};
}

int withDoubleDrop(const Player& player, ActivityType where, int amount) {
    // Doubled in 64 bits, so that the product can't overflow before it is bounded.
    return runsOn(player, eventOfType(where), player.day) ? bounded(2LL * amount) : amount;
}

Spoils withDoubleDrop(const Player& player, ActivityType where, Spoils spoils) {
    spoils.dollars = withDoubleDrop(player, where, spoils.dollars);
    for (auto& [item, count] : spoils.items) count = withDoubleDrop(player, where, count);
    return spoils;
}

}  // namespace server
