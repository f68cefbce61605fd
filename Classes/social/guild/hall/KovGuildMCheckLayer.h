#pragma once
#include "Classes/social/guild/GuildParts.h"
#include "league.pb.h"

// More of a member: how much he does and when he was last here. Whoever isn't the player himself can be whispered to.
class KovGuildMCheckLayer : public GuildPopup {
public:
    static KovGuildMCheckLayer* create(const RuvEntity::M_LeagueMember& member);
    bool init(const RuvEntity::M_LeagueMember& member);
};
