#pragma once
#include <string>

#include "Classes/ui/widgets/KovMovableSprite.h"

// A portrait that the player can choose. It is ticked for as long as it is the commander's.
class KovCCHeadIcon : public KovMovableSprite {
public:
    static KovCCHeadIcon* create(const std::string& iconName);  // a frame of a sheet

private:
    void UpdateSelStatus();

    std::string sIconName;
    engine::Node* pGouGou = nullptr;  // the tick
};
