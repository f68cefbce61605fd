#pragma once
#include "Classes/framework/screens/KovLayerIndex.h"

// The main scene's bars over the map and over a field's detail, for their `willShow` and `willHide`. `opener` is the
// screen from which the player has come to the map: who is on an errand for another screen gets no menu to stray into.
void showMapBars(KovLayerIndex opener);
void hideMapBars(KovLayerIndex opener);
