#pragma once
#include <string>

#include "engine/nodes/Sprite.h"

// A sprite that plays an animation of the animation table again and again, with a pause after each round. Yet to be
// placed; empty when there is no such animation.
engine::Sprite* createLooping(const std::string& animation, float frameSeconds, float pauseSeconds = 0);
