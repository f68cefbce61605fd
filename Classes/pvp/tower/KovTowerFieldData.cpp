/*
 * Fills the server's half of a field, its status and defenders, and leaves the table's half,
 * places and coins, untouched by resets and updates. It also scales the table's dollars to a
 * commander's level.
 */
#include "Classes/pvp/tower/KovTowerFieldData.h"

#include "Classes/framework/data/Bounded.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "chapter.pb.h"
#include "engine/base/Log.h"

void KovTowerFieldData::ResetFieldData() {
    nStatus = TowerFieldStatus::disable;
    sCommanderName.clear();
    nCommanderLv = nCommanderMaxHp = nCommanderCurHp = nCommanderId = 0;
    vSoldierList.clear();
    vSkills.clear();
}

void KovTowerFieldData::UpdateTowerFieldinfo(const RuvEntity::TowerFieldInfo& info) {
    // Soldiers and skills are appended below, so without this reset a second update would list the
    // defenders twice.
    ResetFieldData();
    nStatus = static_cast<TowerFieldStatus>(info.status());
    sCommanderName = info.commandername();
    nCommanderLv = bounded(info.commanderlevel());
    sCommanderIconId = info.commandericonid();
    nCommanderMaxHp = bounded(info.commandermaxhp());
    nCommanderCurHp = bounded(info.commandercurrenthp());
    nCommanderId = bounded(info.commandertempleteid());
    nCInitType = info.commandertype();
    for (const RuvEntity::SoldierIconInfo& soldier : info.soldiers()) {
        vSoldierList.push_back({bounded(soldier.prototype_id()), bounded(soldier.level()), bounded(soldier.star()),
                                bounded(soldier.quality()), bounded(soldier.maxhp()), bounded(soldier.currenthp())});
    }
    for (const RuvEntity::SkillCDRecord& record : info.skills()) {
        const int id = bounded(record.id());
        // An unknown skill is logged and left out, so each entry of vSkills has a skill to point
        // to.
        if (const KovScienceTempSkill* const skill = KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(id))
            vSkills.push_back({skill, bounded(record.cd())});
        else
            engine::logWarning("a defender has the unknown skill %d", id);
    }
}

// At level 10 the factor is 284 * 10 + 4000 = 6840 percent, so 50 dollars become 3420. The long
// long constants keep the product in 64 bits, and the division drops any fraction.
int towerDollars(int dollars, int level) {
    constexpr long long kPercentALevel = 284, kPercentAtFirst = 4000;
    return bounded(dollars * (kPercentALevel * level + kPercentAtFirst) / 100);
}
