#pragma once
#include <map>
#include <utility>
#include <vector>

#include "Classes/player/skills/OwnedSkills.h"

namespace RuvEntity {
class CMD_CRT_STC_SKILL;
class CMD_CRT_STC_TalentSKILL;
}  // namespace RuvEntity

// The science skills and talents of the player's commander, those included that he has yet to learn. Each stays the
// same object however often the server sends it anew.
class CommanderSkills {
public:
    void onSkillEvent(const RuvEntity::CMD_CRT_STC_SKILL& message);
    void onTalentSkillEvent(const RuvEntity::CMD_CRT_STC_TalentSKILL& message);

    // --- science skills, in the order in which levels open them; null for an unknown one ---
    KovScienceSkill* GetScienceSkillByIndex(int index);
    KovScienceSkill* GetScienceSkillByTempleteId(int id);  // of any level of the skill
    int getSkillIndexByTemplateId(int id) const;           // likewise; -1 for an unknown one
    std::vector<KovScienceSkill*> GetBaseScienceSkill();   // that he always has, by his gender
    std::vector<KovScienceSkill*> GetCmadScienceSkill();   // that can be chosen for a battle, by his gender
    std::vector<KovScienceSkill*> GetCanUseScienceSkill();

    bool IsHaveNewSkill() const;
    void ResetAllSkillNonew();

    // --- talents ---
    KovTalentSkill* GetTalentSkillByIndex(int index, int talentType);
    std::vector<KovTalentSkill*> GetCmadTalentSkillByType(int talentType);

    KOV_READONLY(int, nTacticalPoint)  // to spend on talents, and spent on each kind of them
    KOV_READONLY(int, nTacticalAttackPoint)
    KOV_READONLY(int, nTacticalDefensePoint)
    KOV_READONLY(int, nTacticalResetCount)  // today

private:
    enum SkillType { kBase, kForBattle };
    std::vector<KovScienceSkill*> select(SkillType type, bool (*isMeant)(const KovScienceSkill&));
    void ClearScienceSkill();  // none is learned; the records stay
    void UpdateScienceSkill(int id, bool noBadge);
    void ClearTalentSkill();  // likewise
    void UpdateTalentSkill(int id, bool isKnown);

    std::map<std::pair<int, int>, KovScienceSkill> scienceSkills_;  // by the level that opens it, and its family
    std::map<std::pair<int, int>, KovTalentSkill> talents_;         // by type and index
};
