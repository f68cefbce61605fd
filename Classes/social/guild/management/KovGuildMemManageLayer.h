#pragma once
#include <vector>

#include "Classes/social/guild/management/KovGuildMemManageCell.h"
#include "Classes/social/guild/management/MemberListPopup.h"

// The members as their leader looks after them: three tabs sort them by what they do for the guild, or don't.
class KovGuildMemManageLayer : public MemberListPopup {
public:
    static KovGuildMemManageLayer* create();
    bool init();

private:
    void doMemberData();
    void sortMemberByType();
    void doRefresh(bool keepsPlace);

    std::vector<RuvEntity::M_LeagueMember> vMemberList;  // without the leader
    KovGuildMemManType type_ = KovGuildMemManType::lastTime;
};
