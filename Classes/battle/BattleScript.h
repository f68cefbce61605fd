#pragma once
#include <vector>

#include "Classes/battle/BattleType.h"

// What happens next in a tutorial's battle. Each cue waits until the one before it is over.
struct Cue {
    enum Kind {
        ownUnitComes,    // the one at this place; who comes in neighbouring cues walks in together
        rivalUnitComes,  // likewise
        say,             // a line of BattleField_Story, during which the field stands still
        explain,         // a step of Course_TechStep, during which nobody shoots
        pointAtSkill,    // in this slot; the field goes on when the player casts it
        fightUntil,      // so many seconds have been fought since the start
        newSoldiers,     // the server sends them, and their cards lead into the city
        leave,           // to where the player has come from
    };

    Kind kind;
    int number = 0;
    int guideMenuId = 0;  // with a skill: whose step of the tutorial opens, by Guide_MenuConfig
};
using BattleScript = std::vector<Cue>;

const BattleScript& scriptOf(BattleType type);  // empty unless it is a tutorial
