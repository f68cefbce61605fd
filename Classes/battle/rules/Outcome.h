#pragma once
#include <string>
#include <vector>

#include "Classes/battle/BattleType.h"

namespace RuvEntity {
class CMD_BATTLE_CTS_BATTLEEND;
}

enum class Verdict { goesOn, nextWave, won, lost, timeOut };

// By the units that still stand, and by the clock. Who falls with the last rival of the last wave has won. A tutorial
// goes on until its script ends it.
Verdict verdictOf(size_t own, size_t rivals, bool isLastWave, BattleType type = BattleType::chapter,
                  bool isTimeUp = false);

int starsOf(BattleType type, size_t standing, size_t started);

struct SkillCoolDown {
    int skillId, seconds;
};

// One side as the battle has left it.
struct SideReport {
    struct Unit {
        std::string guid;
        int hp, maxDamage, totalDamage;
    };

    std::vector<Unit> units;
    std::vector<SkillCoolDown> skills;
    int energy = 0;
};

// What the server is told. It leaves out what this type of battle doesn't send.
RuvEntity::CMD_BATTLE_CTS_BATTLEEND reportOf(const std::string& guid, BattleType type, KovBattleResult result,
                                             int stars, const SideReport& own, const SideReport& rival);
