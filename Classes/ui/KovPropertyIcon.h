#pragma once
#include "Classes/framework/Property.h"
#include "Classes/player/UnitTemplates.h"
#include "Classes/ui/KovMovableSprite.h"

// The round icon of a unit's trait; a tap may explain it.
class KovPropertyIcon : public KovMovableSprite {
public:
    static KovPropertyIcon* create(const KovProperty* property, bool showRing = false, bool normal = true);  // or grey

    void showTips(bool show);

    KOV_PROPERTY(const KovProperty*, pProperty)
};
