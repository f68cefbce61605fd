/*
 * Ties each fighting value to its text ids and to the getters that read it from a unit, from its
 * growth data and from gear. kRows is that table; rowOf picks a row by enum value, and changesOf
 * and placeValues read amounts through the row's function pointers. A screen can thus handle the
 * values in a loop without knowing the getters.
 */
#include "Classes/ui/units/ValueTable.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovEquip.h"
#include "Classes/player/units/KovUnitData.h"

using namespace engine;
using Unit = KovUnitData;
using Growth = KovUnitBaseData;
using Gear = KovEquipTemplate;

constexpr float kLetters = 22, kNameWidth = 52, kNumberX = 57;

// The getters are template arguments, so the lambdas capture nothing and turn into plain function
// pointers. That is what lets kRows be a constant table. Each lambda returns int, whatever its
// getter gives.
template <auto ofUnit, auto ofGrowth, auto ofGear>
static constexpr ValueRow row(const char* name, const char* shortName, const char* growthName,
                              const char* nameOnItems) {
    return {name,
            shortName,
            growthName,
            nameOnItems,
            [](const Unit& unit) -> int { return (unit.*ofUnit)(); },
            [](const Growth& growth) -> int { return (growth.*ofGrowth)(); },
            [](const Gear& gear) -> int { return (gear.*ofGear)(); }};
}

// The rows must stand in the order of UnitValue, because rowOf uses the enum's number as the
// index: crit is 3 and so takes the fourth row. A value added to the enum needs its row at the
// same place.
constexpr ValueRow kRows[] = {
    row<&Unit::getnHp, &Growth::getnHpQf, &Gear::getnHP>("FCSA_HP", "CMAD_FCSA_HP", "FCSA_HP_QF", "Pack_Detail_HP"),
    row<&Unit::getnHpUp, &Growth::getnBloodUpQf, &Gear::getnRHP>("FCSA_HPUP", "CMAD_FCSA_HPUP", "FCSA_HPUP_QF",
                                                                 "Pack_Detail_REG"),
    row<&Unit::getnAttack, &Growth::getnAttackQf, &Gear::getnATT>("FCSA_ATTACK", "CMAD_FCSA_ATTACK", "FCSA_ATTACK_QF",
                                                                  "Pack_Detail_ATT"),
    row<&Unit::getnCrit, &Growth::getnCritQf, &Gear::getnCRT>("FCSA_CRIT", "CMAD_FCSA_CRIT", "FCSA_CRIT_QF",
                                                              "Pack_Detail_CRT"),
    row<&Unit::getnArmor, &Growth::getArmorPentQf, &Gear::getnDF>("FCSA_ARMOR", "CMAD_FCSA_ARMOR", "FCSA_ARMOR_QF",
                                                                  "Pack_Detail_DF"),
    row<&Unit::getnArmorPenet, &Growth::getnArmorPenetQf, &Gear::getnBDF>("FCSA_ARMORPENET", "CMAD_FCSA_ARMORPENET",
                                                                          "FCSA_ARMORPENET_QF", "Pack_Detail_BDF"),
    row<&Unit::getnDodge, &Growth::getnDodgeQf, &Gear::getnEVD>("FCSA_DODGE", "CMAD_FCSA_DODGE", "FCSA_DODGE_QF",
                                                                "Pack_Detail_EVD"),
    row<&Unit::getnHits, &Growth::getnHitsQf, &Gear::getnHRA>("FCSA_HITS", "CMAD_FCSA_HITS", "FCSA_HITS_QF",
                                                              "Pack_Detail_HRA"),
};

const ValueRow& rowOf(UnitValue value) { return kRows[static_cast<size_t>(value)]; }

std::vector<std::pair<const char*, int>> changesOf(const Gear& gear) {
    using Value = UnitValue;
    std::vector<std::pair<const char*, int>> changes;
    // Items have an order of their own, with hpUp last, so the list is spelled out instead of
    // running over kRows.
    for (const Value value : {Value::hp, Value::attack, Value::armor, Value::dodge, Value::hits, Value::crit,
                              Value::armorPenet, Value::hpUp}) {
        // A zero is left out; a negative amount counts as a change and stays.
        if (const int amount = rowOf(value).ofGear(gear)) changes.emplace_back(rowOf(value).nameOnItems, amount);
    }
    return changes;
}

void placeValues(Node* parent, const KovUnitData& unit, Point first, Size pitch) {
    int index = 0;
    for (const ValueRow& value : kRows) {
        // Fills line by line, two to a line, and downwards, hence the minus. Index 5, armorPenet,
        // lands in the right column on the third line: one pitch.width across, two pitch.height
        // down.
        const Point at =
            first + Point{pitch.width * static_cast<float>(index % 2), -pitch.height * static_cast<float>(index / 2)};
        // The name is fitted to 52 so that it ends before the number, which starts at 57.
        fitWidth(placeLabel(parent, text(value.shortName), {kLetters}, {at, {0, 0}}), kNameWidth);
        placeLabel(parent, std::to_string(value.ofUnit(unit)), {kLetters, kCream}, {at + Point{kNumberX, 0}, {0, 0}});
        ++index;
    }
}
