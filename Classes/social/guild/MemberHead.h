#pragma once
#include "Classes/ui/Place.h"
#include "league.pb.h"

// Who somebody in a guild is, or somebody who would like to be: head, name, level, VIP level and rank. Rows show one
// after the other with it.
class MemberHead : public engine::Node {
public:
    static constexpr engine::Size kSize{400, 100};  // design pixels

    static MemberHead* create();

    void show(const RuvEntity::M_LeagueMember& member);
    void show(const RuvEntity::M_LeagueApply& applicant);

private:
    template <class One>
    void showOne(const One& one);
    void addRank(RuvEntity::LeagueMemberType rank);
};
