// What happens to a unit: buffs, the hits and healing that they bring, and death.
#include <algorithm>

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/BattleEffects.h"
#include "Classes/battle/units/KovBattleUnit.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "Classes/ui/Place.h"
#include "engine/base/Log.h"

using namespace engine;

constexpr float kFlight = 400, kFlightSeconds = 1.5f, kRetreat = 600, kRetreatSeconds = 3;
constexpr float kFadesFor = 0.25f;  // of its flight, which ends within sight

// --- buffs ---

KovSkillBuff* KovBattleUnit::runningBuff(BuffType type) {
    // Finished buffs stay in the list until the end of SkillBufferFrame, so they must be skipped
    // here. The pointer returned points into the vector and is valid until a buff is added or
    // erased.
    const auto found = std::find_if(buffs_.begin(), buffs_.end(), [type](const KovSkillBuff& buff) {
        return !buff.bIsFinished && typeOf(*buff.pBaseBuff) == type;
    });
    return found == buffs_.end() ? nullptr : &*found;
}

void KovBattleUnit::AddSkillBuffer(int baseBuffId, const KovAttackAttr& attacker) {
    const KovSkillBaseBuff* const base = KovSkillManager::sharedInstance()->GetBaseSkillBuffFromId(baseBuffId);
    // Refuses an unknown buff, a unit that hasn't entered, and any harmful buff while the unit is
    // invincible; a gain still gets through.
    if (!base || !bIsEnterFight_Course || (values_.bIsInvincible && !base->getbGainType())) return;
    // A refreshed type restarts the buff that is running, with the new attacker's values. Other
    // types stack as separate entries.
    KovSkillBuff* const running = isRefreshed(typeOf(*base)) ? runningBuff(typeOf(*base)) : nullptr;
    if (running) return running->RestBuffData(attacker);
    buffs_.push_back({base, attacker});
}

// Starts, runs and ends the buffs in the order in which they came. Finished ones are erased after
// the loop, and nothing called inside it may add to or clear buffs_, since that would invalidate
// the references in use.
void KovBattleUnit::SkillBufferFrame(float seconds) {
    for (KovSkillBuff& buff : buffs_) {
        const KovSkillBaseBuff& base = *buff.pBaseBuff;
        const bool isNew = !std::exchange(buff.bIsBegin, true);
        if (isNew) {
            // Marks are added even for a buff that is spared just below; it is then finished and
            // loses them again in the same pass, which keeps adding and removing paired.
            marks_->AddBufferEffect(base.getsEffectName(), base.gettEAchPoint(), base.getbGainType() != bIsSelf);
            marks_->AddBufferIcon(base.getsIconName());
        }

        const BuffType type = typeOf(base);
        // A stun that has begun must reach its end, even if he changes his armour meanwhile.
        const bool isSpared = (isNew || isRepeated(type)) && spares(type, kind_->getnArmorType());
        if (isSpared || (isGiant() && disables(type)))
            buff.bIsFinished = true;
        else if (isRepeated(type))
            runRepeatedBuff(buff);
        else if (changesForm(type) ? isCommander() : isKnown(type))
            runLastingBuff(buff);
        // Time is added after the buff has run, so that a new lasting buff is still within
        // kInstant when runLastingBuff first sees it.
        buff.fFrameIndex += seconds * battle().speed();

        if (!buff.bIsFinished) continue;
        marks_->RemoveBufferEffect(base.getsEffectName());
        marks_->RemoveBufferIcon(base.getsIconName());
    }
    const auto isFinished = [](const KovSkillBuff& buff) { return buff.bIsFinished; };
    buffs_.erase(std::remove_if(buffs_.begin(), buffs_.end(), isFinished), buffs_.end());
}

// A count of 1 acts at once and is finished. A higher count acts after each interval: 3 times
// every 2 seconds means at about 2, 4 and 6 seconds, and the buff ends in the pass after the last
// act.
void KovBattleUnit::runRepeatedBuff(KovSkillBuff& buff) {
    const int count = buff.pBaseBuff->getnActiveCount();
    if (count == 1) act(buff);
    buff.bIsFinished = count == 1 || buff.nActivedCount >= count;
    if (buff.bIsFinished || !hasPassed(buff.fFrameIndex, buff.pBaseBuff->getfActiveDisTime())) return;
    act(buff);
    buff.fFrameIndex = 0;
    ++buff.nActivedCount;
}

// Does its work twice: it applies the change at the start and takes it back when the duration has
// passed. The passes in between do nothing.
void KovBattleUnit::runLastingBuff(KovSkillBuff& buff) {
    const KovSkillBaseBuff& base = *buff.pBaseBuff;
    const bool starts = buff.fFrameIndex <= kInstant;
    if (!starts && !hasPassed(buff.fFrameIndex, base.getfBuffDurTime())) return;
    applyLastingBuff(base, starts, unbuffed_, values_);
    buff.bIsFinished = !starts;
    // A dead commander doesn't change his form any more.
    if (buff.bIsFinished && changesForm(typeOf(base)) && !bIsDead) ChangeCommanderStatus(typeOf(base));
}

void KovBattleUnit::act(const KovSkillBuff& buff) {
    const KovSkillBaseBuff& base = *buff.pBaseBuff;
    const Strike strike{base.getfBuffArg1(), whole(base.getfBuffArg2()), buff.str_Attr};
    const BuffType type = plainType(typeOf(base));
    if (type == BuffType::heal) return ResumeHP(strike.rate, strike.add);
    // Whatever is neither healing, bullet nor shell counts as an energy hit.
    FinalHurt(type == BuffType::bullet  ? BulletHurt(strike)
              : type == BuffType::shell ? RuvHurt(strike)
                                        : EnergyHurt(strike),
              strike.attacker.nDBId);
}

// --- hits and healing ---

Hit KovBattleUnit::BulletHurt(const Strike& strike) const {
    return weaponHit(Weapon::bullet, strike, values_, kind_->getnArmorType(), battle().random());
}

Hit KovBattleUnit::RuvHurt(const Strike& strike) const {
    return weaponHit(Weapon::shell, strike, values_, kind_->getnArmorType(), battle().random());
}

Hit KovBattleUnit::EnergyHurt(const Strike& strike) const { return energyHit(strike, values_, battle().random()); }

// Takes a hit from the tally through the shield to health and death. The attacker may have left
// the battle by now; then the tally and onKill are skipped.
void KovBattleUnit::FinalHurt(const Hit& hit, int attackerDBId) {
    KovBattleUnit* const attacker = battle().GetUnitFromDBId(attackerDBId);
    if (attacker) {
        KovUnitData& tally = attacker->record();
        // The whole hit is tallied, before shield and remaining health: 100 damage against 30
        // health counts as 100. The sum is made in double so that it can't overflow an int.
        tally.setnBattleHurt(whole(static_cast<double>(tally.getnBattleHurt()) + hit.damage));
        tally.setnMaxHurt(std::max(tally.getnMaxHurt(), hit.damage));
    }
    if (hit.kind == NumberKind::miss) logInfo("闪避了...");
    if (hit.damage == 0) return showNumber(0, NumberKind::miss, false);

    // Must be read before healthLostTo, which uses up the shield in values_.
    const bool wasShielded = values_.nAbsorbHurtValue > 0;
    const int loss = healthLostTo(hit.damage, values_);
    // A hit that the shield takes in full shows no number.
    if (loss > 0 || !wasShielded) showNumber(-loss, hit.kind, hit.isCritical);
    KovSkillBuff* const shield = wasShielded && values_.nAbsorbHurtValue == 0 ? runningBuff(BuffType::shield) : nullptr;
    // The shield is used up, so its time is set to its full duration and runLastingBuff ends it
    // the next time it runs.
    if (shield) shield->fFrameIndex = shield->pBaseBuff->getfBuffDurTime();
    if (loss == 0) return;
    // Stops a second hit from running UnitDead and onKill again.
    if (bIsDead) return logInfo("重复伤害， 战斗单位已死～～～");

    values_.nHp = std::max(values_.nHp - loss, 0);
    figure_->UpdateBloodRect(health(), true);
    if (values_.nHp == 0) {
        UnitDead();
        if (attacker) attacker->onKill();
    } else if (knocksBack(loss, values_.nMaxHp, battle().getfEnergyReducePreHpHurt())) {
        knockBack(progress_, battle().getnEnergyReducePoint());
        figure_->flinch();
    }
}

void KovBattleUnit::ResumeHP(float share, int flat) {
    if (bIsDead) return;
    const int healing = healingOf(share, flat, values_.nMaxHp);
    // Health stops at the maximum, but the number shows the full healing: 20 points at 95 of 100
    // give 100 and show 20.
    values_.nHp = std::min(values_.nHp + healing, values_.nMaxHp);
    figure_->UpdateBloodRect(health(), false);
    showNumber(healing, NumberKind::heal, false);
}

void KovBattleUnit::showNumber(int value, NumberKind kind, bool isCritical) const {
    const KovBUModelData& model = figure_->model();
    // Moves from the node's anchor down to the figure's lower edge: with a height of 200 and an
    // anchor at 0.5, that is 100 below its position.
    const Point at = position() - Point{0, model.getsModelSize().height * model.gettAnPoint().y};
    battle().stage().effects().CreateBloodOrText(at, value, kind, isCritical);
}

// --- death ---

void KovBattleUnit::UnitDead() {
    logInfo("单位死亡， ID 为 %d", nDBId);
    // Sets bIsDead before the cell is emptied and onDeath runs, so both already deal with a dead
    // unit.
    leaveField(kFlight, kFlightSeconds);
    cell_->setpBattleUnit(nullptr);
    onDeath();
    if (!bIsSelf && !isTutorial(battle().getnBattleType())) battle().stage().UpdateMoneyUILabel();
}

void KovBattleUnit::UnitTowerTimeOutDead() {
    leaveField(kRetreat, kRetreatSeconds);
    // UnitDead can't clear the buffs like this, because it is reached from inside
    // SkillBufferFrame's loop over them.
    RemoveAllBuffer();
}

// The unarmoured run away, and machines blow up where they stand.
void KovBattleUnit::leaveField(float distance, float seconds) {
    bIsDead = true;
    // Pending timers hold this unit, and an old glide would work against the flight, so both end
    // first.
    battle().clock().cancelAll(this);
    stopAllActions();
    marks_->setVisible(false);
    figure_->play("dead", true);
    if (kind_->getnArmorType() != kUnarmoured) return MachineDeadEffect();
    const float length = seconds / battle().speed();
    figure_->turnAround();
    run(moveBy(length, scaled(Point{bIsSelf ? -distance : distance, 0})));
    // Runs beside the move: 1.5 seconds at speed 1 become 1.125 of waiting and 0.375 of fading,
    // and then the node removes itself.
    run(sequence({delay(length * (1 - kFadesFor)), fadeOut(length * kFadesFor), removeSelf()}));
}

// There is no flight here and the node isn't removed; the stage's effects receive the unit itself.
void KovBattleUnit::MachineDeadEffect() {
    KovSoundManager::sharedInstance()->PlaySoundEffect(BattleSound::kMachineBursts);
    battle().stage().effects().onMachineDeadEffect(*this);
}
