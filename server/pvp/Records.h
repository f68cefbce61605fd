#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "server/social/Records.h"

// What the server remembers of the fights of players against each other.
namespace server {

struct Formation {
    int form = 0;  // of the commander: on foot, flying, in armour, both
    std::vector<std::string> soldiers;
    std::vector<int> skills;
};

template <class Fields>
void fields(Fields& f, Formation& s) {
    f("form", s.form, {0, 3});
    f("soldiers", s.soldiers);
    f("skills", s.skills);
}

// A fight in the arena, as one of its two sides has seen it.
struct ArenaFight {
    std::string name, icon;  // of the other
    bool wasAttacker = false, isWon = false;
    int64_t time = 0;
    int rise = 0;  // ranks; negative for a fall
};

template <class Fields>
void fields(Fields& f, ArenaFight& a) {
    f("name", a.name);
    f("icon", a.icon);
    f("wasAttacker", a.wasAttacker);
    f("isWon", a.isWon);
    f("time", a.time);
    f("rise", a.rise, {-1'000'000, 1'000'000});
}

struct ArenaRecord {
    int bestRank = 0;
    int fights = 0, purchases = 0;  // today; a purchase gives all used fights back
    int64_t challengedAt = 0, coolDownEnd = 0;
    int64_t nextAttack = 0;  // of a made commander on this player's rank
    Formation defence;
    std::vector<ArenaFight> log;  // oldest first
    bool hasNews = false;         // in the log
};

template <class Fields>
void fields(Fields& f, ArenaRecord& a) {
    f("bestRank", a.bestRank);
    f("fights", a.fights);
    f("purchases", a.purchases);
    f("challengedAt", a.challengedAt);
    f("coolDownEnd", a.coolDownEnd);
    f("nextAttack", a.nextAttack);
    f("defence", a.defence);
    f("log", a.log);
    f("hasNews", a.hasNews);
}

struct Player;

// What a fight has left of one side. Whatever it doesn't name is fresh.
struct Condition {
    std::map<std::string, int> health;  // by guid
    int energy = 0;
    std::map<int, int> coolDowns;  // seconds, by skill
};

template <class Fields>
void fields(Fields& f, Condition& c) {
    f("health", c.health);
    f("energy", c.energy);
    f("coolDowns", c.coolDowns);
}

// A player's way up the tower, from one reset to the next.
struct Climb {
    std::vector<std::string> holders;  // of the fields, by guid; none before the tower has opened
    std::vector<Player> likenesses;    // the real players among them, as they were at its start
    bool isSenior = false, paysCoins = true;
    int beaten = 0, opened = 0;  // fields, and their boxes
    Condition own;               // health in millionths of the most, since that grows while he climbs
    Condition rival;             // on the field that is next
};

template <class Fields>
void fields(Fields& f, Climb& c) {
    f("holders", c.holders);
    f("likenesses", c.likenesses);
    f("isSenior", c.isSenior);
    f("paysCoins", c.paysCoins);
    f("beaten", c.beaten);
    f("opened", c.opened);
    f("own", c.own);
    f("rival", c.rival);
}

struct Tower {
    Climb climb;
    int resets = 0;           // today
    bool wasCleared = false;  // ever, which opens the senior one
};

template <class Fields>
void fields(Fields& f, Tower& t) {
    f("climb", t.climb);
    f("resets", t.resets);
    f("wasCleared", t.wasCleared);
}

// Where a player stood in the rankings when the last day ended; see Rankings.h. The made commanders never change, so
// those of them who were ahead of him in a fight list are counted only when somebody asks.
struct DayEnd {
    int arenaRank = 0;
    std::map<int, int> totals, playersAhead;  // by RankingListType, of the fight lists that he was in
};

template <class Fields>
void fields(Fields& f, DayEnd& d) {
    f("arenaRank", d.arenaRank);
    f("totals", d.totals);
    f("playersAhead", d.playersAhead);
}

// The monsters that come into a player's city, one at a time.
struct Visits {
    int monster = 0;             // the row of the one that stands there; 0 while none does
    int level = 0, quality = 0;  // its own, fixed when it came
    int64_t nextAt = 0;          // when the next one may come; 0 before the opening level
    int today = 0, counted = 0;  // driven out today, and towards the collection reward
};

template <class Fields>
void fields(Fields& f, Visits& v) {
    f("monster", v.monster);
    f("level", v.level, {0, 999});
    f("quality", v.quality, {0, 99});
    f("nextAt", v.nextAt);
    f("today", v.today);
    f("counted", v.counted);
}

// Its output follows from the clock.
struct Mine {
    std::string id;
    int kind = 0;   // a row of Mining_MineConfig
    int fight = 0;  // of the formation when it began
    int64_t begunAt = 0;
    Formation formation;  // none in a made commander's, who digs with his general one
    int64_t raidAt = 0;   // when a made commander comes to rob it; 0 if none does
    bool isRobbed = false;
    int lost = 0;  // to the robber
};

template <class Fields>
void fields(Fields& f, Mine& m) {
    f("id", m.id);
    f("kind", m.kind);
    f("fight", m.fight);
    f("begunAt", m.begunAt);
    f("formation", m.formation);
    f("raidAt", m.raidAt);
    f("isRobbed", m.isRobbed);
    f("lost", m.lost);
}

// Another's mine, on offer for robbing.
struct Prey {
    std::string owner;  // his guid
    Mine mine;          // of a real player only a copy, which outlasts his own
    int loot = 0;       // as the game has last shown it
};

template <class Fields>
void fields(Fields& f, Prey& p) {
    f("owner", p.owner);
    f("mine", p.mine);
    f("loot", p.loot);
}

// A fight for a mine, as one of its two sides has seen it.
struct MineFight {
    int id = 0;
    std::string name;  // of the other
    bool isWon = false;
    int64_t time = 0;
    int kind = 0, lost = 0;  // what the other has taken, and from which kind of mine
    bool isFetched = false;  // its reward
};

template <class Fields>
void fields(Fields& f, MineFight& m) {
    f("id", m.id);
    f("name", m.name);
    f("isWon", m.isWon);
    f("time", m.time);
    f("kind", m.kind);
    f("lost", m.lost);
    f("isFetched", m.isFetched);
}

struct Mining {
    std::map<int, Mine> mines;  // by slot
    std::vector<int> offer;     // kinds of empty mines; until a refresh, those of the table's first offer
    std::set<int> taken;        // from that offer
    std::vector<Prey> prey;     // none before he has looked
    Prey attacked;              // in the open battle
    int emptyRefreshes = 0, preyRefreshes = 0;  // today
    std::vector<MineFight> log;                 // by id
};

template <class Fields>
void fields(Fields& f, Mining& m) {
    f("mines", m.mines);
    f("offer", m.offer);
    f("taken", m.taken);
    f("prey", m.prey);
    f("attacked", m.attacked);
    f("emptyRefreshes", m.emptyRefreshes);
    f("preyRefreshes", m.preyRefreshes);
    f("log", m.log);
}

// What belongs to no single player.
struct World {
    int64_t seed = 0;                      // of the computer's commanders; 0 until the first one is made
    std::map<int, std::string> ladder;     // guids by rank; on any other rank stands the made commander of that number
    std::map<std::string, int> arenaWins;  // by guid
    int rankedDay = 0;                     // whose end the rankings wait for
    std::map<std::string, Guild> guilds;   // by guid
    bool hasMadeGuilds = false;            // founded once; later they may disband like others
    std::vector<ChatLine> chat;            // the world's channel, oldest first
};

template <class Fields>
void fields(Fields& f, World& w) {
    f("seed", w.seed);
    f("ladder", w.ladder, {}, {1, 1'000'000});
    f("arenaWins", w.arenaWins);
    f("rankedDay", w.rankedDay);
    f("guilds", w.guilds);
    f("hasMadeGuilds", w.hasMadeGuilds);
    f("chat", w.chat);
}

}  // namespace server
