#pragma once
#include <array>
#include <string>

#include "Classes/battle/rules/Cells.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"

class KovBattleUnit;

// One cell of the field, and who stands on it.
class BattleGrid {
public:
    GB_Point getPos() const { return positionOfCell(nAreaIndex, nGridIndex); }
    KovBattleUnit* getpBattleUnit() const;
    void setpBattleUnit(KovBattleUnit* unit);

    // Asks for a blast here with "MSG_BATTLE_BombNoti"; "0" is none.
    void CreateBombEffect(const std::string& name, int kind, float scale, engine::Point anchor, bool isFlipped) const;

    KOV_PROPERTY(int, nAreaIndex, -1)
    KOV_PROPERTY(int, nGridIndex, -1)

private:
    engine::Weak<KovBattleUnit> pBattleUnit;
};

// The cells of all four areas; see Cells.h. Look-ups answer null for a cell that there isn't.
class BattleGridManager : public Singleton<BattleGridManager> {
public:
    BattleGrid* GetGridFromIndex(int area, int cell);
    BattleGrid* GetGridFromIndex(int area, GB_Point position);
    // Where a commander arrives who changes to this area: in his column as far back as there is room, else anywhere.
    BattleGrid* GetGridOnChangeArea(int area, int column);
    void ClearAllBindUnits();

    static engine::Point GetPointFromGrid(int wave, const BattleGrid& cell);  // where it is seen, in points
    static float GetScaleFromGrid(const BattleGrid& cell);

private:
    using BattleAreaGrids = std::array<BattleGrid, kCellsInArea>;

    void begin() override;

    std::array<BattleAreaGrids, Area::count> areas_;
};

inline BattleGridManager& grid() { return *BattleGridManager::sharedInstance(); }
