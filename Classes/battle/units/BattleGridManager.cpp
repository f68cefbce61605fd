/*
 * Holds the cells of the field, finds them by number or by position, and tells where and how large
 * a unit on them is seen. begin writes each cell's area and number into it, and positions, points
 * and blasts are all worked out from these two. Blasts are not drawn here but posted as a
 * notification.
 */
#include "Classes/battle/units/BattleGridManager.h"

#include "Classes/battle/units/KovBattleUnit.h"
#include "Classes/ui/Place.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr float kFrontFlyerAhead = 45;  // or who flies behind would sit on its tail

// The link is weak: a cell does not keep its unit alive, and callers must expect null.
KovBattleUnit* BattleGrid::getpBattleUnit() const { return pBattleUnit.get(); }
void BattleGrid::setpBattleUnit(KovBattleUnit* unit) { pBattleUnit = unit; }

void BattleGrid::CreateBombEffect(const std::string& name, int kind, float scale, Point anchor, bool isFlipped) const {
    if (name.empty() || name == "0") return;
    const auto real = [](double number) { return Value::create(number); };
    // The receiver gets a bare list, so the order and number of these values are part of the
    // message.
    const Value::List blast{Value::create("BombEffect/bomb_" + name),
                            Value::create(kind),
                            Value::create(nAreaIndex),
                            Value::create(nGridIndex),
                            real(scale),
                            real(anchor.x),
                            real(anchor.y),
                            Value::create(isFlipped)};
    notifications().post("MSG_BATTLE_BombNoti", Value::create(blast));
}

void BattleGridManager::begin() {
    for (int area = 0; area < Area::count; ++area) {
        for (int cell = 0; cell < kCellsInArea; ++cell) {
            GetGridFromIndex(area, cell)->setnAreaIndex(area);
            GetGridFromIndex(area, cell)->setnGridIndex(cell);
        }
    }
}

BattleGrid* BattleGridManager::GetGridFromIndex(int area, int cell) {
    // Checked before the arrays are touched, as their operator[] does not check. A miss is logged
    // as an error.
    if (area < 0 || area >= Area::count || cell < 0 || cell >= kCellsInArea) {
        logError("the field has no cell %d in area %d", cell, area);
        return nullptr;
    }
    return &areas_[static_cast<size_t>(area)][static_cast<size_t>(cell)];
}

// Compares positions cell by cell, so a place off the field gives null without an error in the
// log. Blast areas that reach over the edge rely on this.
BattleGrid* BattleGridManager::GetGridFromIndex(int area, GB_Point position) {
    for (int cell = 0; cell < kCellsInArea; ++cell) {
        const GB_Point at = positionOfCell(area, cell);
        if (at.x == position.x && at.y == position.y) return GetGridFromIndex(area, cell);
    }
    return nullptr;
}

BattleGrid* BattleGridManager::GetGridOnChangeArea(int area, int column) {
    // The wished column comes up twice, which does no harm: for column 2 the order is 2, 1, 0, 2,
    // and the last pass finds it just as full as the first.
    for (const int x : {column, 1, 0, 2}) {
        for (int row = kRows - 1; row >= 0; --row) {
            BattleGrid* const cell = GetGridFromIndex(area, GB_Point{x, row});
            if (cell && !cell->getpBattleUnit()) return cell;
        }
    }
    return nullptr;
}

// Only unties the units from their cells; the units themselves are left alone.
void BattleGridManager::ClearAllBindUnits() {
    for (BattleAreaGrids& area : areas_) {
        for (BattleGrid& cell : area) cell.setpBattleUnit(nullptr);
    }
}

Point BattleGridManager::GetPointFromGrid(int wave, const BattleGrid& cell) {
    const int area = cell.getnAreaIndex(), index = cell.getnGridIndex();
    // Applies to the first kRows cells of a sky area. Own flyers move by +45 and rivals by -45,
    // before scaling to the screen.
    const float ahead = Area::isSky(area) && index < kRows ? kFrontFlyerAhead : 0;
    return scaled(pointOfCell(wave, area, index) + Point{Area::isOwn(area) ? ahead : -ahead, 0});
}

float BattleGridManager::GetScaleFromGrid(const BattleGrid& cell) {
    return scaleOfCell(cell.getnAreaIndex(), cell.getnGridIndex());
}
