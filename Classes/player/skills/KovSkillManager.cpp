/*
 * Reads the skill tables into maps keyed by id and answers look-ups in them. Map entries keep
 * their addresses, so a pointer handed out stays good while more rows are added. Soldier and
 * commander templates fetch their base skill while they are being built, hence `begin` reads the
 * base skills ahead of both.
 */
#include "Classes/player/skills/KovSkillManager.h"

#include <algorithm>
#include <set>

#include "Classes/framework/data/Lookup.h"

// The last row with an id wins.
template <class Record>
static void load(std::map<int, Record>& records, const char* table, const char* key = "Id") {
    for (const TableRow& row : Table(table)) records.insert_or_assign(row.i(key), Record(row));
}

void KovSkillManager::begin() {
    load(buffs_, "Skill_BaseBuffer");
    load(baseSkills_, "Skill_BaseSkill");  // those below point to these
    load(buffKinds_, "Skill_BufferConfig", "BufferType");
    load(soldierSkills_, "Solr_SoldierSkillConfig");
}

void KovSkillManager::initCommanderSkills() {
    // Levels of one skill share id / 1000: rows 3001, 3002 and 4001 put 3001 and 4001 on the list.
    // The set lasts for one call, so a second call would list them again.
    std::set<int> skills;
    for (const TableRow& row : Table("Cmad_CommanderSkillConfig")) {
        const int id = row.i("Id");
        scienceSkills_.insert_or_assign(id, KovScienceTempSkill(row));
        if (skills.insert(id / 1000).second) vTempSkillIdList.push_back(id);
    }
    for (const TableRow& row : Table("Cmad_TalentSkill")) {
        const int id = row.i("Id");
        talents_.insert_or_assign(id, KovTalentTempSkill(row));
        // Id 1013 is level 3 of talent 101. Later rows can only raise the level, and the list gets
        // 1010, which needs no row of its own.
        const auto [highest, isNew] = talentLevels_.try_emplace(id / 10, id % 10);
        highest->second = std::max(highest->second, id % 10);
        if (isNew) vTalentSkillIdList.push_back(id / 10 * 10);
    }
}

const KovBaseSkill* KovSkillManager::GetBaseSkillFromId(int id) const { return lookUp(baseSkills_, id); }
const KovSkillBaseBuff* KovSkillManager::GetBaseSkillBuffFromId(int id) const { return lookUp(buffs_, id); }
const KovBufferConfig* KovSkillManager::GetBufferConfigFromId(int bufferType) const {
    return lookUp(buffKinds_, bufferType);
}
const KovSoldierTempSkill* KovSkillManager::GetSoldierTempSkillFromId(int id) const {
    return lookUp(soldierSkills_, id);
}
const KovScienceTempSkill* KovSkillManager::GetScienceTempSkillFromId(int id) const {
    return lookUp(scienceSkills_, id);
}
const KovTalentTempSkill* KovSkillManager::GetTalentTempSkillFromId(int id) const {
    // 1010 finds the row of 1011; `KovTalentSkill` keeps the two apart with `bIsZero`.
    return lookUp(talents_, id % 10 == 0 ? id + 1 : id);
}
int KovSkillManager::GetTalentMaxLevelByTempId(int id) const { return lookUp(talentLevels_, id / 10, -1); }
