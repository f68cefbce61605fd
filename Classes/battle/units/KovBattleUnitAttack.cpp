// A unit's round of attacks, and how its skills leave it.
#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/BattleEffects.h"
#include "Classes/battle/effects/KovBulletSpr.h"
#include "Classes/battle/rules/Flight.h"
#include "Classes/battle/units/KovBattleUnit.h"
#include "Classes/player/skills/SkillTemplates.h"
#include "Classes/ui/Place.h"

using namespace engine;

constexpr float kFallsFrom = 900, kHoversAbove = 20, kBombersHeight = 640;
constexpr Point kChargeStart{250, -100};  // behind the last cell of its row
constexpr int kSweptCell = 5, kShowCell = 8, kLastColumn = 6;
constexpr int kBulletOnUnitZ = 10;

static BattleEffects& effects() { return battle().stage().effects(); }

// Gives design pixels in the present wave. Flight times are worked out in these, and scaled() is
// applied just before a point goes to the effects.
static Point pointOf(const BattleGrid& cell) {
    return pointOfCell(battle().getnBatchIndex(), cell.getnAreaIndex(), cell.getnGridIndex());
}

static BattleGrid& cellOf(bool isOwn, bool isSky, int index) {
    return *grid().GetGridFromIndex(Area::of(isOwn, isSky), index);
}

// The middle cell on the side opposite the caster. Any target area other than kGround counts as
// sky here.
static BattleGrid& middleAimedAt(const KovBaseSkill& skill, bool casterIsOwn) {
    return cellOf(!casterIsOwn, skill.getnAreaTarget() != UnitTemplate::kGround, kMiddleCell);
}

// --- the round ---

void KovBattleUnit::UnitTickFrame(float seconds) {
    // A unit that has not entered yet neither gains energy nor lets its buffs run.
    if (!bIsEnterFight_Course) return;
    if (mayAttack()) UnitsAttackAxisFrame();
    // Buffs run after the attack, so a stun that begins in this tick holds back the axis from the
    // next tick on.
    SkillBufferFrame(seconds);
}

// One step along the attack axis. A stunned unit, or one in a battle that isn't being fought,
// doesn't climb at all, so its progress stays where it was.
void KovBattleUnit::UnitsAttackAxisFrame() {
    if (!pAttackAxis || values_.bIsVertigo || !battle().isFighting()) return;
    const KovAxisPoint* const point = climbAxis(progress_, *pAttackAxis, values_.nEnergyGrowSpeed);
    // Null means that no point of the axis is due in this tick.
    if (!point) return;
    bool isSpecial = false;
    const KovSoldierTempSkill* const skill = GetBaseSkillIdFromAxis(*point, isSpecial);
    if (isSpecial) ShowSpecialSkillEffect();
    if (skill) battle().skills().AddSkillActionToRunning(*skill, nDBId, CastKind::animated);
    // Called without a skill as well, so that the axis learns that the point was reached but
    // nothing was cast.
    passAxisPoint(progress_, *pAttackAxis, skill != nullptr);
}

KovBattleUnit* KovBattleUnit::UpdateCurTarget() const {
    return battle().GetUnitFromIndexRule(!bIsSelf, kind_->getnAttackSpace() == UnitTemplate::kSky);
}

// Chooses the skill for a point of the axis; null when there is no target. The first special skill
// goes ahead if the unit isn't silenced and the battle allows it, and isSpecial is set to true
// just in that case. Otherwise the target's layer decides between the normal sky and land skills.
// The caller has checked that pAttackAxis isn't null.
const KovSoldierTempSkill* KovBattleUnit::GetBaseSkillIdFromAxis(const KovAxisPoint& point, bool& isSpecial) const {
    const KovBattleUnit* const target = UpdateCurTarget();
    if (!target) return nullptr;
    if (!values_.bIsSilence && !point.vSpecialSkills.empty()) {
        const KovBaseSkill* const special = point.vSpecialSkills.front()->getpBaseSkill();
        isSpecial = special && battle().CheckCanFreeSpecialSkill(*special, bIsSelf);
        if (isSpecial) return point.vSpecialSkills.front();
    }
    return target->layer() == UnitTemplate::kSky ? pAttackAxis->getpNorSkySkill() : pAttackAxis->getpNorLandSkill();
}

// Taken at the moment of release, with buffs included, so what happens to the attacker while a
// shot is in flight doesn't change that shot.
KovAttackAttr KovBattleUnit::GetAttackAttr() const {
    return {values_.nCrit, values_.nHits, values_.nArmorPenet, values_.nAttack, level_, nDBId};
}

// --- the release ---

void KovBattleUnit::ActiveSkillEffect(const KovBaseSkill& skill, const std::vector<BattleGrid*>& targets) {
    // These shows appear at the x of one fixed sky cell on the caster's own side, wherever the
    // caster or its targets stand.
    const auto show = [this](BattleEffects::Show kind, float height) {
        effects().CreateSpecialBullet_HLYZ(scaled(Point{pointOf(cellOf(bIsSelf, true, kShowCell)).x, height}), bIsSelf,
                                           kind);
    };
    // Cases that return have landed the skill themselves, or land nothing. Cases that break share
    // the loop at the end, which lands the skill on every target after its active time. A new case
    // must do one or the other, or its targets are hit twice or not at all.
    switch (trajectoryOf(skill)) {
        case Trajectory::straight:
        case Trajectory::curved:
        case Trajectory::straightUpright:
        case Trajectory::curvedUpright:
            return shootAt(skill, targets);
        case Trajectory::falling:
            return dropOn(skill, targets);
        case Trajectory::sweep:
            return sweepOver(skill, targets);
        case Trajectory::charge:
            return chargeAt(skill, targets);
        case Trajectory::onTarget:
            for (BattleGrid* const target : targets) {
                // An empty cell has no unit to carry the effect, and it gets no landing either.
                if (!target->getpBattleUnit()) continue;
                target->getpBattleUnit()->ShowSpecialBullet(skill);
                land(skill, *target, skill.getfActiveBuffTime());
            }
            return;
        case Trajectory::none:
            break;
        case Trajectory::overArea:
            effects().CreateSpecialBullet2(scaled(pointOf(middleAimedAt(skill, bIsSelf)) + Point{0, kHoversAbove}),
                                           skill);
            break;
        case Trajectory::bombers:
            show(BattleEffects::Show::bombers, kBombersHeight);
            break;
        case Trajectory::helicopters:
            show(BattleEffects::Show::helicopters, 0);
            break;
        case Trajectory::missiles:
            show(BattleEffects::Show::missiles, 0);
            break;
        default:
            return;
    }
    for (BattleGrid* const target : targets) land(skill, *target, skill.getfActiveBuffTime());
}

// Hands the runner a hit that is due later. Callers pass seconds at normal speed, since the
// division is done here: 1.2 seconds at speed 2 become 0.6.
void KovBattleUnit::land(const KovBaseSkill& skill, BattleGrid& target, float seconds) const {
    battle().skills().AddSEffectToList({target, skill, seconds / battle().speed(), GetAttackAttr()});
}

// Works from the cell and the design size, not from the node. A flight time therefore doesn't
// depend on the screen, or on whether the unit is still gliding to its place.
Point KovBattleUnit::pointForRules(Point onFigure) const {
    const KovBUModelData& model = figure_->model();
    const Point offset = offsetOnFigure(onFigure, model.gettAnPoint(), model.getsDesignSize(), bIsSelf);
    return pointOf(*cell_) + offset * BattleGridManager::GetScaleFromGrid(*cell_);
}

// The counterpart of pointForRules for what is seen: it follows the node's real position and
// scale, and uses the model's size on screen.
Point KovBattleUnit::pointOnField(Point onFigure) const {
    const KovBUModelData& model = figure_->model();
    return toParent() * offsetOnFigure(onFigure, model.gettAnPoint(), model.getsModelSize(), bIsSelf);
}

static Point muzzleOf(const KovBUModelData& model, bool atSky, bool isSpecial) {
    if (atSky) return isSpecial ? model.gettShotSSPoint() : model.gettShotNSPoint();
    return isSpecial ? model.gettShotSLPoint() : model.gettShotNLPoint();
}

// Sends one bullet to each target. The timing uses pointForRules and the drawing uses
// pointOnField, so the two must not be mixed. For a cell without a unit, both aim at the cell
// itself.
void KovBattleUnit::shootAt(const KovBaseSkill& skill, const std::vector<BattleGrid*>& targets) {
    if (targets.empty()) return;
    const Trajectory way = trajectoryOf(skill);
    // The first target's layer picks the muzzle for the whole volley.
    const bool atSky = Area::isSky(targets.front()->getnAreaIndex());
    const Point muzzle = muzzleOf(figure_->model(), atSky, skill.getnBaseSkillType() != 0);
    for (BattleGrid* const target : targets) {
        const KovBattleUnit* const struck = target->getpBattleUnit();
        const Point spot = struck ? struck->figure_->model().gettHurtPoint() : Point{};
        const float seconds =
            flightTime(skill, pointForRules(muzzle), struck ? struck->pointForRules(spot) : pointOf(*target));

        BattleEffects::Shot shot;
        shot.from = pointOnField(muzzle);
        shot.to = struck ? struck->pointOnField(spot) : scaled(pointOf(*target));
        shot.seconds = seconds / battle().speed();
        shot.scale = BattleGridManager::GetScaleFromGrid(*cell_);
        // The two flags are independent: straight sets both, straightUpright just this one, curved
        // just the next one, and curvedUpright neither.
        shot.isStraight = way == Trajectory::straight || way == Trajectory::straightUpright;
        shot.rotates = way == Trajectory::straight || way == Trajectory::curved;
        shot.isFlipped = !bIsSelf;
        effects().CreateBulletAni(shot, skill);
        // Takes the undivided seconds, because land() applies the battle speed itself;
        // shot.seconds above is already divided.
        land(skill, *target, seconds);
    }
}

void KovBattleUnit::dropOn(const KovBaseSkill& skill, std::vector<BattleGrid*> targets) {
    // Without targets something still falls, onto the middle cell aimed at. The list is a copy, so
    // adding to it doesn't touch the caller's.
    if (targets.empty()) targets.push_back(&middleAimedAt(skill, bIsSelf));
    for (BattleGrid* const target : targets) {
        const Point to = pointOf(*target), from{to.x, kFallsFrom};
        const float seconds = flightTime(skill, from, to);
        effects().CreateSpecialBullet1(scaled(from), scaled(to), seconds / battle().speed(), skill);
        land(skill, *target, seconds);
    }
}

// One effect passes from top to bottom at the x of a fixed rival sky cell, even without targets.
// Each unit is hit when the sweep reaches its height, so those in different rows are hit at
// different times.
void KovBattleUnit::sweepOver(const KovBaseSkill& skill, const std::vector<BattleGrid*>& targets) {
    const float x = pointOf(cellOf(!bIsSelf, true, kSweptCell)).x;
    const Point top{x, kSweepTop}, bottom{x, kSweepBottom};
    effects().CreateSpecialBullet3(scaled(top), scaled(bottom), flightTime(skill, top, bottom) / battle().speed(),
                                   skill);
    for (BattleGrid* const target : targets) {
        if (target->getpBattleUnit()) land(skill, *target, sweepTimeTo(skill, pointOf(*target).y));
    }
}

// Strikes just the first target, or the middle ground cell of the other side if there is none. The
// start lies behind the caster's own last column, in the target's row: row 1 gives cell 6 + 1 = 7,
// then 250 further back and 100 lower. The target's row also sets the drawing order.
void KovBattleUnit::chargeAt(const KovBaseSkill& skill, const std::vector<BattleGrid*>& targets) {
    BattleGrid& target = targets.empty() ? cellOf(!bIsSelf, false, kMiddleCell) : *targets.front();
    const Point behind{bIsSelf ? -kChargeStart.x : kChargeStart.x, kChargeStart.y};
    const Point from = pointOf(cellOf(bIsSelf, false, kLastColumn + target.getPos().y)) + behind;
    const Point to = pointOf(target) + Point{0, kChargeStart.y};
    effects().CreateSpecialBullet_ZBKC(scaled(from), scaled(to), bIsSelf, zOnCell(target),
                                       skill.getfActiveBuffTime() / battle().speed());
    land(skill, target, skill.getfActiveBuffTime());
}

// Runs on the unit that is struck, not on the caster. The bullet is its child and so moves along
// with it. Without bullet data nothing is shown, but the caller lands the skill all the same.
void KovBattleUnit::ShowSpecialBullet(const KovBaseSkill& skill) {
    KovBulletSpr* const bullet = KovBulletSpr::create(battle().GetBulletDataFromId(skill.getnBulletId()));
    if (!bullet) return;
    bullet->run(sequence({delay(skill.getfActiveBuffTime()), removeSelf()}));
    addChild(bullet, kBulletOnUnitZ);
}
