#pragma once
#include <vector>

#include "Classes/ui/Place.h"
#include "league.pb.h"

class Grid;

// The guilds that the server has offered last, as rows to apply in. It follows each new offer, and keeps its place when
// the same guilds come again, after an application or a reconnect.
class GuildList : public engine::Node {
public:
    static GuildList* create(float height);  // design pixels
    bool init(float height);

    void show();  // what is known already

private:
    void refresh(bool keepsPlace);

    std::vector<RuvEntity::M_LeagueInfo> guilds_;
    Grid* table_ = nullptr;
};
