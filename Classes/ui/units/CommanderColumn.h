#pragma once
#include "engine/nodes/Sprite.h"

class CmadBaseCommander;

// The commander's place at the head of a formation's two rows: a plate in each, which tells whether he may change
// between them yet. Whoever shows the formation lays his icon in the place of one of them.
engine::Sprite* createCommanderColumn();
void hidePlate(engine::Node& column, int space);
engine::Point commanderPlate(int space);  // its lower left corner on the column, in design pixels

bool canChangeForm();                               // the player's level has opened a second form
int openingLevelOf(const CmadBaseCommander& form);  // 0 for the one that he begins with
