#pragma once
#include <string>
#include <utility>
#include <vector>

#include "Classes/ui/Place.h"

class KovEquipTemplate;
class KovUnitBaseData;
class KovUnitData;

// The eight values that a unit fights with, in the order in which most screens list them.
enum class UnitValue { hp, hpUp, attack, crit, armor, armorPenet, dodge, hits };
inline constexpr UnitValue kUnitValues[] = {UnitValue::hp,    UnitValue::hpUp,  UnitValue::attack,
                                            UnitValue::crit,  UnitValue::armor, UnitValue::armorPenet,
                                            UnitValue::dodge, UnitValue::hits};

// The ids of a value's texts, and where it is kept.
struct ValueRow {
    const char *name, *shortName, *growthName, *nameOnItems;
    int (*ofUnit)(const KovUnitData&);
    int (*ofGrowth)(const KovUnitBaseData&);  // in 1/10000
    int (*ofGear)(const KovEquipTemplate&);
};
const ValueRow& rowOf(UnitValue value);

// What a piece of gear changes, as items list it: the id of each value's name, and by how much.
std::vector<std::pair<const char*, int>> changesOf(const KovEquipTemplate& gear);

inline double growthFactor(int tenThousandths) { return tenThousandths / 10000.0; }

// All eight in two columns. `first` is the lower left corner of the first name, `pitch` leads to the next column and
// down to the next row.
void placeValues(engine::Node* parent, const KovUnitData& unit, engine::Point first, engine::Size pitch);
