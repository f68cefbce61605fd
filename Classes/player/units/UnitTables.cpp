/*
 * Reads the tables of traits, growth, commanders, soldiers and equipment into maps keyed by id,
 * and answers look-ups from them. Commanders and soldiers resolve their traits while they are
 * built, so initProperty has to run before their steps: a trait that is not loaded by then is left
 * out for good.
 */
#include "Classes/player/units/UnitTables.h"

#include <algorithm>

#include "Classes/framework/data/Lookup.h"

void UnitTables::initProperty() {
    // emplace keeps the first row of an id and ignores later ones.
    for (const TableRow& row : Table("Property_SkillAndSoldier")) properties_.emplace(row.i("Id"), row);
}

void UnitTables::initBattleAbilityPrototype() {
    for (const TableRow& row : Table("Battle_AbilityPrototype")) {
        const KovUnitBaseData ability(row);
        // Each maximum is taken on its own, so the three may come from different units.
        nMaxHPQf = std::max(nMaxHPQf, ability.getnHpQf());
        nMaxDFQf = std::max(nMaxDFQf, ability.getArmorPentQf());
        nMaxATTQf = std::max(nMaxATTQf, ability.getnAttackQf());
        abilities_.emplace(ability.getnId(), ability);
    }
}

void UnitTables::initCmadCommander() {
    for (const TableRow& row : Table("Cmad_Commander")) commanders_.emplace(row.i("Id"), row);
}

void UnitTables::initSolrSoldier() {
    for (const TableRow& row : Table("Solr_Soldier")) soldiers_.emplace(row.i("Id"), row);
}

void UnitTables::initEquip() {
    // try_emplace builds no template if the id is already there.
    for (const TableRow& row : Table("Prop_ItemEquipment")) equips_.try_emplace(row.i("Id"), row, true);
}

const KovProperty* UnitTables::getPropertyById(int id) const { return lookUp(properties_, id); }
const KovUnitBaseData* UnitTables::GetBattleAbilityPrototypeById(int id) const { return lookUp(abilities_, id); }
const CmadBaseCommander* UnitTables::GetCommanderById(int id) const { return lookUp(commanders_, id); }
const SolrBaseSoldier* UnitTables::GetSoldierById(int id) const { return lookUp(soldiers_, id); }
const KovEquipTemplate* UnitTables::getEquipTemplateById(int id) const { return lookUp(equips_, id); }
