/*
 * Sorts buffs into groups and applies those that last. Two tables carry most of it: one leads a
 * buff meant for one armour type back to its plain form, the other names the value that a buff
 * changes and the direction. `applyLastingBuff` serves both start and end, and has to be called
 * with the same buff and the same `record` each time, or a remainder stays on the unit.
 */
#include "Classes/battle/rules/Buffs.h"

#include "Classes/battle/rules/Numbers.h"

namespace {

// `sparedArmor` is the type that the buff leaves alone, so it is the opposite of the one in its
// name.
constexpr struct {
    BuffType type, plain;
    int sparedArmor;
} kChoosy[] = {
    {BuffType::bulletOnUnarmoured, BuffType::bullet, kArmoured},
    {BuffType::bulletOnArmoured, BuffType::bullet, kUnarmoured},
    {BuffType::shellOnUnarmoured, BuffType::shell, kArmoured},
    {BuffType::shellOnArmoured, BuffType::shell, kUnarmoured},
    {BuffType::stunOnUnarmoured, BuffType::stun, kArmoured},
    {BuffType::stunOnArmoured, BuffType::stun, kUnarmoured},
};

constexpr struct {
    BuffType type;
    int UnitValues::*value;
    bool raises;
} kChanges[] = {
    {BuffType::faster, &UnitValues::nEnergyGrowSpeed, true},
    {BuffType::slower, &UnitValues::nEnergyGrowSpeed, false},
    {BuffType::attackUp, &UnitValues::nAttack, true},
    {BuffType::attackDown, &UnitValues::nAttack, false},
    {BuffType::dodgeUp, &UnitValues::nDodge, true},
    {BuffType::dodgeDown, &UnitValues::nDodge, false},
    {BuffType::critUp, &UnitValues::nCrit, true},
    {BuffType::maxHpUp, &UnitValues::nMaxHp, true},
    {BuffType::armorUp, &UnitValues::nArmor, true},
    {BuffType::armorDown, &UnitValues::nArmor, false},
    {BuffType::hitsUp, &UnitValues::nHits, true},
    {BuffType::hitsDown, &UnitValues::nHits, false},
};

}  // namespace

// This and `isRepeated` test ranges, so they depend on the order of the enum.
bool isKnown(BuffType type) { return type >= BuffType::bullet && type <= BuffType::shellProof; }

BuffType plainType(BuffType type) {
    for (const auto& choosy : kChoosy) {
        if (choosy.type == type) return choosy.plain;
    }
    return type;
}

bool spares(BuffType type, int armorType) {
    for (const auto& choosy : kChoosy) {
        if (choosy.type == type) return choosy.sparedArmor == armorType;
    }
    return false;
}

// The range covers bullet, shell, energy and heal, and through the plain type also the bullets and
// shells that choose by armour.
bool isRepeated(BuffType type) { return plainType(type) >= BuffType::bullet && plainType(type) <= BuffType::heal; }
bool isRefreshed(BuffType type) {
    return type == BuffType::shield || type == BuffType::silence || type == BuffType::stun;
}
bool disables(BuffType type) { return type == BuffType::silence || plainType(type) == BuffType::stun; }
bool changesForm(BuffType type) { return type == BuffType::changeLayer || type == BuffType::changeArmor; }

void applyLastingBuff(const KovSkillBaseBuff& buff, bool starts, const UnitValues& record, UnitValues& unit) {
    const BuffType type = plainType(typeOf(buff));
    const float share = buff.getfBuffArg1(), flat = buff.getfBuffArg2();
    for (const auto& change : kChanges) {
        if (change.type != type) continue;
        // Taken from `record`, not from the changed unit, so other buffs don't alter it. With 200
        // attack, a share of 0.1 and a flat 5 it is 25, at the start and at the end.
        const double amount = whole(share * static_cast<float>(record.*change.value) + flat);
        // Adds when a raising buff starts or a lowering one ends, and subtracts in the other two
        // cases.
        unit.*change.value = whole(unit.*change.value + (change.raises == starts ? amount : -amount));
    }

    if (type == BuffType::silence) unit.bIsSilence = starts;
    if (type == BuffType::stun) unit.bIsVertigo = starts;
    if (type == BuffType::invincible) unit.bIsInvincible = starts;
    // A shield sets its value outright, whereas the changes of hurt below add up over several
    // buffs.
    if (type == BuffType::shield) unit.nAbsorbHurtValue = starts ? whole(flat) : 0;
    if (type == BuffType::hurtUp || type == BuffType::hurtDown) {
        const float sign = (type == BuffType::hurtUp) == starts ? 1 : -1;
        unit.fHBAArg1 += sign * share;
        if (std::abs(unit.fHBAArg1) < kInstant) unit.fHBAArg1 = 0;  // what rounding leaves would cost each hit a point
        unit.nHBAArg2 = whole(static_cast<float>(unit.nHBAArg2) + sign * flat);
    }
    if (type == BuffType::bulletProof || type == BuffType::shellProof) {
        (type == BuffType::bulletProof ? unit.fBHSArg1 : unit.fSHSArg1) = starts ? share : 0;
        (type == BuffType::bulletProof ? unit.nBHSArg2 : unit.nSHSArg2) = starts ? whole(flat) : 0;
    }
}
