/*
 * Keeps the running casts and the effects in flight, and moves both on with each skill frame. A
 * cast enters through AddSkillActionToRunning, its releases become effects, and whatever reports
 * itself finished is dropped at the end of the same walk. The two lists are independent: replacing
 * a cast leaves its earlier effects flying.
 */
#include "Classes/battle/skills/SkillRunner.h"

#include <algorithm>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/units/KovBattleUnit.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "engine/base/Log.h"

// Not to be called from within an action's Update, since erasing or adding here would upset the
// walk in advance.
void SkillRunner::AddSkillActionToRunning(const SkillTemplate& skill, int casterDbId, CastKind kind) {
    constexpr int kSpecial = 1;
    const KovBattleUnit* const caster = battle().GetUnitFromDBId(casterDbId);
    if (!caster) return engine::logInfo("Error:技能无释放目标...");
    if (!skill.getpBaseSkill()) return;
    const auto running = std::find_if(actions_.begin(), actions_.end(), [=](const KovSkillAction& action) {
        return action.getnFreeUnitID() == casterDbId;
    });
    if (running != actions_.end()) {
        if (skill.getpBaseSkill()->getnBaseSkillType() != kSpecial)
            return engine::logInfo("新的普通技能，那么就忽略...");
        // A special skill also displaces another special one.
        actions_.erase(running);
    }
    actions_.emplace_back(skill, *caster, kind);
}

// Actions add effects, and effects add buffs: neither list changes while it is walked.
template <class Step>
static void advance(std::vector<Step>& list, float seconds) {
    for (Step& step : list) step.Update(seconds);
    list.erase(std::remove_if(list.begin(), list.end(), std::mem_fn(&Step::isFinished)), list.end());
}

void SkillRunner::FrameUpdate(float seconds) {
    // Stops at 0 instead of going below it, and ignores the battle speed.
    fPublicCoolTime = hasPassed(seconds, fPublicCoolTime) ? 0 : fPublicCoolTime - seconds;
    // Actions go first, so an effect released in this frame already gets this frame's time.
    advance(actions_, seconds);
    advance(effects_, seconds);
}

void SkillRunner::ClearAllActions() {
    actions_.clear();
    effects_.clear();
}

static bool changesForm(const KovBaseSkill& skill) {
    return std::any_of(skill.getvBufferIdList().begin(), skill.getvBufferIdList().end(), [](int id) {
        const KovSkillBaseBuff* const buff = KovSkillManager::sharedInstance()->GetBaseSkillBuffFromId(id);
        // Ids without a known buff are passed over.
        return buff && changesForm(typeOf(*buff));
    });
}

// Looks at both lists, because a change of form may still be in flight when its cast has ended.
bool SkillRunner::bringsChangeOfForm(int casterDbId) const {
    for (const KovSkillAction& action : actions_) {
        if (action.getnFreeUnitID() == casterDbId && changesForm(action.getpBaseASkill())) return true;
    }
    return std::any_of(effects_.begin(), effects_.end(), [=](const KovSEWorkData& effect) {
        return effect.getstr_Attr().nDBId == casterDbId && changesForm(effect.getpBaseSkill());
    });
}
