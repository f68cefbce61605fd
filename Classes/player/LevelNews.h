#pragma once
#include <vector>

#include "Classes/player/units/CommanderProgress.h"

// A new level of the commander's, as it was when it came: its popup may have to wait, and other levels may follow.
struct LevelNews {
    int nCMDPreLevel, nLevel;
    int nCurrStamina, nCurrMaxStamina;                   // with what the level has brought
    std::vector<const KovCMDOpenHint*> vLevelLayerList;  // what it opens
    std::vector<KovCMDOpenHintTrailer> vTrailerList;     // what the next levels will open
};
