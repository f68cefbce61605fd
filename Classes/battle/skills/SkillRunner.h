#pragma once
#include <vector>

#include "Classes/battle/skills/KovSEWorkData.h"
#include "Classes/battle/skills/KovSkillAction.h"
#include "Classes/framework/data/Property.h"

// The skills of one battle that are being cast or are on their way. A unit casts one at a time: a special skill takes
// the place of the running one, and a normal one is dropped.
class SkillRunner {
public:
    void AddSkillActionToRunning(const SkillTemplate& skill, int casterDbId, CastKind kind);
    void AddSEffectToList(const KovSEWorkData& effect) { effects_.push_back(effect); }
    void FrameUpdate(float seconds);
    void ClearAllActions();

    bool bringsChangeOfForm(int casterDbId) const;

    KOV_PROPERTY(float, fPublicCoolTime)  // real seconds until the player may cast again

private:
    std::vector<KovSkillAction> actions_;
    std::vector<KovSEWorkData> effects_;
};
