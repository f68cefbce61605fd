#pragma once
#include "Classes/battle/BattleType.h"

// Shuts the doors on the battle, and opens them on the screen that it was started from.
void leaveBattle(BattleType type, bool hasReported);

// Straight back to the field's details, without doors.
void leaveToFightAgain();
