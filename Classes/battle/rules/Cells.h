#pragma once
#include <vector>

#include "engine/base/Geometry.h"

// The field has four areas of three by three cells. A cell's index / 3 is its column, counted from the middle of the
// field, and its index % 3 its row, counted from the viewer. Lengths are design pixels.
namespace Area {
constexpr int ownLand = 0, ownSky = 1, rivalLand = 2, rivalSky = 3, count = 4;

constexpr bool isOwn(int area) { return area < rivalLand; }
constexpr bool isSky(int area) { return area % 2 == 1; }
constexpr int of(bool isOwn, bool isSky) { return (isOwn ? ownLand : rivalLand) + (isSky ? 1 : 0); }
}  // namespace Area

constexpr int kCellsInArea = 9, kRows = 3, kMiddleCell = 4;
constexpr float kWaveStride = 705.5f;  // each wave is fought so much further to the right

// A cell as the viewer sees it: columns from the left, rows from the front.
struct GB_Point {
    int x = 0, y = 0;
};

GB_Point positionOfCell(int area, int cell);
engine::Point pointOfCell(int wave, int area, int cell);
float scaleOfCell(int area, int cell);

// Where so many units stand in one area, in their order. Never more than the area has cells.
std::vector<int> cellsFor(size_t units, bool isSky);
