#pragma once
#include <climits>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

// What the server remembers of guilds, chat and mail.
namespace server {

// A line that somebody has written. The sender is kept as he was then.
struct ChatLine {
    std::string icon, name;
    int level = 0;
    std::string receiver;  // his name; of a private line only
    std::string words;
    int64_t time = 0;
};

template <class Fields>
void fields(Fields& f, ChatLine& c) {
    f("icon", c.icon);
    f("name", c.name);
    f("level", c.level);
    f("receiver", c.receiver);
    f("words", c.words);
    f("time", c.time);
}

struct Application {
    std::string guid;  // of who wants to join
    int64_t time = 0;
};

template <class Fields>
void fields(Fields& f, Application& a) {
    f("guid", a.guid);
    f("time", a.time);
}

struct GuildEvent {
    int kind = 0;                    // a LeagueLogType
    std::vector<std::string> names;  // of whom it happened to, and of who did it
    int64_t time = 0;
};

template <class Fields>
void fields(Fields& f, GuildEvent& g) {
    f("kind", g.kind, {1, 7});
    f("names", g.names);
    f("time", g.time);
}

struct Guild {
    std::string name, emblem, slogan, notice;
    int admission = 0, minLevel = 0;        // a LeagueType, and the level that it takes
    std::map<std::string, int> members;     // by guid, players and made commanders: a LeagueMemberType
    std::vector<Application> applications;  // oldest first
    std::vector<GuildEvent> log;            // oldest first
    std::vector<ChatLine> chat;             // oldest first
    std::set<int> callers;                  // made commanders who have asked to join by themselves
    int64_t nextCaller = 0;                 // when the next one does; 0 before a player has led it
};

template <class Fields>
void fields(Fields& f, Guild& g) {
    f("name", g.name);
    f("emblem", g.emblem);
    f("slogan", g.slogan);
    f("notice", g.notice);
    f("admission", g.admission, {0, 2});
    f("minLevel", g.minLevel);
    f("members", g.members, {1, 3});
    f("applications", g.applications);
    f("log", g.log);
    f("chat", g.chat);
    f("callers", g.callers);
    f("nextCaller", g.nextCaller);
}

struct Letter {
    std::string id, sender, title, words;
    int64_t time = 0;
    bool isRead = false;
    int stays = 0;                  // seconds, once it is read and empty
    int64_t until = 0;              // when it goes; 0: only for lack of room
    std::map<int, int> currencies;  // RewardType to amount; none once they are fetched
    std::map<int, int> items;       // item to count; nor these
};

template <class Fields>
void fields(Fields& f, Letter& l) {
    f("id", l.id);
    f("sender", l.sender);
    f("title", l.title);
    f("words", l.words);
    f("time", l.time);
    f("isRead", l.isRead);
    f("stays", l.stays);
    f("until", l.until);
    f("currencies", l.currencies, {0, INT_MAX}, {0, 11});
    f("items", l.items, {0, INT_MAX});
}

// A player among the others.
struct Company {
    int64_t seenAt = 0;                        // when he was last here
    int64_t guildWait = 0;                     // until when no guild may take him
    std::map<int, int> liveness;               // stamina spent, by day as today() counts; the last seven of them
    int battles = 0;                           // today
    std::vector<ChatLine> whispers;            // to and from him, oldest first
    int unheard = 0;                           // of these: the last ones, which came while he was away
    std::vector<std::string> deaf;             // names that he doesn't want to hear
    int worldLines = 0;                        // that he may still send today for nothing
    int worldLinesDay = 0;                     // when they were last topped up
    int boughtLines = 0;                       // that he may send besides, on any day
    int64_t worldLineAt = 0, guildLineAt = 0;  // when he sent the last one
    std::vector<Letter> mail;                  // in the order of the game's list
    std::set<int> greetings;                   // the letters for everybody that he has been sent
};

template <class Fields>
void fields(Fields& f, Company& c) {
    f("seenAt", c.seenAt);
    f("guildWait", c.guildWait);
    f("liveness", c.liveness);
    f("battles", c.battles);
    f("whispers", c.whispers);
    f("unheard", c.unheard);
    f("deaf", c.deaf);
    f("worldLines", c.worldLines);
    f("worldLinesDay", c.worldLinesDay);
    f("boughtLines", c.boughtLines);
    f("worldLineAt", c.worldLineAt);
    f("guildLineAt", c.guildLineAt);
    f("mail", c.mail);
    f("greetings", c.greetings);
}

}  // namespace server
