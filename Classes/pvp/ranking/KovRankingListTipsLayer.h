#pragma once
#include "Classes/pvp/Defender.h"
#include "Classes/pvp/ranking/RankingRow.h"
#include "Classes/ui/boxes/FramedPopup.h"

KovArms* addRankedSoldier(Defender& defender, const RuvEntity::RanklistSoldier& soldier);  // null for an unknown one

// The card of a commander in the sky or the ground list, with the soldiers of that kind that the manager has fetched.
class KovRankingListTipsLayer : public FramedPopup {
public:
    static KovRankingListTipsLayer* create(RuvEntity::RankingListType type, const RankingEntry& entry);
    bool init(RuvEntity::RankingListType type, const RankingEntry& entry);

private:
    void addHeader(const RankingEntry& entry);
    void addSoldiers(bool isGround);
};
