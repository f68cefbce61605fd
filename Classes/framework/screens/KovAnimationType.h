#pragma once

// How a popup's panel comes and goes. Slides name the way that it travels.
enum class KovAnimationType {
    none = 0,
    slideRight = 1,
    slideLeft = 2,
    slideDown = 3,
    slideUp = 4,
    grow = 5,    // out of the screen's middle, opening only
    shrink = 6,  // into it, closing only
};
