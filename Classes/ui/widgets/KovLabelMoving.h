#pragma once
#include <string>

#include "Classes/ui/Place.h"

// Words that rise, fade and are gone, such as what has just been gained.
namespace KovLabelMoving {

void show(const std::string& words);  // in green, in the middle of the screen

// Yet to be placed. `rise` is design pixels, times are seconds.
engine::Label* create(const std::string& words, const Lettering& lettering, float delay, float rise, float duration);

}  // namespace KovLabelMoving
