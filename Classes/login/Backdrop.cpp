/*
 * Centres a picture in the game area and enlarges it evenly until it covers the screen both ways.
 */
#include "Classes/login/Backdrop.h"

#include <algorithm>

#include "Classes/ui/Place.h"
#include "engine/app/Director.h"

using namespace engine;

void placeBackdrop(Node* parent, const std::string& picture) {
    Sprite* const backdrop = placePicture(parent, picture, {{568, 320}});
    const Size own = backdrop->contentSize(), screen = director().visibleSize();
    // The larger ratio wins: 1136x640 on a 1280x640 screen is scaled by about 1.13. An empty size
    // would divide by zero.
    if (own != Size{}) backdrop->setScale(std::max({1.0f, screen.width / own.width, screen.height / own.height}));
}
