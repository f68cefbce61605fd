/*
 * Holds the commander's science skills and talents and brings them in line with the server's
 * messages. A science skill is kept by activation level and family, a talent by type and sort id.
 * A whole list first sets the known places back to unlearned and then applies what was learned; an
 * update applies its entries alone. The templates come from KovSkillManager, which must have its
 * lists before the first message is handled.
 */
#include "Classes/player/skills/CommanderSkills.h"

#include <algorithm>

#include "Classes/framework/data/Lookup.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "character.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

// The place of a skill that no table holds. It has no template, so no question finds it.
constexpr std::pair<int, int> kStray{-1, -1};

// Ids that differ only in their last three digits are one family: 12001 and 12002 both give 12.
static int familyOf(int scienceSkillId) { return scienceSkillId / 1000; }

// --- science skills ---

void CommanderSkills::onSkillEvent(const RuvEntity::CMD_CRT_STC_SKILL& message) {
    const bool isWhole = message.isupdate() == 0;
    // Must come before the loop, as it marks the skills of the table as not learned. Those of a
    // whole list are then learned without a badge, because isWhole is passed on as noBadge.
    if (isWhole) ClearScienceSkill();
    for (const RuvEntity::Skill& learned : message.skill_list()) UpdateScienceSkill(learned.template_id(), isWhole);
    engine::notifications().post("MSG_CMD_PANEL_REFRESH");
}

// What a battle has left of a cooldown stays: the list doesn't tell it.
void CommanderSkills::ClearScienceSkill() {
    const KovSkillManager& templates = *KovSkillManager::sharedInstance();
    scienceSkills_.erase(kStray);
    // Indices start at 1 and follow the order of the template list, while the map is ordered by
    // level and family.
    int index = 0;
    for (const int id : templates.getvTempSkillIdList()) {
        const int level = templates.GetScienceTempSkillFromId(id)->getnActivateLevel();
        // An existing place is used again rather than replaced, so pointers handed out earlier
        // still point to the skill.
        KovScienceSkill& skill = scienceSkills_[{level, familyOf(id)}];
        skill.init(++index, id, false, false);
        skill.setbShowNew(false);
    }
}

// An id that the table lacks costs no known skill its template.
void CommanderSkills::UpdateScienceSkill(int id, bool noBadge) {
    // The id itself must be asked for first, since the search below goes by family: an unlisted
    // 12999 would find the skill of family 12 and overwrite it.
    const bool isKnown = KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(id);
    KovScienceSkill* const skill = isKnown ? GetScienceSkillByTempleteId(id) : nullptr;
    if (skill)
        skill->init(skill->getnSkillIndex(), id, true, noBadge);
    else
        scienceSkills_[kStray].init(-1, id, true, true);
}

KovScienceSkill* CommanderSkills::GetScienceSkillByIndex(int index) {
    for (auto& [place, skill] : scienceSkills_) {
        // The map isn't keyed by index, hence the search. The stray is passed over because its
        // index of -1 is also what getSkillIndexByTemplateId gives for an unknown family, which
        // must find nothing.
        if (place != kStray && skill.getnSkillIndex() == index) return &skill;
    }
    return nullptr;
}

KovScienceSkill* CommanderSkills::GetScienceSkillByTempleteId(int id) {
    return GetScienceSkillByIndex(getSkillIndexByTemplateId(id));
}

int CommanderSkills::getSkillIndexByTemplateId(int id) const {
    for (const auto& [place, skill] : scienceSkills_) {
        if (place.second == familyOf(id)) return skill.getnSkillIndex();
    }
    return -1;
}

// The skills come in the map's order, by activation level and then by family. The pointers lead
// into scienceSkills_, which keeps ownership. The stray has to be ruled out before its template is
// read, as it has none.
std::vector<KovScienceSkill*> CommanderSkills::select(SkillType type, bool (*isMeant)(const KovScienceSkill&)) {
    std::vector<KovScienceSkill*> skills;
    for (auto& [place, skill] : scienceSkills_) {
        if (place != kStray && skill.getpTempSkill()->getnSkillType() == type && isMeant(skill)) {
            skills.push_back(&skill);
        }
    }
    return skills;
}

static bool isForOwnGender(const KovScienceSkill& skill) {
    const KovGender gender = skill.getpTempSkill()->getnGender();
    const CmadBaseCommander* const own = KovProtagonistManager::sharedInstance()->GetCommander()->getpBaseData();
    // As long as the commander has no base data, only skills for both genders pass.
    return gender == KovGender::both || (own && own->getnGender() == gender);
}

static bool isLearned(const KovScienceSkill& skill) { return skill.getbIsActivate(); }

std::vector<KovScienceSkill*> CommanderSkills::GetBaseScienceSkill() { return select(kBase, isForOwnGender); }
std::vector<KovScienceSkill*> CommanderSkills::GetCmadScienceSkill() { return select(kForBattle, isForOwnGender); }
// Being learned is the only condition here; gender isn't asked again.
std::vector<KovScienceSkill*> CommanderSkills::GetCanUseScienceSkill() { return select(kForBattle, isLearned); }

bool CommanderSkills::IsHaveNewSkill() const {
    return std::any_of(scienceSkills_.begin(), scienceSkills_.end(),
                       [](const auto& entry) { return entry.second.getbShowNew(); });
}

void CommanderSkills::ResetAllSkillNonew() {
    for (auto& [place, skill] : scienceSkills_) skill.setbShowNew(false);
    engine::notifications().post("MSG_BATTLE_ResetAllSkillNonewFinish");
}

// --- talents ---

void CommanderSkills::onTalentSkillEvent(const RuvEntity::CMD_CRT_STC_TalentSKILL& message) {
    // The whole list is marked by 2 here, whereas for science skills it is 0.
    constexpr int kWhole = 2;
    // Points and resets are taken from each message, whether it is a whole list or an update.
    nTacticalPoint = message.skillpoint();
    nTacticalAttackPoint = message.attackpoint();
    nTacticalDefensePoint = message.defencepoint();
    nTacticalResetCount = message.resetcount();
    if (message.isupdate() == kWhole) ClearTalentSkill();
    for (const RuvEntity::TalentSkill& talent : message.talentskill_list())
        UpdateTalentSkill(talent.template_id(), true);
    engine::notifications().post("MSG_CMD_PANEL_REFRESH");
}

void CommanderSkills::ClearTalentSkill() {
    // Sets talents back one by one instead of emptying the map, so unlearned ones remain to be
    // shown and pointers to them stay good.
    for (const int id : KovSkillManager::sharedInstance()->getvTalentSkillIdList()) UpdateTalentSkill(id, false);
}

void CommanderSkills::UpdateTalentSkill(int id, bool isKnown) {
    const KovSkillManager& templates = *KovSkillManager::sharedInstance();
    const KovTalentTempSkill* const base = templates.GetTalentTempSkillFromId(id);
    // An unknown id is logged and left out; the caller's loop goes on with the next.
    if (!base) return engine::logWarning("初始化指挥官战术天赋技能失败 模版ID为:%d", id);
    const int index = base->getnSortId();
    // The sort id needs the type beside it: 3 in type 1 and 3 in type 2 are different places. A
    // later id with the same type and sort id takes over the place.
    talents_[{base->getnTalentType(), index}].init(index, id, isKnown, templates.GetTalentMaxLevelByTempId(id));
}

KovTalentSkill* CommanderSkills::GetTalentSkillByIndex(int index, int talentType) {
    return lookUp(talents_, {talentType, index});
}

std::vector<KovTalentSkill*> CommanderSkills::GetCmadTalentSkillByType(int talentType) {
    std::vector<KovTalentSkill*> talents;
    for (auto& [place, talent] : talents_) {
        // Within a type the map is ordered by sort id, so the list comes out sorted.
        if (place.first == talentType) talents.push_back(&talent);
    }
    return talents;
}
