#pragma once
#include "Classes/social/guild/MemberRow.h"

class KovMovableSprite;

// A member in the hall, with the way to more of him. Whoever may do so can impeach a leader who has been away for long.
class KovGuildMMemberCell : public MemberRow {
public:
    static KovGuildMMemberCell* create();
    bool init();

    void setData(const RuvEntity::M_LeagueMember& member);

private:
    void onImpeachBtnClick();
    void onCheckBtnClick();

    RuvEntity::M_LeagueMember member_;
    KovMovableSprite* impeach_ = nullptr;
};
