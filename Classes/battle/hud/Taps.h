#pragma once

class KovCommanderUnit;

// What the buttons of a battle ask before they obey. Each refusal that the player can do something about tells him.

// Not after the end or in the pause; what covers the screen then doesn't stop a finger that was down before.
bool takesTaps();
void refuse(const char* textId);

bool mayCastByHand(bool isAutomatic, bool isCommanderDead);  // whether his taps count at all
KovCommanderUnit* commanderReadyToCast();                    // null unless he could at this moment
