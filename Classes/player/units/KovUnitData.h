#pragma once
#include <string>

#include "Classes/player/units/UnitTemplates.h"
#include "engine/base/Object.h"

namespace RuvEntity {
class BattleInfo;
}

// One unit that can fight: a KovArms, which is a soldier, or a KovCommander; the player's or somebody else's. Whoever
// has to outlive a change of the player's army holds a Ref, and whoever only watches a Weak.
class KovUnitData : public engine::Object {
public:
    // What the tables say of its kind, or null. Looked up at the first use, and kept.
    virtual const UnitTemplate* getpBaseData() = 0;
    std::string GetSkeletonFile();  // empty without a template

    KOV_PROPERTY(std::string, sInstanceID)  // the server's guid, empty for units of the tutorial
    KOV_PROPERTY(int, nTemplateId)
    KOV_PROPERTY(int, nHp)
    KOV_PROPERTY(int, nMaxHp)
    KOV_PROPERTY(float, fPreTowerHp, 1)  // the share of its health that the tower has left it
    KOV_READONLY(int, nArmor)
    KOV_READONLY(int, nAttack)
    KOV_READONLY(int, nCrit)
    KOV_READONLY(int, nDodge)
    KOV_READONLY(int, nHits)
    KOV_READONLY(int, nHpUp)
    KOV_READONLY(int, nArmorPenet)
    KOV_PROPERTY(int, nExp)  // since the last level
    KOV_PROPERTY(int, nCurLvMaxExp)
    KOV_PROPERTY(int, nLevel)
    KOV_PROPERTY(int, nFight)
    KOV_READONLY(int, nAbsorbHurtValue)
    KOV_PROPERTY(int, nBattleHurt)  // done in this battle, and with one hit
    KOV_PROPERTY(int, nMaxHurt)
    KOV_READONLY(bool, bIsArms, true)
    KOV_PROPERTY(int, nStar)
    KOV_PROPERTY(int, nQuality)

protected:
    void setBattleValues(const RuvEntity::BattleInfo& info);
    void setBattleValues(const TableRow& row);  // of a tutorial battle
};
