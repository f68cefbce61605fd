/*
 * Works out how far a progress bar is filled, and where a tips panel fits next to its opener.
 */
#include "Classes/framework/screens/ScreenHelpers.h"

#include "engine/app/Director.h"
#include "engine/nodes/Node.h"

using namespace engine;

// Comparing first also spares the division for 0 of 0, which counts as full; 30 of 40 gives 0.75.
float G_GetProgressScale(float value, float maximum) { return value >= maximum ? 1 : value / maximum; }

void AdjustTipsPosition(Node* tips, const Node* anchor) {
    const Size screen = director().visibleSize(), panel = tips->contentSize(), opener = anchor->contentSize();
    const Point corner = anchor->convertToWorldSpace({0, 0});
    const float margin = 20 / director().contentScale();
    const float left = corner.x - panel.width, right = corner.x + opener.width;
    const float above = corner.y + opener.height + margin, below = corner.y - margin - panel.height;

    // The left side is preferred: an opener at x = 300 leaves a panel 200 wide at 100. At x = 150
    // it would start at -50, so it goes right.
    const bool fitsLeft = left > 0;
    const bool fitsBeside = fitsLeft || right + panel.width < screen.width;
    const bool fitsAbove = above + panel.height < screen.height;
    // Stays at the screen's lower edge when neither height fits or neither side has room.
    float bottom = 0;
    if (fitsBeside && fitsAbove) {
        bottom = above;
    } else if (fitsBeside && below > 0) {
        bottom = below;
    }
    tips->setPosition(fitsLeft ? left : right, bottom);
}
