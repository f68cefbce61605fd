#pragma once
#include "Classes/player/skills/SkillTemplates.h"

// The skills that a soldier or the player's commander has, or could have. `init` also refills a known one; without a
// template it is no skill and has to be passed over.

class KovSoldierSkill {
public:
    void init(int index, int templateId, bool isActivated);

    KOV_PROPERTY(bool, bIsActivate)
    KOV_READONLY(int, nSkillIndex)
    KOV_READONLY(const KovSoldierTempSkill*, pTempSkill)
};

class KovScienceSkill {
public:
    // A skill that becomes active shows that it is new, unless that is old news.
    void init(int index, int templateId, bool isActivated, bool noBadge);

    KOV_READONLY(int, nSkillIndex)
    KOV_READONLY(bool, bIsActivate)
    KOV_READONLY(const KovScienceTempSkill*, pTempSkill)
    KOV_READONLY(const KovScienceTempSkill*, pNextTempSkill)  // null at the highest level
    KOV_PROPERTY(int, nCurCD)                                 // seconds left over from the last battle
    KOV_PROPERTY(bool, bShowNew)
};

class KovTalentSkill {
public:
    void init(int index, int templateId, bool isActivated, int maxLevel);

    KOV_READONLY(bool, bIsZero, true)  // not learned: the template is that of the first level
    KOV_READONLY(int, nSkillIndex)
    KOV_READONLY(bool, bIsActivate)
    KOV_READONLY(int, nMaxLevel)
    KOV_READONLY(const KovTalentTempSkill*, pTempSkill)
    KOV_READONLY(const KovTalentTempSkill*, pNextTempSkill)
    KOV_READONLY(const KovTalentTempSkill*, pPreTempSkill)  // that has to be learned before
};
