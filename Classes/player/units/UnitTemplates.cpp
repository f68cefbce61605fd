/*
 * Turns table rows into the templates of traits, growth, commanders and soldiers. The shared part
 * of a commander or soldier is built first by UnitTemplate, which also resolves the traits through
 * propertiesIn. That asks KovProtagonistManager for them, so the manager must already hold the
 * traits when a unit's row is read.
 */
#include "Classes/player/units/UnitTemplates.h"

#include "Classes/player/KovProtagonistManager.h"

KovProperty::KovProperty(const TableRow& row)
    : nId(row.i("Id")), sTitle(row.s("Title")), sDesc(row.s("Desc")), nRow(row.i("Row")) {}

// Keeps the order of the row. The pointers belong to the manager's table, so a template that
// stores them must not outlive it.
std::vector<const KovProperty*> propertiesIn(const TableRow& row) {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    std::vector<const KovProperty*> properties;
    for (int id : row.numbers("Property", ',')) {
        if (const KovProperty* property = player.getPropertyById(id)) properties.push_back(property);
    }
    return properties;
}

// The column names differ from the members: DF_Q is the unit's own armour and goes to ArmorPentQf,
// while BDF_Q goes to nArmorPenetQf.
KovUnitBaseData::KovUnitBaseData(const TableRow& row)
    : nId(row.i("Id")),
      nHpQf(row.i("HP_Q")),
      ArmorPentQf(row.i("DF_Q")),
      nAttackQf(row.i("ATT_Q")),
      nCritQf(row.i("CRT_Q")),
      nDodgeQf(row.i("EVD_Q")),
      nHitsQf(row.i("HRA_Q")),
      nBloodUpQf(row.i("RHP_Q")),
      nArmorPenetQf(row.i("BDF_Q")) {}

UnitTemplate::UnitTemplate(const TableRow& row)
    : sName(row.s("Name")),
      sIcon(row.s("Icon")),
      nAbilityId(row.i("AbilityId")),
      nSpace(row.i("Space")),
      nAttackSpace(row.i("AttackSpace")),
      nSpaceArgu(row.i("SpaceArgu")),
      nArmorType(row.i("DfType")),
      nSkeletonArgId(row.i("SkeletonArg")),
      sSkeletonId(row.s("SkeletonId")),
      nAttackAxisId(row.i("AttackAxisId")),
      vProperties(propertiesIn(row)) {}

CmadBaseCommander::CmadBaseCommander(const TableRow& row)
    : UnitTemplate(row),
      nCmadId(row.i("Id")),
      nSkillId(row.i("SkillId")),
      nMaxEnergy(row.i("MaxEnergy")),
      nRBoEnergy(row.i("RBoEnergy")),
      nREnergy(row.i("REnergy")),
      nChangeAreaId(row.i("ChangeArea")),
      nChangeAttrId(row.i("ChangeAttr")),
      nGender(static_cast<KovGender>(row.i("Gender"))) {}

SolrBaseSoldier::SolrBaseSoldier(const TableRow& row)
    : UnitTemplate(row),
      nSoldierId(row.i("Id")),
      nType(row.i("Type")),
      nLevel(row.i("Level")),
      nSrcQuality(row.i("Quality")),
      nMaxQuality(row.i("MaxQuality")),
      nSrcStar(row.i("Star")),
      sSkillId(row.numbers("SkillId")),
      sIntroduction(row.s("Introduction")),
      sJoke(row.s("Joke")),
      sRetired(row.s("Retired")),
      nHide(row.i("Hide")) {
    // The base class has already read the icon's name, so only the ending is added here.
    // Commanders keep the bare name, and code that handles both kinds has to allow for that.
    sIcon += ".png";
}
