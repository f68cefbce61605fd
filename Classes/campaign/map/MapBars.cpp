/*
 * Brings the resource and return bars in and out for every opener alike; only the menu depends on
 * where the player has come from.
 */
#include "Classes/campaign/map/MapBars.h"

#include "Classes/framework/screens/KovSceneManager.h"

using Index = KovLayerIndex;

void showMapBars(Index opener) {
    const bool isErrand = opener == Index::activity || opener == Index::packDetail || opener == Index::task ||
                          opener == Index::newSoldierInfo || opener == Index::exchange;
    scenes().setResourceVisible(true);
    scenes().setReturnVisible(true);
    if (!isErrand) scenes().setMenuVisible(true);
}

void hideMapBars(Index opener) {
    // Not the same list as above: for these two the menu stays as it is.
    if (opener != Index::packDetail && opener != Index::composeSub) scenes().setMenuVisible(false);
    scenes().setResourceVisible(false);
    scenes().setReturnVisible(false);
}
