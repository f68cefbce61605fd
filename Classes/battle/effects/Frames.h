#pragma once
#include <functional>
#include <string>

#include "engine/nodes/Sprite.h"

// Animations of the animation table at a pace of their own, which no other user of the same animation changes. Yet to
// be placed; one that is missing is an empty sprite.

engine::Sprite* playFramesOnce(const std::string& name, float speed, std::function<void()> ended = {});  // and leaves
engine::Sprite* playFramesForever(const std::string& name, float speed);
