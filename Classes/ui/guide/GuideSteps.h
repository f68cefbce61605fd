#pragma once

// The steps of the tutorial that code treats apart. All others stand only in Guide_StepConfig and Guide_MenuConfig.
namespace GuideStep {

// Those from the one to the other belong to the first battle, whose own script points at their buttons.
inline constexpr int firstBattle = 133001001, firstBattleWon = 133001005;
inline constexpr int enterChapter = 133004002;  // on the way to the second field
inline constexpr int firstCard = 133005001;

}  // namespace GuideStep
