#pragma once
#include <string>
#include <vector>

#include "Classes/social/guild/GuildParts.h"
#include "Classes/ui/lists/Grid.h"

// A line of the guild's history: what has happened, or the day of what follows.
struct KovGuildLogData {
    int nLogDataType = 0;                   // a LeagueLogType; 0 is a day
    int nTime = 0;                          // of a day, when the last thing on it happened
    std::vector<std::string> vContentList;  // whom it is about
};

// The guild's history, newest first.
class KovGuildLogLayer : public GuildPopup {
public:
    static KovGuildLogLayer* create();
    bool init();

private:
    void doRefresh();
    void initData();

    std::vector<KovGuildLogData> lines_;
    Grid* table_ = nullptr;
};
