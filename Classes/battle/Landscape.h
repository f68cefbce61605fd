#pragma once
#include <string>
#include <vector>

#include "Classes/battle/BattleType.h"
#include "engine/base/Geometry.h"

// One picture of a battle's background, at its lower left corner in design pixels.
struct LandscapeTile {
    std::string file;
    bool isFar;  // on the layer that scrolls slowly
    engine::Point at;
};

// `fieldImage` is what a field of the campaign names: two far pictures and three near ones, with commas between.
std::vector<LandscapeTile> landscapeOf(BattleType type, std::string fieldImage);
