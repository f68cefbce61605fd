#pragma once
#include <string>

#include "engine/nodes/Sprite.h"

// How a commander is shown who isn't here: the server names only his head, and may name one that this game lacks.

std::string headPicture(const std::string& icon);  // a frame; of an unknown head the young commander's

// Each 90 square and in the commander's frame; the second with "Lv." on a plate at its foot.
engine::Sprite* createHead(const std::string& icon);
engine::Sprite* createPortrait(const std::string& icon, int level);
