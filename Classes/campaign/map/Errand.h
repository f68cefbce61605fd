#pragma once
#include "Classes/framework/screens/KovLayerIndex.h"

// Whether the screen from which the player has come to the map has sent him for something. Then the map and a field's
// detail give him no menu to stray into.
bool sendsOnErrand(KovLayerIndex opener);
