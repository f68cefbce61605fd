/*
 * Reads the battle's tables and settings once and then answers look-ups by id. Each row becomes a
 * record in a map, and an attack axis is also linked to its skills while it is read, so
 * KovSkillManager must be able to find them before loadTables runs. Look-ups hand out pointers to
 * const records, which stay the property of these tables.
 */
#include "Classes/battle/BattleTables.h"

#include <cstdlib>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/text/TextHelpers.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "engine/base/Log.h"

using namespace engine;

KovBulletTempData::KovBulletTempData(const TableRow& row)
    : nTempleteId(row.i("Id")),
      nBulletId(row.i("BulletId")),
      nFireAniId(row.i("FireAniId")),
      tBulletAchP(row.point("AchP1")),
      tFireAchP(row.point("AchP2")),
      nSoundEffectId(row.i("SoundEffectId")) {}

// The PNG column holds a bare name: "advice" becomes Image/BattleUI/advice.png.
KOVFailureData::KOVFailureData(const TableRow& row)
    : nId(row.i("Id")),
      sTitle(row.s("Title")),
      sPNG("Image/BattleUI/" + row.s("PNG") + ".png"),
      sContent(row.s("Content")) {}

KovTechStepData::KovTechStepData(const TableRow& row)
    : nId(row.i("Id")),
      sText1(row.s("Text_1")),
      sText2(row.s("Text_2")),
      sText3(row.s("Text_3")),
      sClickText(row.s("ClickText")) {}

static const KovSoldierTempSkill* soldierSkill(int id) {
    return KovSkillManager::sharedInstance()->GetSoldierTempSkillFromId(id);
}

// A missing skill is logged with the ids of the axis and the skill, but the null still goes into
// the axis. Whoever uses a normal attack must be ready for it.
static const KovSoldierTempSkill* normalAttack(const TableRow& row, const char* column) {
    const KovSoldierTempSkill* const skill = soldierSkill(row.i(column));
    if (!skill) logWarning("attack axis %d: there is no skill %d", row.i("Id"), row.i(column));
    return skill;
}

// Groups of skills beyond the last energy have no time to come at, and are left out.
static KovAttackAxis readAxis(const TableRow& row) {
    // Energies and groups are paired by position. With energies 30 and 60 and the groups 1*2, 3
    // and 4, the axis gets skills 1 and 2 at 30 and skill 3 at 60, while 4 is dropped. Energies
    // without a group are dropped as well.
    const std::vector<int> energies = row.numbers("EnergyPoints");
    std::vector<std::string> groups = row.list("BindSkillsId");
    std::vector<KovAxisPoint> points;
    for (size_t i = 0; i < groups.size() && i < energies.size(); ++i) {
        points.push_back({energies[i], {}});
        for (const std::string& id : getCmdParts(groups[i], '*')) {
            // An unknown skill is skipped without a warning. Its point stays, with fewer skills or
            // none, so the energies of the others do not shift.
            if (const auto* skill = soldierSkill(std::atoi(id.c_str()))) points.back().vSpecialSkills.push_back(skill);
        }
    }
    // Only a warning: the axis is stored all the same, with its normal attacks and an empty list
    // of points.
    if (points.empty()) logWarning("攻击轴节点配置错误， 节点Id为: %d", row.i("Id"));

    KovAttackAxis axis;
    axis.setnTempleteId(row.i("Id"));
    axis.setpNorLandSkill(normalAttack(row, "NorLandSkill"));
    axis.setpNorSkySkill(normalAttack(row, "NorSkySkill"));
    axis.setvAxisPoints(std::move(points));
    return axis;
}

// Works for any record that can be built from a row. When two rows share an Id the later one wins,
// and insert_or_assign, unlike operator[], does not ask the record for a default constructor.
template <class Record>
static void load(std::map<int, Record>& records, const char* table) {
    for (const TableRow& row : Table(table)) records.insert_or_assign(row.i("Id"), Record(row));
}

void BattleTables::loadTables() {
    // Axes go through readAxis, as they are put together with setters and not by a constructor
    // that takes a row.
    for (const TableRow& row : Table("Battle_AttackAxis")) axes_.insert_or_assign(row.i("Id"), readAxis(row));
    load(bullets_, "Battle_BulletConfig");
    load(failures_, "BattleField_Failure");
    load(techSteps_, "Course_TechStep");
    readSettings();
}

void BattleTables::readSettings() {
    const auto setting = [](const char* name) { return KovJsonManager::getGlobalConfig(name); };
    // A speed of 0 or less counts as 1, so that a bad setting can neither stop the battle nor turn
    // its time back. The other settings are taken as they are.
    const auto speed = [&](const char* name) { return setting(name).f() > 0 ? setting(name).f() : 1; };
    nEnergyGrowSpeed = setting("Battle_EnergyGrowSpeed").i();
    nPvpEnergySecondUp = setting("Battle_PvpEnergySecondUp").i();
    fEnergyReducePreHpHurt = setting("Battle_EnergyReducePreHpHurt").f();
    nEnergyReducePoint = setting("Battle_EnergyReducePoint").i();
    nCKResumeEnergy = setting("Battle_CKResumeEnergy").i();
    nBAOpenLevel = setting("Battle_AutoOpenLevel").i();
    nBAOpenVIPLevel = setting("Battle_AutoOpenVIPLevel").i();
    nCanSetSpeedLv = setting("SetBattleSpeedLevel").i();
    fBattleInitSpeed = speed("BattleInitSpeed");
    fBattleAddSpeed = speed("BattleAddSpeed");
}

const KovAttackAxis* BattleTables::GetAttackAxisFromId(int id) const { return lookUp(axes_, id); }
const KovBulletTempData* BattleTables::GetBulletDataFromId(int id) const { return lookUp(bullets_, id); }
const KovTechStepData* BattleTables::GetTechDataFromId(int id) const { return lookUp(techSteps_, id); }
const KOVFailureData* BattleTables::getFailureDataById(int id) const { return lookUp(failures_, id); }
