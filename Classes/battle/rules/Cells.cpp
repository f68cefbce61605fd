/*
 * Turns an area and a cell index into a place on the field and a drawing scale, and picks the
 * cells that a group of units fills.
 */
#include "Classes/battle/rules/Cells.h"

#include <algorithm>

GB_Point positionOfCell(int area, int cell) {
    const int column = cell / kRows;
    return {Area::isOwn(area) ? 2 - column : column, cell % kRows};
}

// Rows lean towards the middle of the field. Own land's cell 4 in wave 0 has x 1 and y 1, so it
// lies at 130 + 95 + 39 = 264 and 50 + 185 = 235; its rival twin lies at 130 + 801 - 39 = 892.
engine::Point pointOfCell(int wave, int area, int cell) {
    constexpr int kOwnLeft = 95, kRivalLeft = 801, kColumn = 130, kSlant = 39, kLand = 185, kSky = 425, kRow = 50;
    const GB_Point at = positionOfCell(area, cell);
    const int x = kColumn * at.x + (Area::isOwn(area) ? kOwnLeft + kSlant * at.y : kRivalLeft - kSlant * at.y);
    const int y = kRow * at.y + (Area::isSky(area) ? kSky : kLand);
    return {static_cast<float>(x) + kWaveStride * static_cast<float>(wave), static_cast<float>(y)};
}

float scaleOfCell(int area, int cell) {
    const float scale = 1 - 0.075f * static_cast<float>(cell % kRows);
    return Area::isSky(area) ? scale * 0.9f : scale;
}

std::vector<int> cellsFor(size_t units, bool isSky) {
    static const std::vector<int> land[] = {{}, {4}, {1, 5}, {0, 2, 4}, {1, 3, 5, 7}};
    static const std::vector<int> sky[] = {{}, {4}, {1, 5}, {0, 2, 6}, {0, 2, 6, 8}};
    if (units < std::size(land)) return (isSky ? sky : land)[units];
    std::vector<int> crowd{0, 2, 4, 6, 8, 1, 3, 5, 7};
    // The cap at nine keeps resize from padding with zeros, which would stack units on cell 0.
    crowd.resize(std::min(units, crowd.size()));
    return crowd;
}
