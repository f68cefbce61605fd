#pragma once
#include "Classes/pvp/Defender.h"
#include "Classes/ui/units/KovEmbArmCell.h"

// What the screens of arena, tower, mines and rankings show of other commanders. Lengths are design pixels.

inline constexpr engine::Size kDefenderRow{470, 72}, kDefenderBoard{470, 244};

struct RowLook {
    bool showsHealth = false;                                   // that the tower has left them
    bool (*order)(KovUnitData&, KovUnitData&) = ComparePosArg;  // from the left
};

// Each behind its sign. A row of units begins with the commander's place, which is closed where he doesn't stand.
engine::Node* createSkillRow(const Defender& defender);
engine::Node* createUnitRow(const Defender& defender, int space, const RowLook& look = {});
engine::Node* createDefenderBoard(const Defender& defender, const RowLook& look = {});  // skills, sky and ground

engine::Sprite* createRankArrow(bool rises);
