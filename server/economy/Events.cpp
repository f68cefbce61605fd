// What the game is told of the events, and the gift for the first recharge.
#include "server/economy/Events.h"

#include "Classes/framework/data/Bounded.h"
#include "engine/base/Clock.h"
#include "server/economy/Calendar.h"
#include "server/economy/EventPages.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/player/Goods.h"

using namespace RuvEntity;

namespace server {

// Page 0, the default, is what the list and the daily groups ask for; sendPages() asks by the Id
// of a page.
static std::vector<TableRow> tasksOf(const TableRow& event, int page = 0) {
    const std::string id = event.s("Id");
    std::vector<TableRow> tasks;
    for (const TableRow& task : table("Quest_PrototypeConfig")) {
        if (task.s("Event") == id && task.i("Page") == page) tasks.push_back(task);
    }
    return tasks;
}

template <class Id>
static void addIds(google::protobuf::RepeatedField<Id>& list, const std::vector<TableRow>& tasks) {
    for (const TableRow& task : tasks) list.Add(static_cast<Id>(task.i("ID")));
}

// --- the first recharge ---

enum GiftState { locked, waiting, fetched };

// The offer leaves the city with the day on which its gift was fetched.
static void sendFirstRecharge(Session& session, const Player& player) {
    const TableRow event = eventOfType(ActivityType_FirstRecharge);
    if (!event) return;
    // A giftDay of 0 means not fetched yet. Fetched on day 20, the offer still goes out without an
    // end that day; from day 21 on, its end is the start of day 21, which has passed.
    const bool isOver = player.events.giftDay > 0 && player.events.giftDay < player.day;
    CMD_ACTIVITY_STC_FIRSTRECHARGEINFO info;
    info.set_status(player.events.firstRecharge);
    info.set_endtime(isOver ? secondsAt(player.events.giftDay + 1) : 0);
    info.set_id(event.i("Id"));
    info.set_icon(event.s("Icon"));
    info.set_content(eventPage(event.s("Page")));
    info.set_name(event.s("Name"));
    info.set_order(event.i("Id"));
    addTo(*info.mutable_rewards(), rewardsIn(event));
    session.push(info);
}

void noteFirstRecharge(Session& session, Player& player) {
    // Nothing but the step from locked to waiting is made here, so a later payment neither brings
    // the gift back nor sends the offer again.
    if (player.events.firstRecharge != locked) return;
    player.events.firstRecharge = waiting;
    sendFirstRecharge(session, player);
}

static ErrorCode fetchFirstRecharge(Session& session, Player& player, const CMD_ACTIVITY_CTS_FIRSTRECHARGEFETCH&) {
    const TableRow event = eventOfType(ActivityType_FirstRecharge);
    if (!event || player.events.firstRecharge == fetched) return ACTIVITY_FIRSTRECHARGE_CLOSED;
    if (player.events.firstRecharge != waiting) return ACTIVITY_FIRSTRECHARGE_NOT_COMPLETE;
    // State and day change before sendFirstRecharge(), which reads both. A repeated request then
    // finds the gift fetched and is turned down above.
    player.events.firstRecharge = fetched;
    player.events.giftDay = player.day;
    give(session, player, rewardsIn(event));
    sendFirstRecharge(session, player);
    return Success;
}

// --- the list ---

static ActivityInfo infoOf(const Player& player, const TableRow& event) {
    const Turn turn = turnOf(player, event, player.day);
    // An event with Every above 0 comes round again and an endless one has no end, so both get a
    // visibleendtime of 0. Others stay visible for kDaysShownEnded days after turn.end, though
    // validendtime has passed.
    const bool isLastTurn = !turn.isEndless() && event.i("Every") <= 0;
    ActivityInfo info;
    info.set_id(event.i("Id"));
    info.set_type(static_cast<ActivityType>(event.i("Type")));
    info.set_name(event.s("Name"));
    info.set_title(event.s("Name"));
    info.set_icon(event.s("Icon"));
    info.set_visiblebegintime(0);
    info.set_visibleendtime(isLastTurn ? secondsAt(turn.end + kDaysShownEnded) : 0);
    info.set_validbegintime(turn.isEndless() ? 0 : secondsAt(turn.begin));
    info.set_validendtime(turn.isEndless() ? 0 : secondsAt(turn.end));
    info.set_shownotify(turn.covers(player.day));  // no red dot for what can't be fetched any more
    info.set_content(eventPage(event.s("Page")));
    info.set_tag(eventPage(event.s("Preview")));
    info.set_order(event.i("Id"));
    // Events that count by day get their tasks from sendDays() instead, grouped by day.
    if (!countsByDay(event)) addIds(*info.mutable_tasks(), tasksOf(event));
    return info;
}

static void sendList(Session& session, const Player& player) {
    CMD_ACTIVITY_STC_UPDATEINFO list;
    list.set_currenttime(bounded(engine::wallClock().seconds()));
    list.set_isupdate(false);
    for (const TableRow& event : table("Activity_Config")) {
        // The first recharge has a message of its own, and a type that the protocol doesn't know
        // must not reach the cast in infoOf().
        if (event.i("Type") == ActivityType_FirstRecharge || !ActivityType_IsValid(event.i("Type"))) continue;
        *list.add_activities() = infoOf(player, event);
    }
    session.pushList(list, &CMD_ACTIVITY_STC_UPDATEINFO::mutable_activities,
                     [](auto& next) { next.set_isupdate(true); });
}

// Tomorrow too: the game turns to it at midnight by its own clock.
static void sendDays(Session& session, const Player& player, const TableRow& event) {
    CMD_ACTIVITY_STC_QUESTGROUPINFO days;
    days.set_activityid(event.i("Id"));
    for (const int day : {player.day, player.day + 1}) {
        // A day on which the event doesn't run gets no group. If that holds for both days, the
        // message still goes out, without groups.
        if (!runsOn(player, event, day)) continue;
        QuestGroupInfo& group = *days.add_groups();
        group.set_starttime(secondsAt(day));
        group.set_endtime(secondsAt(day + 1));
        addIds(*group.mutable_questids(), tasksOf(event));
    }
    session.push(days);
}

static void sendPages(Session& session, const Player& player, const TableRow& event) {
    CMD_ACTIVITY_STC_NEWSERVERINFO info;
    for (const TableRow& row : table("Activity_NewServerPage")) {
        NewServerPageInfo& page = *info.add_pages();
        page.set_pageid(static_cast<uint32_t>(row.i("Id")));
        // A page that isn't open yet is sent as well, with its tasks and the time at which it
        // opens; the status tells the game which it is.
        page.set_status(player.day >= openingOf(player, row));
        page.set_title(row.s("Title"));
        page.set_starttime(secondsAt(openingOf(player, row)));
        addIds(*page.mutable_questids(), tasksOf(event, row.i("Id")));
    }
    // The milestones stand on a page too: the game fetches nothing from its bar.
    int64_t total = 0;
    // Goes through the whole task table, not just this event's tasks: the deed alone marks a
    // milestone.
    for (const TableRow& task : table("Quest_PrototypeConfig")) {
        if (deedOf(task) != Deed::pageTasks) continue;
        info.add_tasks(static_cast<uint32_t>(task.i("ID")));
        // Amounts add up whatever the good is: 100 of one and 5 of another make 105. The sum has
        // 64 bits and is bounded once, at the end.
        for (const Good& good : rewardsIn(task)) total += good.amount;
    }
    info.set_totalreward(bounded(total));
    session.push(info);
}

void sendEvents(Session& session, const Player& player) {
    sendList(session, player);
    for (const TableRow& event : table("Activity_Config")) {
        // sendList() has left out the tasks of these events, so they must follow here.
        if (countsByDay(event)) sendDays(session, player, event);
    }
    if (const TableRow event = eventOfType(ActivityType_NewServer)) sendPages(session, player, event);
    sendFirstRecharge(session, player);
}

void addEvents(Handlers& handlers) { handlers.add(fetchFirstRecharge); }

}  // namespace server
