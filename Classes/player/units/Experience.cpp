/*
 * Foretells where a gain of experience takes a soldier or the commander. `LevelRules` takes the
 * limit once and asks the managers for the need of each level, and `afterGain` climbs level by
 * level on those answers.
 */
#include "Classes/player/units/Experience.h"

#include <algorithm>

#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"

static const KovCommandManager& commanders() { return *KovCommandManager::sharedInstance(); }
static const SoldierProgress& soldiers() { return *KovProtagonistManager::sharedInstance(); }

LevelRules LevelRules::ofSoldiers() {
    // The lower of the commander's current cap for soldiers and the soldiers' own top level.
    return {true, std::min(commanders().getCurrentSoldierMaxLevel(), soldiers().getSoliderMaxLevel())};
}

LevelRules LevelRules::ofCommander() { return {false, commanders().getCommandMaxLevel()}; }

int LevelRules::needOf(int level) const {
    return std::max(0, isSoldier ? soldiers().getCurLevelMaxExp(level) : commanders().getCurLevelMaxExp(level));
}

bool LevelRules::isFull(Experience now) const {
    return now.level > limit || (now.level == limit && now.exp >= needOf(now.level));
}

Experience afterGain(Experience now, int gain, const LevelRules& rules) {
    if (rules.isFull(now)) return now;
    long long total = static_cast<long long>(now.exp) + std::max(gain, 0);
    for (int level = now.level;; ++level) {
        const int need = rules.needOf(level);
        // With a need of 100, a total of 100 lifts the commander to the next level with 0, but
        // leaves a soldier at 100; 101 lifts him with 1. A need of 0 ends the climb.
        const bool rises = level < rules.limit && need > 0 && (rules.isSoldier ? total > need : total >= need);
        if (!rises) return {level, static_cast<int>(std::min<long long>(total, need))};
        total -= need;
    }
}
