#pragma once
#include "Classes/ui/boxes/FramedPopup.h"
#include "rankinglist.pb.h"

// The card of a guild in the list. To be pushed without an animation.
class KovRankingListGuildTipsLayer : public FramedPopup {
public:
    static KovRankingListGuildTipsLayer* create(const RuvEntity::Rank_LeagueInfo& info);
    bool init(const RuvEntity::Rank_LeagueInfo& info);

    void shouldClose() override;

private:
    void addLabel(const std::string& title, const std::string& value, engine::Color valueColor, float y);
    void addSlogan(const std::string& slogan);
};
