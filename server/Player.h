#pragma once
#include <climits>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "server/economy/Records.h"
#include "server/pvp/Records.h"
#include "server/social/Records.h"

namespace server {

// Points that come back by themselves, and how often more were bought today.
struct Supply {
    int points = 0;
    int64_t since = 0;  // when the last one came back
    int bought = 0;
};

struct Soldier {
    std::string guid;
    int id = 0;              // of its template
    int level = 1, exp = 0;  // within the level
    int quality = 0, star = 0;
    std::set<int> worn;  // equipment slots, 1 to 6
};

// A field of the campaign that has been won.
struct PassedField {
    int stars = 0;                 // the most so far
    int tries = 0, purchases = 0;  // today, where tries are limited; a purchase gives all used ones back
};

// What a win brings, as the result screen shows it.
struct Spoils {
    int dollars = 0;
    std::map<int, int> items;  // item to count
};

// A battle that the game has been sent into, and hasn't reported yet.
struct OpenBattle {
    std::string guid;  // none: no battle is open
    int source = 0;    // a BattleSourceType
    int subject = 0;   // what it is about, as its source counts
    Spoils spoils;
    std::vector<std::string> soldiers;  // of the player's formation at its start
    std::vector<std::string> rivals;    // the other commander, then his soldiers; none against monsters
};

// All that the server remembers of an account. A new field gets a line in `fields` below, and is kept from then on; it
// also makes a new version of the file (SaveVersions.cpp).
struct Player {
    std::string password;          // of an account that was registered here, salted and hashed
    std::string guid, name, icon;  // no guid: the account has no commander yet
    int gender = 0;                // 1 is male
    int level = 1, exp = 0;        // within the level
    int vipExp = 0;
    std::map<int, int> purse;  // by RewardType: dollars, gold and the other coins
    Supply stamina, skillPoints, rations;
    std::map<int, int> bag;  // item to count
    std::vector<Soldier> soldiers;
    std::map<int, int> equipment;  // slot, 1 to 6, to template
    std::vector<int> skills;       // each at its present level
    std::vector<int> talents;      // every level that was learned
    int talentResets = 0;          // today
    Formation formation;
    std::set<int> guides;                        // open steps of the tutorial
    std::set<int> lessons;                       // of it that are over
    bool wonFirstBattle = false;                 // and has the soldiers that it brings
    int day = 0;                                 // that he lives in, as today() counts; only `beginDay` turns it
    int monthCardEnd = 0, monthCardFetched = 0;  // the day after its last, and the day of its last reward
    std::set<int> recharges;                     // goods bought at least once
    std::set<std::string> receipts;              // of payments that are credited, until their notes are gone
    std::map<int, PassedField> passed;           // by field
    std::map<int, std::set<int>> chests;         // by chapter, the places of those that are empty
    std::map<int, int> dungeonTries;             // used today, by dungeon
    std::map<int, FreeDraws> freeDraws;          // by lottery type
    OpenBattle battle;
    std::map<int, TaskRecord> tasks;  // those that have begun
    Shops shops;
    EventRecord events;
    SignIns signIns;
    Tower tower;
    int exchanges = 0;  // today, in the dollar factory
    ArenaRecord arena;
    Mining mining;
    Visits monsters;
    DayEnd dayEnd;
    Company company;
};

template <class Fields>
void fields(Fields& f, Supply& s) {
    f("points", s.points, {0, INT_MAX});
    f("since", s.since);
    f("bought", s.bought);
}

template <class Fields>
void fields(Fields& f, Soldier& s) {
    f("guid", s.guid);
    f("id", s.id);
    f("level", s.level, {0, 999});
    f("exp", s.exp);
    f("quality", s.quality, {0, 99});
    f("star", s.star, {0, 99});
    f("worn", s.worn);
}

template <class Fields>
void fields(Fields& f, PassedField& s) {
    f("stars", s.stars, {0, 99});
    f("tries", s.tries);
    f("purchases", s.purchases);
}

template <class Fields>
void fields(Fields& f, Spoils& s) {
    f("dollars", s.dollars);
    f("items", s.items);
}

template <class Fields>
void fields(Fields& f, OpenBattle& s) {
    f("guid", s.guid);
    f("source", s.source);
    f("subject", s.subject);
    f("spoils", s.spoils);
    f("soldiers", s.soldiers);
    f("rivals", s.rivals);
}

template <class Fields>
void fields(Fields& f, Player& p) {
    f("password", p.password);
    f("guid", p.guid);
    f("name", p.name);
    f("icon", p.icon);
    f("gender", p.gender, {0, 1});
    f("level", p.level, {0, 999});
    f("exp", p.exp);
    f("vipExp", p.vipExp, {0, INT_MAX});
    f("purse", p.purse, {0, INT_MAX});
    f("stamina", p.stamina);
    f("skillPoints", p.skillPoints);
    f("rations", p.rations);
    f("bag", p.bag, {0, INT_MAX});
    f("soldiers", p.soldiers);
    f("equipment", p.equipment);
    f("skills", p.skills);
    f("talents", p.talents);
    f("talentResets", p.talentResets);
    f("formation", p.formation);
    f("guides", p.guides);
    f("lessons", p.lessons);
    f("wonFirstBattle", p.wonFirstBattle);
    f("day", p.day);
    f("monthCardEnd", p.monthCardEnd);
    f("monthCardFetched", p.monthCardFetched);
    f("recharges", p.recharges);
    f("receipts", p.receipts);
    f("passed", p.passed);
    f("chests", p.chests);
    f("dungeonTries", p.dungeonTries);
    f("freeDraws", p.freeDraws);
    f("battle", p.battle);
    f("tasks", p.tasks);
    f("shops", p.shops);
    f("events", p.events);
    f("signIns", p.signIns);
    f("tower", p.tower);
    f("exchanges", p.exchanges);
    f("arena", p.arena);
    f("mining", p.mining);
    f("monsters", p.monsters);
    f("dayEnd", p.dayEnd);
    f("company", p.company);
}

}  // namespace server
