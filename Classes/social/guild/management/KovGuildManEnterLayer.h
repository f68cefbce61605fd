#pragma once
#include "Classes/social/guild/GuildParts.h"
#include "league.pb.h"

// The way to all that an officer may do for the guild, and out of it. It follows his rank while it is open.
class KovGuildManEnterLayer : public GuildPopup {
public:
    static KovGuildManEnterLayer* create();
    bool init();

private:
    void showButtons();
    void onRankChanged();

    RuvEntity::LeagueMemberType rank_ = RuvEntity::NormalMember;
    engine::Node* buttons_ = nullptr;
};
