#pragma once
#include <string>

#include "Classes/pvp/Defender.h"

// A rival in the arena, with the formation that he defends his rank with. Whoever shows one keeps a copy.
struct KovArenaEnemy : Defender {
    std::string sId, sName;
    std::string sIcon;  // a frame, without its ending
    int nRank = 0, nLevel = 0, nFight = 0, nWinCount = 0;
};
