/*
 * Takes one cast through its states. An animated cast goes from start, where the animation begins,
 * to windUp, then releases and enters pause; from there it starts again until its count of
 * releases is reached. An instant one needs just two updates, one for the sound and one for the
 * release. Targets are picked in the constructor and kept, except that one random rule draws again
 * for each repeat and a skill on the caster looks up his cell at the release.
 */
#include "Classes/battle/skills/KovSkillAction.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/rules/Flight.h"
#include "Classes/battle/units/KovBattleUnit.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/player/skills/SkillTemplates.h"
#include "engine/base/Log.h"

using namespace engine;

namespace {

// By the number that the table gives it.
enum class TargetRule { front, weakest, randomEachTime, fixedCells, nearest, farthest, randomOnce, self };

// The order of the enumerators is the table's numbering, from front as 0 to self as 7, so a new
// rule belongs at the end. A number outside it matches no case in GetTargetGrids and yields no
// cells.
TargetRule ruleOf(const KovBaseSkill& skill) { return static_cast<TargetRule>(skill.getnSpecialRule()); }

std::vector<BattleGrid*> cellsOf(const std::vector<KovBattleUnit*>& units) {
    std::vector<BattleGrid*> cells;
    for (const KovBattleUnit* const unit : units) {
        // A search that found nobody hands in null, which thus becomes an empty list.
        if (unit) cells.push_back(&unit->cell());
    }
    return cells;
}

std::vector<BattleGrid*> fixedCellsOf(const KovBaseSkill& skill, bool isOwn) {
    std::vector<BattleGrid*> cells;
    const int area = Area::of(isOwn, skill.getnAreaTarget() == UnitTemplate::kSky);
    for (const int index : skill.getvTargetGrids()) {
        if (BattleGrid* const cell = grid().GetGridFromIndex(area, index)) cells.push_back(cell);
    }
    return cells;
}

}  // namespace

bool aimsAtCaster(const KovBaseSkill& skill) { return ruleOf(skill) == TargetRule::self; }

// GetTargetGrids already reads skill_ here, so skill_ must stay declared before vTargetGrids in
// the class.
KovSkillAction::KovSkillAction(const SkillTemplate& skill, const KovBattleUnit& caster, CastKind kind)
    : skill_(&skill), nFreeUnitID(caster.getnDBId()), nSkillType(kind), vTargetGrids(GetTargetGrids(caster)) {}

const KovBaseSkill& KovSkillAction::getpBaseASkill() const { return *skill_->getpBaseSkill(); }

std::vector<BattleGrid*> KovSkillAction::GetTargetGrids(const KovBattleUnit& caster) const {
    const KovBaseSkill& skill = getpBaseASkill();
    // A gain skill looks to the caster's side and a harmful one to the other: for a rival's
    // harmful skill, false == false gives true, the own side.
    const bool isOwn = caster.isOwn() == skill.getbGainType();  // the side that it is meant for
    const int space = skill.getnAreaTarget(), armor = skill.getnTargetAttr(), count = skill.getnTargerCount();
    switch (ruleOf(skill)) {
        case TargetRule::front:
            return cellsOf({caster.UpdateCurTarget()});
        case TargetRule::weakest:
            return cellsOf({isOwn ? battle().GetLifeLowestSelfUnit(armor) : battle().GetLifeLowestRivalUnit(armor)});
        case TargetRule::randomEachTime:
        case TargetRule::randomOnce:
            return cellsOf(battle().GetUnitsFromRandom(isOwn, space, armor, count, battle().random()));
        case TargetRule::fixedCells:
            return fixedCellsOf(skill, isOwn);
        case TargetRule::nearest:
        case TargetRule::farthest:
            return cellsOf(
                battle().GetUnitsFromGridIndex(isOwn, space, armor, count, ruleOf(skill) == TargetRule::nearest));
        case TargetRule::self:
            return {&caster.cell()};
    }
    return {};
}

void KovSkillAction::Update(float seconds) {
    KovBattleUnit* const caster = battle().GetUnitFromDBId(nFreeUnitID);
    if (!caster) {
        logInfo("Error:技能无释放载体...");
        nFreeType = FREESKILL_TYPE::finished;
        return;
    }
    // This branch comes before the check for vertigo and silence, so those do not stop an instant
    // cast.
    if (nSkillType == CastKind::instant) {
        const bool starts = nFreeType == FREESKILL_TYPE::start;
        starts ? playCastSound() : release(*caster);
        // Must follow release, which leaves the state at pause; the other way round the cast would
        // not end.
        nFreeType = starts ? FREESKILL_TYPE::windUp : FREESKILL_TYPE::finished;
        return;
    }
    // Holds in every state, the pause between releases included. What has been released already
    // flies on.
    if (caster->values().bIsVertigo || caster->values().bIsSilence) {
        logInfo("施法被打断了.....");
        nFreeType = FREESKILL_TYPE::finished;
        return caster->rest();
    }

    const KovBaseSkill& skill = getpBaseASkill();
    // At speed 2 a step of 0.02 counts as 0.04, so a wind-up of 0.4 takes about ten steps instead
    // of twenty.
    fFrameIndex += seconds * battle().speed();
    if (nFreeType == FREESKILL_TYPE::start) {
        startFiring(*caster);
    } else if (nFreeType == FREESKILL_TYPE::windUp) {
        if (hasPassed(fFrameIndex, skill.getfSkillActiveTime())) release(*caster);
    } else if (nEffectivedCount >= skill.getnFreeCount()) {
        nFreeType = FREESKILL_TYPE::finished;
    } else if (hasPassed(fFrameIndex, skill.getfFreeDisTime())) {
        nFreeType = FREESKILL_TYPE::start;
    }
}

void KovSkillAction::startFiring(KovBattleUnit& caster) {
    const KovBaseSkill& skill = getpBaseASkill();
    if (vTargetGrids.empty() && needsTargets(trajectoryOf(skill))) {
        // A commander still makes his gesture, though nothing is released.
        if (caster.isCommander()) caster.StartSkillAnimation(skill_->getsSLAniName(), false);
        logInfo("error：目标格子数量为0, 无法释放技能动作");
        nFreeType = FREESKILL_TYPE::finished;
        return;
    }
    // The first firing uses the constructor's draw.
    if (nEffectivedCount > 0 && ruleOf(skill) == TargetRule::randomEachTime) vTargetGrids = GetTargetGrids(caster);
    // The list can be empty here, for a trajectory that needs no targets or after a new draw that
    // found none, so front() is asked only when there is one.
    const bool atSky = vTargetGrids.empty() ? skill.getnAreaTarget() == UnitTemplate::kSky
                                            : Area::isSky(vTargetGrids.front()->getnAreaIndex());
    caster.StartSkillAnimation(atSky ? skill_->getsSSAniName() : skill_->getsSLAniName(), false);
    if (nEffectivedCount == 0) playCastSound();
    nFreeType = FREESKILL_TYPE::windUp;
    fFrameIndex = 0;
}

void KovSkillAction::release(KovBattleUnit& caster) {
    // The caster may have changed cells during the wind-up.
    if (aimsAtCaster(getpBaseASkill())) vTargetGrids = GetTargetGrids(caster);
    caster.ActiveSkillEffect(getpBaseASkill(), vTargetGrids);
    ++nEffectivedCount;
    nFreeType = FREESKILL_TYPE::pause;
    fFrameIndex = 0;
}

void KovSkillAction::playCastSound() {
    if (const int sound = getpBaseASkill().getnFreeSoundEffectId())
        KovSoundManager::sharedInstance()->PlaySoundEffect(sound);
}
