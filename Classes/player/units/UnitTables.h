#pragma once
#include <map>

#include "Classes/framework/data/Property.h"
#include "Classes/player/items/KovEquip.h"
#include "Classes/player/units/UnitTemplates.h"

// The templates of commanders, soldiers and their equipment. Each `init` is a step of loading and reads one table;
// units name their traits, so these come first. Look-ups answer null for what no table holds.
class UnitTables {
public:
    void initProperty();
    void initBattleAbilityPrototype();
    void initCmadCommander();
    void initSolrSoldier();
    void initEquip();

    const KovProperty* getPropertyById(int id) const;
    const KovUnitBaseData* GetBattleAbilityPrototypeById(int id) const;
    const CmadBaseCommander* GetCommanderById(int id) const;
    const SolrBaseSoldier* GetSoldierById(int id) const;
    const KovEquipTemplate* getEquipTemplateById(int id) const;

    const std::map<int, SolrBaseSoldier>& allSoldiers() const { return soldiers_; }

    // The largest growth of any unit, which bars of growth are measured by.
    KOV_READONLY(int, nMaxHPQf)
    KOV_READONLY(int, nMaxDFQf)
    KOV_READONLY(int, nMaxATTQf)

private:
    std::map<int, KovProperty> properties_;
    std::map<int, KovUnitBaseData> abilities_;
    std::map<int, CmadBaseCommander> commanders_;
    std::map<int, SolrBaseSoldier> soldiers_;
    std::map<int, KovEquipTemplate> equips_;
};
