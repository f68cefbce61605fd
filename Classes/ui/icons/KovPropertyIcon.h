#pragma once
#include "Classes/framework/data/Property.h"
#include "Classes/player/units/UnitTemplates.h"
#include "Classes/ui/icons/TipsButton.h"

// The round icon of a unit's trait; a tap may explain it.
class KovPropertyIcon : public TipsButton {
public:
    static KovPropertyIcon* create(const KovProperty* property, bool showRing = false, bool normal = true);  // or grey

    KovRichLayer* getTipsLayer() const override;

    KOV_READONLY(const KovProperty*, pProperty)
};

// A row of them that explain themselves, `step` design pixels apart from the first at `spot`.
void placeTraits(engine::Node* parent, const std::vector<const KovProperty*>& traits, Spot spot, float step,
                 float scale = 1, bool showRing = false, bool normal = true);
