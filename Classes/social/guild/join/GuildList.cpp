/*
 * Shows the guilds that the manager holds as a scrolling grid of application rows. A refresh first
 * copies the manager's list into guilds_ and then reloads the grid, whose callbacks read that
 * copy.
 */
#include "Classes/social/guild/join/GuildList.h"

#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/join/KovGuildAddCell.h"
#include "Classes/ui/lists/Grid.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr float kWidth = 845, kPitch = 132;

GuildList* GuildList::create(float height) { return make<GuildList>(height); }

bool GuildList::init(float height) {
    // A row is 125 high in a step of 132, so 132 - 125 = 7 is left between neighbours.
    table_ = Grid::create<KovGuildAddCell>(
        {{kWidth, height}, 1, {kWidth, kPitch}, {0, kPitch - KovGuildAddCell::kSize.height}},
        {[this] { return static_cast<int>(guilds_.size()); }, KovGuildAddCell::create,
         [this](KovGuildAddCell& cell, int index) { cell.setData(guilds_[static_cast<size_t>(index)]); }});
    place(this, table_, {{0, 0}, {0, 0}});
    notifications().observe(this, "MSG_Guild_GuildListRefresh",
                            [this](Object* keepsPlace) { refresh(static_cast<Value*>(keepsPlace)->flag()); });
    return true;
}

void GuildList::show() { refresh(false); }

void GuildList::refresh(bool keepsPlace) {
    // Must come before the reload, since the grid takes its row count from guilds_.
    guilds_ = guilds().getvLeagueList();
    keepsPlace ? table_->reloadKeepingOffset() : table_->reload();
}
