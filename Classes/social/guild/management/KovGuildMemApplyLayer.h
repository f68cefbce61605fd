#pragma once
#include <vector>

#include "Classes/social/guild/management/MemberListPopup.h"

// Who wants to join the guild. Officers accept or refuse one after the other.
class KovGuildMemApplyLayer : public MemberListPopup {
public:
    static KovGuildMemApplyLayer* create();
    bool init();

private:
    void doRefresh(bool keepsPlace);

    std::vector<RuvEntity::M_LeagueApply> vApplyList;
    engine::Node* pEmptyLabel = nullptr;
};
