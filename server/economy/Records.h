#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

// What the server remembers of a player's tasks, shops, draws and events.
namespace server {

// How far a task has come.
struct TaskRecord {
    int round = 0;  // that the rest belongs to: the day of a daily task, the turn of an event
    int progress = 0;
    int day = 0;  // on which it counted last, for deeds that count once a day
    bool isFetched = false;
};

template <class Fields>
void fields(Fields& f, TaskRecord& s) {
    f("round", s.round);
    f("progress", s.progress);
    f("day", s.day);
    f("isFetched", s.isFetched);
}

// The calendar of one month. Its days count by sign-ins, not by date.
struct SignIns {
    int month = 0;                   // counted from January 1900
    int days = 0;                    // signed in it
    int last = 0;                    // the latest of them, as today() counts
    bool isDoubled = false;          // its second reward has been given too
    std::map<int, int> others = {};  // days signed in other months, by month
};

template <class Fields>
void fields(Fields& f, SignIns& s) {
    f("month", s.month);
    f("days", s.days);
    f("last", s.last);
    f("isDoubled", s.isDoubled);
    f("others", s.others);
}

struct EventRecord {
    int firstDay = 0;             // of the commander, as today() counts: his calendar begins with it
    int firstRecharge = 0;        // 0 nothing paid yet, 1 the gift waits, 2 it was fetched
    int giftDay = 0;              // on which it was fetched
    std::set<std::string> codes;  // gift codes that he has redeemed
};

template <class Fields>
void fields(Fields& f, EventRecord& s) {
    f("firstDay", s.firstDay);
    f("firstRecharge", s.firstRecharge);
    f("giftDay", s.giftDay);
    f("codes", s.codes);
}

// The free draws of one lottery type.
struct FreeDraws {
    int used = 0;        // today
    int64_t nextAt = 0;  // none is free before then
};

template <class Fields>
void fields(Fields& f, FreeDraws& s) {
    f("used", s.used);
    f("nextAt", s.nextAt);
}

// A shop that is open to the player.
struct Shelf {
    std::vector<int> offers;  // rows of Shop_StockConfig, by position from 1
    std::set<int> sold;       // positions
    int renewals = 0;         // paid for today
    int64_t until = 0;        // when its goods renew, or the trader leaves
};

template <class Fields>
void fields(Fields& f, Shelf& s) {
    f("offers", s.offers);
    f("sold", s.sold);
    f("renewals", s.renewals);
    f("until", s.until);
}

struct Shops {
    std::map<int, Shelf> open;  // by shop
    int wins = 0;               // since the trader last left
};

template <class Fields>
void fields(Fields& f, Shops& s) {
    f("open", s.open);
    f("wins", s.wins);
}

}  // namespace server
