/*
 * Turns table rows into skill templates, one for each level of a skill. The common constructor
 * reads the shared columns and resolves the base skill through `KovSkillManager`, so base skills
 * must be loaded before a template is built. The derived constructors add what soldiers, science
 * skills and talents have of their own.
 */
#include "Classes/player/skills/SkillTemplates.h"

#include <cstdlib>

#include "Classes/player/skills/KovSkillManager.h"
#include "engine/base/Log.h"

SkillTemplate::SkillTemplate(const TableRow& row, const char* iconColumn)
    : nTempSkillId(row.i("Id")),
      nLevel(row.i("Level")),
      sSkillTitle(row.s("Title")),
      sSkillDesc(row.s("Desc")),
      sIconId(row.s(iconColumn)),
      sSSAniName(row.s("SSAniName")),
      sSLAniName(row.s("SLAniName")),
      pBaseSkill(KovSkillManager::sharedInstance()->GetBaseSkillFromId(row.i("BSId"))) {
    // The template is kept all the same, so users have to check `pBaseSkill` for null.
    if (!pBaseSkill) engine::logWarning("基础技能ID错误 错误ID为：%d", row.i("BSId"));
}

KovSoldierTempSkill::KovSoldierTempSkill(const TableRow& row)
    : SkillTemplate(row, "Icon"), vProperties(propertiesIn(row)) {}

KovScienceTempSkill::KovScienceTempSkill(const TableRow& row)
    : SkillTemplate(row, "IconId"),
      nSkillType(row.i("SkillType")),
      nLvUpPoint(row.i("SkillPoint")),
      nLvupCoin(row.i("Coin")),
      nActivateLevel(row.i("ActivateLevel")),
      nUpgradeLevel(row.i("UpgradeLevel")),
      nConEnergy(row.i("ConEnergy")),
      nCoolTime(row.i("CoolTime")),
      nFight(row.i("Fight")),
      nGender(static_cast<KovGender>(row.i("Gender"))) {
    // `CoolTime` is read twice: above as a number, here as a list whose second entry, if there is
    // one, replaces the default 1 of `fPCoolTime`.
    const std::vector<std::string> times = row.list("CoolTime");
    if (times.size() > 1) fPCoolTime = std::strtof(times[1].c_str(), nullptr);
    const std::vector<std::string> lines = row.list("Desc");
    // With two entries the first replaces the whole column stored by the base class; with one,
    // that text stays and `sSkillDescEX` remains empty.
    if (lines.size() > 1) {
        sSkillDesc = lines[0];
        sSkillDescEX = lines[1];
    }
}

KovTalentTempSkill::KovTalentTempSkill(const TableRow& row)
    : SkillTemplate(row, "IconId"),
      nTalentType(row.i("Type")),
      nBSId(row.i("BSId")),
      nNeedAPoint(row.i("NeedAPoint")),
      nNeedASkillId(row.i("NeedASkillId")),
      nArrowLeft(row.i("ArrowLeft")),
      nArrowRight(row.i("ArrowRight")),
      nArrowUp(row.i("ArrowUp")),
      nArrowDown(row.i("ArrowDown")),
      nSortId(row.i("SortId")),
      nTotalPoint(row.i("TotalPoint")) {}
