#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovArms;
class KovIcon;
class KovSolrSoldierQuality;
class SolrBaseSoldier;
enum class EquipState;

// A button of the list of soldiers: one that the player has, with his gear, or a kind to recruit, with the handbooks
// gathered for it. The list fills the same card again and again.
class SoldierCard : public KovMovableSprite {
public:
    static constexpr engine::Size kSize{458, 195};  // design pixels

    static SoldierCard* create();
    bool init() override;

    void initOldSoldierUnit(KovArms& soldier);
    void initNewSoldierUnit(const SolrBaseSoldier& kind);

private:
    KovIcon* begin(const KovSolrSoldierQuality* quality);  // anew, with the name; answers the empty portrait

    engine::Node *face_ = nullptr, *strip_ = nullptr;  // what is on them goes with each filling
};

// The plus on a slot that the bag can fill, grey while the soldier's level is too low; null for other slots.
const char* plusMarkOf(EquipState state);
