#pragma once
#include <map>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/player/skills/SkillTemplates.h"

// The tables of skills and buffs. The first use reads all but the commander's, which together with them would take too
// long for one step of loading. Look-ups answer null for what no table holds.
class KovSkillManager : public Singleton<KovSkillManager> {
public:
    void initCommanderSkills();  // science skills and talents; once

    const KovBaseSkill* GetBaseSkillFromId(int id) const;
    const KovSkillBaseBuff* GetBaseSkillBuffFromId(int id) const;
    const KovBufferConfig* GetBufferConfigFromId(int bufferType) const;
    const KovSoldierTempSkill* GetSoldierTempSkillFromId(int id) const;
    const KovScienceTempSkill* GetScienceTempSkillFromId(int id) const;
    const KovTalentTempSkill* GetTalentTempSkillFromId(int id) const;  // level 0 is shown as the first
    int GetTalentMaxLevelByTempId(int id) const;                       // -1 for no talent

    // The first id of each science skill, and level 0 of each talent, in the order of their tables.
    KOV_READONLY(std::vector<int>, vTempSkillIdList)
    KOV_READONLY(std::vector<int>, vTalentSkillIdList)

private:
    void begin() override;

    std::map<int, KovBaseSkill> baseSkills_;
    std::map<int, KovSkillBaseBuff> buffs_;
    std::map<int, KovBufferConfig> buffKinds_;
    std::map<int, KovSoldierTempSkill> soldierSkills_;
    std::map<int, KovScienceTempSkill> scienceSkills_;
    std::map<int, KovTalentTempSkill> talents_;
    std::map<int, int> talentLevels_;  // the highest of each talent
};
