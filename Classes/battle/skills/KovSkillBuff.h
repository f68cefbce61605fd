#pragma once
#include "Classes/battle/rules/UnitValues.h"

class KovSkillBaseBuff;

// One buff on one unit.
struct KovSkillBuff {
    const KovSkillBaseBuff* pBaseBuff;
    KovAttackAttr str_Attr;  // of whom it came from
    float fFrameIndex = 0;   // seconds of the battle since it began, or last acted
    int nActivedCount = 0;
    bool bIsBegin = false;  // it shows
    bool bIsFinished = false;

    // Starts it anew, and leaves what shows it.
    void RestBuffData(const KovAttackAttr& attacker) { *this = {pBaseBuff, attacker, 0, 0, bIsBegin, false}; }
};
