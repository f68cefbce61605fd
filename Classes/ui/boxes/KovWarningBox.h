#pragma once
#include <string>

#include "engine/nodes/Sprite.h"

// A message in passing, in the middle of the screen: how the game refuses what can't be done. Gone after a second.
namespace KovWarningBox {

void show(const std::string& words);
void refuse(const std::string& words);             // with the sound of a refusal
engine::Sprite* create(const std::string& words);  // yet to be placed

}  // namespace KovWarningBox
