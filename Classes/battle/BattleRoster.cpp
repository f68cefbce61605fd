/*
 * Holds the units of both sides, ticks them, and finds the ones that a skill or an attack is meant
 * for. A search for targets copies the units that have joined the fight into plain Target values,
 * lets the rules of Targets.h choose among these, and turns the chosen ids back into units. The
 * pointers handed out are borrowed: the lists own the units, and the end of a tick may drop one
 * that has fallen.
 */
#include "Classes/battle/BattleRoster.h"

#include <algorithm>

#include "Classes/battle/units/KovCommanderUnit.h"

using namespace engine;

// Takes the first match in order of arrival, and null when nobody fits.
template <class Test>
static KovBattleUnit* findIn(const BattleRoster::Units& side, Test isMeant) {
    const auto found = std::find_if(side.begin(), side.end(), [&](const auto& unit) { return isMeant(*unit); });
    return found == side.end() ? nullptr : found->get();
}

BattleRoster::BattleRoster() = default;
BattleRoster::~BattleRoster() = default;

void BattleRoster::PushBUnitToSelfVec(KovBattleUnit& unit) { vAllSelfUnits.push_back(&unit); }
void BattleRoster::PushBUnitToRivalVec(KovBattleUnit& unit) { vAllRivalUnits.push_back(&unit); }

// Ids must be unique across both sides. The own side is searched first, so a rival with the same
// id would never be found, and a rival's target would turn into one of our units.
KovBattleUnit* BattleRoster::GetUnitFromDBId(int id) const {
    const auto hasId = [id](const KovBattleUnit& unit) { return unit.getnDBId() == id; };
    KovBattleUnit* const own = findIn(vAllSelfUnits, hasId);
    return own ? own : findIn(vAllRivalUnits, hasId);
}

KovCommanderUnit* BattleRoster::commanderIn(const Units& side) {
    // The cast relies on isCommander() in the test, and a null stays null through it. A commander
    // who fell in this tick is passed over although he is still listed.
    return static_cast<KovCommanderUnit*>(
        findIn(side, [](const KovBattleUnit& unit) { return unit.isCommander() && !unit.getbIsDead(); }));
}

void BattleRoster::tickUnits(float seconds) {
    // Both sides act before anyone is removed, so a unit that falls early in the tick can still be
    // looked up by those that act later. Nothing called from here may add to the lists or take
    // from them, as that would break the running loops.
    for (const Units* side : {&vAllSelfUnits, &vAllRivalUnits}) {
        for (KovBattleUnit* const unit : *side) unit->UnitTickFrame(seconds);
    }
    for (Units* side : {&vAllSelfUnits, &vAllRivalUnits}) {
        const auto isDead = [](const Ref<KovBattleUnit>& unit) { return unit->getbIsDead(); };
        // remove_if keeps the living in their order, on which the searches by arrival depend.
        // Erasing also gives up the roster's reference to each of the fallen.
        side->erase(std::remove_if(side->begin(), side->end(), isDead), side->end());
    }
}

void BattleRoster::clearUnits() {
    vAllSelfUnits.clear();
    vAllRivalUnits.clear();
    grid().ClearAllBindUnits();
}

// --- targets ---

Targets BattleRoster::targetsOf(bool isOwn) const {
    // Made anew for each question, so a Target shows the unit as it was at that moment and should
    // not be kept for a later tick.
    Targets targets;
    targets.reserve(unitsOf(isOwn).size());
    for (const KovBattleUnit* const unit : unitsOf(isOwn)) {
        if (unit->getbIsEnterFight_Course()) targets.push_back(unit->asTarget());
    }
    return targets;
}

std::vector<KovBattleUnit*> BattleRoster::unitsFor(const Targets& targets) const {
    std::vector<KovBattleUnit*> units;
    for (const Target& target : targets) units.push_back(GetUnitFromDBId(target.id));
    return units;
}

KovBattleUnit* BattleRoster::unitFor(const Targets& oneOrNone) const {
    return oneOrNone.empty() ? nullptr : GetUnitFromDBId(oneOrNone.front().id);
}

KovBattleUnit* BattleRoster::GetUnitFromIndexRule(bool isOwn, bool prefersSky) const {
    return unitFor(frontTarget(targetsOf(isOwn), prefersSky));
}

KovBattleUnit* BattleRoster::GetLifeLowestSelfUnit(int armorType) const {
    return unitFor(weakestTarget(targetsOf(true), armorType));
}

KovBattleUnit* BattleRoster::GetLifeLowestRivalUnit(int armorType) const {
    return unitFor(weakestTarget(targetsOf(false), armorType));
}

std::vector<KovBattleUnit*> BattleRoster::GetUnitsFromRandom(bool isOwn, int space, int armorType, int count,
                                                             const BattleRandom& random) const {
    return unitsFor(randomTargets(targetsOf(isOwn), space, armorType, count, random));
}

std::vector<KovBattleUnit*> BattleRoster::GetUnitsFromGridIndex(bool isOwn, int space, int armorType, int count,
                                                                bool rises) const {
    return unitsFor(targetsByCell(targetsOf(isOwn), space, armorType, count, rises));
}

// The comparison picks the side to search. Our caster with a gain skill gives true == true, our
// own units; with a harmful one true == false, the rivals. For a rival's harmful skill false ==
// false is true, so our units are searched.
bool BattleRoster::CheckCanFreeSpecialSkill(const KovBaseSkill& skill, bool casterIsOwn) const {
    return hasTargetIn(targetsOf(casterIsOwn == skill.getbGainType()), skill.getnAreaTarget(), skill.getnTargetAttr());
}

// --- the end ---

void BattleRoster::SetSelfUnitsCelebrate() {
    for (KovBattleUnit* const unit : vAllSelfUnits) unit->celebrate();
}

void BattleRoster::SetRivalUnitsCelebrate() {
    for (KovBattleUnit* const unit : vAllRivalUnits) unit->celebrate();
}

void BattleRoster::SetTowerTimeOutDead() {
    for (const Units* side : {&vAllSelfUnits, &vAllRivalUnits}) {
        for (KovBattleUnit* const unit : *side) unit->UnitTowerTimeOutDead();
    }
}

// Compares the address of the record and not its content, so the caller must pass the very object
// that the unit was made from. A copy would count as fallen.
static const KovBattleUnit* survivorOf(const BattleRoster::Units& side, const KovUnitData& record) {
    return findIn(side, [&](const KovBattleUnit& unit) { return &unit.record() == &record && !unit.getbIsDead(); });
}

int BattleRoster::GetHpFromSelfUnitData(KovUnitData& record, bool keepsWounds) const {
    const KovBattleUnit* const unit = survivorOf(vAllSelfUnits, record);
    // Written before the early return, so that a fallen unit leaves a share of 0 in its record.
    if (keepsWounds) record.setfPreTowerHp(unit ? unit->health() : 0);
    if (!unit) return 0;
    const UnitValues& values = unit->values();
    // A wounded unit's health is carried over to the scale of fullHp(): 150 of 300 with a fullHp()
    // of 200 gives 100. With 1 of 300 the division gives 0, and the lower bound makes it 1. The
    // product is taken in 64 bits, since two large healths could overflow an int.
    if (!keepsWounds || values.nHp >= values.nMaxHp) return unit->fullHp();
    // In whole numbers, or rounding would take a point, and with the last one the unit's life.
    return std::max(static_cast<int>(int64_t{values.nHp} * unit->fullHp() / values.nMaxHp), std::min(values.nHp, 1));
}

// The rival's health as it stands in the battle, without the rescaling that our own units get.
int BattleRoster::GetHpFromRivalUnitData(const KovUnitData& record) const {
    const KovBattleUnit* const unit = survivorOf(vAllRivalUnits, record);
    return unit ? unit->values().nHp : 0;
}
