/*
 * Copies the fighting values that commanders and soldiers share from a battle message or a
 * tutorial row, and derives the skeleton's path from the unit's template.
 */
#include "Classes/player/units/KovUnitData.h"

#include "common.pb.h"

std::string KovUnitData::GetSkeletonFile() {
    const UnitTemplate* base = getpBaseData();
    return base ? "Image/Skeleton/" + base->getsSkeletonId() + ".atlas" : "";
}

void KovUnitData::setBattleValues(const RuvEntity::BattleInfo& info) {
    sInstanceID = info.guid();
    nTemplateId = static_cast<int>(info.prototypeid());
    nHp = static_cast<int>(info.currenthp());
    nMaxHp = static_cast<int>(info.maxhp());
    nArmor = info.df();
    nAttack = info.att();
    nCrit = info.crt();
    nDodge = info.evd();
    nHits = info.hra();
    nHpUp = info.rhp();
    nArmorPenet = info.bdf();
    nLevel = static_cast<int>(info.level());
}

void KovUnitData::setBattleValues(const TableRow& row) {
    sInstanceID.clear();
    nTemplateId = row.i("TempleteId");
    // The row has one figure for health, so the unit starts unhurt. Unlike the message, the row
    // sets no level: nLevel keeps its value.
    nHp = nMaxHp = row.i("HP");
    nArmor = row.i("DF");
    nAttack = row.i("ATT");
    nCrit = row.i("CRT");
    nDodge = row.i("EVD");
    nHits = row.i("HRA");
    nHpUp = row.i("RHP");
    nArmorPenet = row.i("BDF");
}
