/*
 * Compares the opener with a fixed list; any other screen, none included, gives false.
 */
#include "Classes/campaign/map/Errand.h"

using Index = KovLayerIndex;

bool sendsOnErrand(Index opener) {
    return opener == Index::activity || opener == Index::packDetail || opener == Index::task ||
           opener == Index::newSoldierInfo || opener == Index::exchange;
}
