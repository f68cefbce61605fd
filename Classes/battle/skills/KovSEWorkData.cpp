/*
 * Counts the flight time of a released skill and, once it is over, bursts and hands out the buffs.
 * Update does the counting and then calls land, which reaches either a whole area or chosen cells
 * around the target. The attacker's values travel along as a copy, so the buffs can be given even
 * if the caster has gone by then.
 */
#include "Classes/battle/skills/KovSEWorkData.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/rules/Flight.h"
#include "Classes/battle/units/KovBattleUnit.h"
#include "Classes/framework/device/KovSoundManager.h"

void KovSEWorkData::Update(float seconds) {
    fFrameIndex += seconds;
    bIsFinished = hasPassed(fFrameIndex, fActiveTime);
    if (!bIsFinished) return;
    const KovBattleUnit* const caster = battle().GetUnitFromDBId(str_Attr.nDBId);
    // Without a living caster the cell from the release stays the target.
    if (caster && aimsAtCaster(*pBaseSkill)) pTargetGrid = &caster->cell();
    land();
}

void KovSEWorkData::land() const {
    const auto reach = [this](KovBattleUnit& unit) {
        for (const int buff : pBaseSkill->getvBufferIdList()) unit.AddSkillBuffer(buff, str_Attr);
    };
    const int area = pTargetGrid->getnAreaIndex();
    const bool isSweep = trajectoryOf(*pBaseSkill) == Trajectory::sweep;  // bursts on each unit, and nowhere else
    if (!isSweep) burstOn(*pTargetGrid, Area::isOwn(area) && !pBaseSkill->getbGainType());

    if (pBaseSkill->getbBombArea_All()) {
        for (KovBattleUnit* const unit : battle().unitsOf(Area::isOwn(area))) reach(*unit);
        return;
    }
    const GB_Point middle = pTargetGrid->getPos();
    // Only listed offsets are hit, the middle itself just when {0, 0} is among them. From {1, 1}
    // an offset of column -1 gives {0, 1}; places off the field come back as null and are skipped.
    for (const KovBombArea& offset : pBaseSkill->getvBombAreas()) {
        const BattleGrid* const cell = grid().GetGridFromIndex(area, {middle.x + offset.column, middle.y + offset.row});
        if (!cell || !cell->getpBattleUnit()) continue;
        reach(*cell->getpBattleUnit());
        if (isSweep) burstOn(*cell, false);
    }
}

void KovSEWorkData::burstOn(const BattleGrid& cell, bool isFlipped) const {
    const KovBaseSkill& skill = *pBaseSkill;
    cell.CreateBombEffect(skill.getsBombEffectName(), skill.getnButtetType(), skill.getfBombEffectScale(),
                          skill.gettBEAchPoint(), isFlipped);
    if (const int sound = skill.getnBombSoundEffectId()) KovSoundManager::sharedInstance()->PlaySoundEffect(sound);
}
