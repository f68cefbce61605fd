#pragma once
#include "Classes/social/guild/MemberRow.h"

// What the leader's list tells of its members, and sorts them by.
enum class KovGuildMemManType { lastTime, liveness, challengeCount };

// A member with one of these, and the way to what can be done to him.
class KovGuildMemManageCell : public MemberRow {
public:
    static KovGuildMemManageCell* create();
    bool init();

    void setData(const RuvEntity::M_LeagueMember& member, KovGuildMemManType type);

private:
    void setTypeInfo(KovGuildMemManType type);
    void onManageBtnClick();

    RuvEntity::M_LeagueMember member_;
    engine::Node* info_ = nullptr;
};
