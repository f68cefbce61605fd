#pragma once
#include "Classes/social/guild/GuildParts.h"

// Writes the notice of the guild's town. It closes once the server has taken it.
class KovGuildModifyNoticeLayer : public GuildPopup {
public:
    static KovGuildModifyNoticeLayer* create();
    bool init();
};
