#pragma once
#include "Classes/battle/rules/UnitValues.h"
#include "Classes/player/skills/BaseSkill.h"

// What a buff does, by the number that the table gives it.
enum class BuffType {
    bullet,
    shell,
    energy,
    heal,
    silence,
    stun,
    faster,
    slower,
    attackUp,
    attackDown,
    hurtUp,
    hurtDown,
    shield,
    dodgeUp,
    dodgeDown,
    critUp,
    maxHpUp,
    invincible,
    bulletOnUnarmoured,
    bulletOnArmoured,
    shellOnUnarmoured,
    shellOnArmoured,
    stunOnUnarmoured,
    stunOnArmoured,
    armorUp,
    armorDown,
    hitsUp,
    hitsDown,
    changeLayer,
    changeArmor,
    bulletProof,
    shellProof,
};

inline BuffType typeOf(const KovSkillBaseBuff& buff) { return static_cast<BuffType>(buff.getnBufferType()); }

bool isKnown(BuffType type);                // the others are only shown, and never end
BuffType plainType(BuffType type);          // without its wish for an armour type
bool spares(BuffType type, int armorType);  // it is meant for the other one
bool isRepeated(BuffType type);             // acts so many times; the others last so long
bool isRefreshed(BuffType type);            // a second one starts the first anew
bool disables(BuffType type);
bool changesForm(BuffType type);

// The start or the end of a lasting buff. Amounts are shares of `record`, the unit without buffs, so that the end takes
// back just what the start gave. The end of one flag or protection ends all of its kind.
void applyLastingBuff(const KovSkillBaseBuff& buff, bool starts, const UnitValues& record, UnitValues& unit);
