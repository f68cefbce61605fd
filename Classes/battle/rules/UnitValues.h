#pragma once

constexpr int kUnarmoured = 0, kArmoured = 1;  // the armour types

// What a unit fights with at this moment, with all that buffs have done to it.
struct UnitValues {
    int nHp = 0, nMaxHp = 0, nArmor = 0, nAttack = 0, nCrit = 0, nDodge = 0, nHits = 0, nHpUp = 0, nArmorPenet = 0;
    int nEnergyGrowSpeed = 0;  // along its attack axis, each tick
    int nAbsorbHurtValue = 0;  // the shield
    bool bIsSilence = false, bIsVertigo = false, bIsInvincible = false;

    // Each a share and an amount: less harm from bullets, less from shells, and more from everything.
    float fBHSArg1 = 0, fSHSArg1 = 0, fHBAArg1 = 0;
    int nBHSArg2 = 0, nSHSArg2 = 0, nHBAArg2 = 0;
};

// An attacker at the moment he fired. It travels with the shot, which hits the same whatever becomes of him.
struct KovAttackAttr {
    int nCrit = 0, nHits = 0, nArmorPenet = 0, nAttack = 0, nLevel = 0, nDBId = 0;
};
