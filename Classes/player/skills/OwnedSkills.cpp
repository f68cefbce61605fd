/*
 * Fills the skill records of soldiers and the commander from template ids, which `KovSkillManager`
 * resolves. The same `init` serves new records and refills, so the template pointers of an earlier
 * call are replaced even when a look-up fails. An unknown id is logged and leaves a null template.
 */
#include "Classes/player/skills/OwnedSkills.h"

#include "Classes/player/skills/KovSkillManager.h"
#include "engine/base/Log.h"

void KovSoldierSkill::init(int index, int templateId, bool isActivated) {
    nSkillIndex = index;
    bIsActivate = isActivated;
    pTempSkill = KovSkillManager::sharedInstance()->GetSoldierTempSkillFromId(templateId);
    if (!pTempSkill) engine::logWarning("初始化兵种技能失败 模版ID为:%d", templateId);
}

void KovScienceSkill::init(int index, int templateId, bool isActivated, bool noBadge) {
    const KovSkillManager& skills = *KovSkillManager::sharedInstance();
    nSkillIndex = index;
    // Compares with the state before this call, so it has to precede the assignment below. A mark
    // that is already set stays.
    if (isActivated && !bIsActivate && !noBadge) bShowNew = true;
    bIsActivate = isActivated;
    pTempSkill = skills.GetScienceTempSkillFromId(templateId);
    pNextTempSkill = nullptr;
    if (!pTempSkill) return engine::logWarning("初始化指挥官科技技能失败 模版ID为:%d", templateId);
    // 3002 at level 2 looks for 3003.
    pNextTempSkill = skills.GetScienceTempSkillFromId(templateId / 1000 * 1000 + pTempSkill->getnLevel() + 1);
}

void KovTalentSkill::init(int index, int templateId, bool isActivated, int maxLevel) {
    const KovSkillManager& skills = *KovSkillManager::sharedInstance();
    nSkillIndex = index;
    bIsActivate = isActivated;
    nMaxLevel = maxLevel;
    bIsZero = templateId % 10 == 0;
    pTempSkill = skills.GetTalentTempSkillFromId(templateId);
    pNextTempSkill = pPreTempSkill = nullptr;
    if (!pTempSkill) return engine::logWarning("初始化指挥官战术天赋技能失败 模版ID为:%d", templateId);
    // For 1010 the template is already that of 1011, so level 0 is put in its place: the next is
    // 1011, while for 1013 it is 1014.
    const int level = bIsZero ? 0 : pTempSkill->getnLevel();
    pNextTempSkill = skills.GetTalentTempSkillFromId(templateId / 10 * 10 + level + 1);
    pPreTempSkill = skills.GetTalentTempSkillFromId(pTempSkill->getnNeedASkillId());
}
