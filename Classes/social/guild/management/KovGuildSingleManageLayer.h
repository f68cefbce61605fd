#pragma once
#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/KovGuildManager.h"

// What the leader can do to a member. It closes with each request; the manager tells how that went.
class KovGuildSingleManageLayer : public GuildPopup {
public:
    static KovGuildSingleManageLayer* create(const RuvEntity::M_LeagueMember& member);
    bool init(const RuvEntity::M_LeagueMember& member);

private:
    void addButtons();
    void onBeViceBtnClick();
    void onRevokeViceBtnClick();
    void onBeLeaderBtnClick();
    void onKickBtnClick();

    void appoint(RuvEntity::LeagueMemberType position, const char* success);
    using Request = void (KovGuildManager::*)(const std::string& member);
    void ask(const char* question, const char* success, Request request);

    RuvEntity::M_LeagueMember member_;
};
