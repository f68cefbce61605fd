#pragma once
#include <string>
#include <vector>

#include "engine/nodes/Sprite.h"

class KovUnitData;

// One place of a formation's row: free, closed, or with a unit's icon. It takes no touch.
class KovEmbArmCell : public engine::Sprite {
public:
    static KovEmbArmCell* create();

    // `form` is the commander's template in this formation; 0 shows his own portrait.
    void setData(KovUnitData* unit, bool showTowerHp = false, int form = 0);
    void setSpecialNull();  // closed
};

// The order of the units in every row, from the left.
bool ComparePosArg(KovUnitData& a, KovUnitData& b);
// The player's units of these guids in that order, without those that he no longer has.
std::vector<KovUnitData*> unitsInRow(const std::vector<std::string>& guids);
