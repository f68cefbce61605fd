#pragma once
#include <vector>

#include "Classes/battle/rules/Targets.h"
#include "engine/base/Object.h"

class KovBaseSkill;
class KovBattleUnit;
class KovCommanderUnit;
class KovUnitData;

// Who is on the field, by side and in the order in which they came. A unit that falls stays listed until the tick ends.
// Queries answer null or nothing where they find nobody, and pass over units that have yet to join the fight.
class BattleRoster {
public:
    using Units = std::vector<engine::Ref<KovBattleUnit>>;

    void PushBUnitToSelfVec(KovBattleUnit& unit);
    void PushBUnitToRivalVec(KovBattleUnit& unit);
    const Units& getvAllSelfUnits() const { return vAllSelfUnits; }
    const Units& getvAllRivalUnits() const { return vAllRivalUnits; }
    const Units& unitsOf(bool isOwn) const { return isOwn ? vAllSelfUnits : vAllRivalUnits; }
    KovBattleUnit* GetUnitFromDBId(int id) const;
    KovCommanderUnit* getpCommanderUnit() const { return commanderIn(vAllSelfUnits); }  // null once he has fallen

    // --- targets; see Targets.h ---
    KovBattleUnit* GetUnitFromIndexRule(bool isOwn, bool prefersSky) const;
    KovBattleUnit* GetLifeLowestSelfUnit(int armorType) const;
    KovBattleUnit* GetLifeLowestRivalUnit(int armorType) const;
    std::vector<KovBattleUnit*> GetUnitsFromRandom(bool isOwn, int space, int armorType, int count,
                                                   const BattleRandom& random) const;
    std::vector<KovBattleUnit*> GetUnitsFromGridIndex(bool isOwn, int space, int armorType, int count,
                                                      bool rises) const;
    bool CheckCanFreeSpecialSkill(const KovBaseSkill& skill, bool casterIsOwn) const;

    // --- the end ---
    void SetSelfUnitsCelebrate();
    void SetRivalUnitsCelebrate();
    void SetTowerTimeOutDead();
    // 0 for a fallen unit. Only the tower keeps wounds, as a share in the record; elsewhere a unit counts as whole.
    int GetHpFromSelfUnitData(KovUnitData& record, bool keepsWounds) const;
    int GetHpFromRivalUnitData(const KovUnitData& record) const;

protected:
    BattleRoster();
    ~BattleRoster();

    void tickUnits(float seconds);  // and takes the fallen off the lists
    void clearUnits();

private:
    static KovCommanderUnit* commanderIn(const Units& side);
    Targets targetsOf(bool isOwn) const;
    std::vector<KovBattleUnit*> unitsFor(const Targets& targets) const;
    KovBattleUnit* unitFor(const Targets& oneOrNone) const;

    Units vAllSelfUnits, vAllRivalUnits;
};
