// A commander's casts, and how he chooses them when the player doesn't.
#include <algorithm>

#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

// He waits a little longer than his buttons, so that they are ready when he asks them.
constexpr float kMargin = 0.2f, kSpecialMargin = 0.4f;

// Subtracting float steps can leave a tiny rest, so anything up to kInstant counts as run out.
static bool isReady(const KovPvpSkillData& slot) { return slot.fCurCD <= kInstant; }

static void restart(KovPvpSkillData& slot) {
    slot.fCurCD = static_cast<float>(slot.pSTempSkill->getnCoolTime()) + kMargin;
}

void KovCommanderUnit::chooseSkills(KovCommander& commander) {
    const BattleType type = battle().getnBattleType();
    const bool isTower = type == BattleType::tower;
    const auto slotFor = [isTower](const KovScienceTempSkill* skill, int coolDown) {
        // In the tower a skill starts with the cool-down handed over with it; elsewhere it is
        // ready at once.
        return KovPvpSkillData{skill, isTower ? static_cast<float>(coolDown) : 0};
    };
    if (!isOwn()) {
        if (type != BattleType::arena && !isTower) return;
        for (const RCTempSSkill& known : commander.getvRivalTempSkills())
            vPvpSkills.push_back(slotFor(known.skill, known.cooldown));
        return;
    }

    if (type == BattleType::monster || isTutorial(type)) return;
    for (const RCTempSSkill& chosen : battle().ownSkills())
        (type == BattleType::arena ? vPvpSkills : vABSkills).push_back(slotFor(chosen.skill, chosen.cooldown));
    const KovScienceTempSkill* const special =
        KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(getpCommanderBaseData()->getnSkillId());
    // His level is compared here and not again at the cast: with 20 needed, a commander of level
    // 19 has no form skill to cast in automatic mode.
    if (type != BattleType::arena && special && commander.getnLevel() >= special->getnActivateLevel())
        pABSpcSkill = {special};
}

std::vector<SkillCoolDown> KovCommanderUnit::coolDowns() const {
    std::vector<SkillCoolDown> list;
    for (const KovPvpSkillData& slot : vPvpSkills)
        list.push_back({slot.pSTempSkill->getnTempSkillId(), std::max(whole(slot.fCurCD), 0)});
    return list;
}

// --- casting ---

void KovCommanderUnit::castScienceSkill(const KovScienceTempSkill& skill) {
    // The caller compares the energy first, as castInTurn does, since gainEnergy stops at 0 and
    // the cast goes on regardless.
    gainEnergy(-skill.getnConEnergy());
    ShowFSSkillEffect(skill, true);
    battle().skills().AddSkillActionToRunning(skill, getnDBId(), CastKind::instant);
}

void KovCommanderUnit::castFormSkill(const KovScienceTempSkill& skill) {
    ShowFSSkillEffect(skill, false);
    battle().skills().AddSkillActionToRunning(skill, getnDBId(), CastKind::animated);
}

void KovCommanderUnit::ShowFSSkillEffect(const KovScienceTempSkill& skill, bool byScene) {
    if (!byScene) return showAtFeet("CFSkillEffect", battle().speed());
    // A skill without a base skill gets a close-up of no length. Otherwise 3 s at speed 2 become
    // 1.5 s.
    const float seconds = skill.getpBaseSkill() ? skill.getpBaseSkill()->getfSkillActiveTime() : 0;
    battle().stage().onCommanderFreeSkill(*this, seconds / battle().speed(), skill.getsSLAniName());
}

// --- by himself ---

void KovCommanderUnit::SetABSkillsCD(bool isSpecial, int tempSkillId, float seconds) {
    if (isSpecial) {
        if (pABSpcSkill) pABSpcSkill->fCurCD = seconds;
        return;
    }
    const auto isMeant = [=](const KovPvpSkillData& slot) {
        return slot.pSTempSkill->getnTempSkillId() == tempSkillId;
    };
    const auto slot = std::find_if(vABSkills.begin(), vABSkills.end(), isMeant);
    if (slot != vABSkills.end()) slot->fCurCD = seconds;
}

void KovCommanderUnit::SetAutoMode(bool isOn) {
    bIsAutoBattle = isOn && isOwn();
    // His turn starts at the first skill that is ready: cool-downs of 5, 0 and 0 give index 1. If
    // none is ready, the index stays where it was.
    const auto ready = std::find_if(vABSkills.begin(), vABSkills.end(), isReady);
    if (!bIsAutoBattle || ready == vABSkills.end()) return;
    nAutoFreeSkillIndex = static_cast<size_t>(ready - vABSkills.begin());
    battle().stage().UpdateAutoFreeSkillTitle(static_cast<int>(nAutoFreeSkillIndex));
}

void KovCommanderUnit::CommanderFrame(float seconds) {
    // This comes before the counting, so while either of these holds his cool-downs stand still as
    // well.
    if (values_.bIsSilence || values_.bIsVertigo) return;
    if (!bIsAIRunning && !(bIsAutoBattle && battle().mayCast())) return;
    const float passed = seconds * battle().speed();
    // Tiny rests become exactly 0, since castInTurn and mayAttack compare with 0.
    fPCDTime = fPCDTime - passed > kInstant ? fPCDTime - passed : 0;
    if (bIsAIRunning) return castInTurn(vPvpSkills, passed);

    // His form's skill waits neither for energy nor for the others.
    if (pABSpcSkill && (pABSpcSkill->fCurCD -= passed, isReady(*pABSpcSkill))) {
        restart(*pABSpcSkill);
        // The public wait is set too, so the skills that go in turn are held back after this one.
        fPCDTime = pABSpcSkill->pSTempSkill->getfPCoolTime() + kSpecialMargin;
        return notifications().post("MSG_BATTLE_FreeSpcSkill");
    }
    castInTurn(vABSkills, passed);
}

// A skill whose turn has come waits for its energy, and the others wait behind it.
void KovCommanderUnit::castInTurn(std::vector<KovPvpSkillData>& slots, float seconds) {
    for (size_t i = 0; i < slots.size(); ++i) {
        KovPvpSkillData& slot = slots[i];
        const KovScienceTempSkill& skill = *slot.pSTempSkill;
        slot.fCurCD = std::max(slot.fCurCD - seconds, 0.0f);
        // The other slots just count down; the one whose turn it is can go further. A cast sets
        // fPCDTime above 0, which keeps the next slot from casting in the same pass.
        if (i != nAutoFreeSkillIndex || !isReady(slot) || fPCDTime > 0 || nCurEnergy < skill.getnConEnergy()) continue;

        // The wait starts with the decision, not with the cast: outside the fighting a rival's
        // slot starts its cool-down over and keeps its turn.
        restart(slot);
        fPCDTime = skill.getfPCoolTime() + kMargin;
        if (!isOwn() && !battle().isFighting()) return;
        // After the last slot comes the first: of three, 2 is followed by (2 + 1) % 3 = 0.
        nAutoFreeSkillIndex = (i + 1) % slots.size();
        if (isOwn()) {
            notifications().post("MSG_BATTLE_FreeSkill", Value::create(skill.getnTempSkillId()));
            battle().stage().UpdateAutoFreeSkillTitle(static_cast<int>(nAutoFreeSkillIndex));
        } else {
            castScienceSkill(skill);
        }
    }
}
