#pragma once
#include "Classes/framework/data/Property.h"
#include "Classes/player/units/UnitTemplates.h"
#include "Classes/ui/icons/TipsButton.h"

// The round icon of a unit's trait; a tap may explain it.
class KovPropertyIcon : public TipsButton {
public:
    static KovPropertyIcon* create(const KovProperty* property, bool showRing = false, bool normal = true);  // or grey

    KovRichLayer* getTipsLayer() const override;

    KOV_PROPERTY(const KovProperty*, pProperty)
};
