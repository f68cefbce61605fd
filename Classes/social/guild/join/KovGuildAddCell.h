#pragma once
#include <string>

#include "Classes/ui/Place.h"
#include "league.pb.h"

class KovGuildIcon;
class KovMovableSprite;

// A guild as a row, with the button to apply there. It shows one guild after the other.
class KovGuildAddCell : public engine::Node {
public:
    static constexpr engine::Size kSize{840, 125};  // design pixels

    static KovGuildAddCell* create();
    bool init();

    void setData(const RuvEntity::M_LeagueInfo& guild);

private:
    void onApplyBtnClick();

    std::string sGuid;
    KovGuildIcon* emblem_ = nullptr;
    engine::Node* words_ = nullptr;  // all that differs from guild to guild
    KovMovableSprite* apply_ = nullptr;
    engine::Node* applied_ = nullptr;
};
