#pragma once

// Where a battle comes from. The last two are tutorials, which the server knows nothing of.
enum class BattleType { chapter, arena, tower, mine, dungeon, monster, first, tech };

// Fought on a field of the campaign, which brings landscape, music, stories and experience.
constexpr bool hasField(BattleType type) { return type == BattleType::chapter || type == BattleType::dungeon; }
constexpr bool isPve(BattleType type) { return hasField(type) || type == BattleType::monster; }
constexpr bool isTutorial(BattleType type) { return type == BattleType::first || type == BattleType::tech; }
constexpr bool isPvp(BattleType type) { return !isPve(type) && !isTutorial(type); }

// A wave goes walkIn or nextWave, waiting, story, fight. Nothing is decided during an interlude.
enum class BattleProgressType { walkIn, waiting, interlude, nextWave, story, fight, ended = 7 };

enum class KovBattleResult { victory, defeat, timeOut };  // only the tower knows the third
