#pragma once
#include "Classes/social/guild/MemberRow.h"

// Somebody who wants to join the guild, and the two answers to him.
class KovGuildMemApplyCell : public MemberRow {
public:
    static KovGuildMemApplyCell* create();
    bool init();

    void setData(const RuvEntity::M_LeagueApply& applicant);

private:
    void onRejectBtnClick();
    void onAgreeBtnClick();

    std::string guid_;
    engine::Label* pApplyTimeLabel = nullptr;
};
