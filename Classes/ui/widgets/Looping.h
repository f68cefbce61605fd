#pragma once
#include <functional>
#include <string>

#include "engine/nodes/Sprite.h"

// A sprite that plays an animation of the animation table again and again, with a pause after each round. Yet to be
// placed; empty when there is no such animation.
engine::Sprite* createLooping(const std::string& animation, float frameSeconds, float pauseSeconds = 0);

// One that plays it once, calls `then` and leaves; it does both also when there is no such animation.
engine::Sprite* createOnce(const std::string& animation, float frameSeconds, std::function<void()> then = {});

engine::Sprite* createTurningLight();  // the rays behind a prize
