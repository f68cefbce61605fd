#pragma once
#include "Classes/player/items/KovProp.h"
#include "Classes/player/units/KovArms.h"

inline constexpr int kExperienceUse = 2;  // the use type of experience items

// What popups collect of experience items before they ask for it all at once.

// Of one item for several soldiers: what a soldier gets, and where that would bring him.
class KovPackUseData {
public:
    KOV_PROPERTY(engine::Ref<KovArms>, pArms)
    KOV_PROPERTY(int, nLevel)
    KOV_PROPERTY(int, nExp)
    KOV_PROPERTY(int, nUseCount)
};

// Of several items for one soldier: how many of an item are left, and how many there were.
class KovSoldierExpUseData {
public:
    KOV_PROPERTY(const KovProp*, pProp)
    KOV_PROPERTY(int, nCount)
    KOV_PROPERTY(int, nExp)  // that one gives
    KOV_PROPERTY(int, nSrcCount)
};
