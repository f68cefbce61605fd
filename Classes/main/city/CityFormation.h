#pragma once
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

// Where one of the player's units stands in the city.
struct CityPlace {
    std::string guid;
    engine::Point at;  // the middle of the figure on the ground's picture, design pixels
    float scale;
    int z;
};

// The formation of the campaign: those of the ground and the commander on the street, the others
// above it.
std::vector<CityPlace> placeFormation();
