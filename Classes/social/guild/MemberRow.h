#pragma once
#include "Classes/social/guild/MemberHead.h"

// One of a list of members or applicants: who it is, on a ground that stands out for the player himself. What else a
// list tells of him goes onto the row.
class MemberRow : public engine::Node {
public:
    static constexpr engine::Size kSize{840, 125};  // design pixels
    static constexpr float kPitch = 130;

    bool init();

protected:
    void showHead(const RuvEntity::M_LeagueMember& member);
    void showHead(const RuvEntity::M_LeagueApply& applicant) { head_->show(applicant); }
    void addDivider(float x);  // before what can be done

private:
    void highlight(bool isOwn);

    MemberHead* head_ = nullptr;
    engine::NineSlice *ground_ = nullptr, *ownGround_ = nullptr;
};
