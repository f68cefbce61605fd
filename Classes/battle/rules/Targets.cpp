/*
 * Picks whom a shot or skill aims at from a copy of one side's units. The filters drop units by
 * space, armour, area or death and keep the rest in their order of entry, which then settles ties.
 * The pickers return an empty list when nobody fits, and the two that take a count return fewer
 * units when fewer fit.
 */
#include "Classes/battle/rules/Targets.h"

#include "Classes/battle/rules/Cells.h"
#include "Classes/battle/rules/UnitValues.h"

static bool CompareGridIndexRise(const Target& a, const Target& b) { return a.cell < b.cell; }
static bool CompareGridIndexDrop(const Target& a, const Target& b) { return a.cell > b.cell; }

template <class Test>
static void keep(Targets& side, Test isMeant) {
    side.erase(std::remove_if(side.begin(), side.end(), std::not_fn(isMeant)), side.end());
}

// kAny is a wildcard only as the wanted value; a unit's own value of 2 matches just kAny or 2.
static bool matches(int value, int wanted) { return wanted == kAny || value == wanted; }

// Answers whether more are left than `count`, so that a choice has to be made.
static bool narrow(Targets& side, int space, int armorType, int count) {
    keep(side, [=](const Target& unit) { return matches(unit.space, space) && matches(unit.armorType, armorType); });
    return static_cast<int>(side.size()) > std::max(count, 0);
}

Targets frontTarget(Targets side, bool prefersSky) {
    const auto isPreferred = [=](const Target& unit) { return Area::isSky(unit.area) == prefersSky; };
    // The preference gives way when nobody meets it: a shot that prefers the sky still finds land
    // units if no flier is there.
    if (std::any_of(side.begin(), side.end(), isPreferred)) keep(side, isPreferred);
    if (side.empty()) return {};
    // The lowest index is in the column nearest the middle, and of two units with the same cell
    // the one that entered first is taken.
    return {*std::min_element(side.begin(), side.end(), CompareGridIndexRise)};
}

Targets weakestTarget(Targets side, int armorType) {
    // Someone killed earlier in this tick can still be in the list with the least health, and
    // would otherwise draw the shot.
    keep(side, [=](const Target& unit) { return !unit.isDead && matches(unit.armorType, armorType); });
    if (side.empty()) return {};
    return {*std::min_element(side.begin(), side.end(), [](auto& a, auto& b) { return a.health < b.health; })};
}

Targets randomTargets(Targets side, int space, int armorType, int count, const BattleRandom& random) {
    // When all that fit can be taken, no random number is drawn and the order of entry stays.
    // Otherwise each pick is removed from the list, so nobody is chosen twice.
    if (!narrow(side, space, armorType, count)) return side;
    Targets picked;
    while (static_cast<int>(picked.size()) < count) {
        const auto next = side.begin() + randomBelow(random, side.size());
        picked.push_back(*next);
        side.erase(next);
    }
    return picked;
}

Targets targetsByCell(Targets side, int space, int armorType, int count, bool fromFront) {
    if (!narrow(side, space, armorType, count)) return side;
    // A land and a sky unit can share a cell index; the stable sort leaves such a pair in order of
    // entry, so the cut below gives the same result in each run.
    std::stable_sort(side.begin(), side.end(), fromFront ? CompareGridIndexRise : CompareGridIndexDrop);
    side.resize(static_cast<size_t>(std::max(count, 0)));
    return side;
}

bool hasTargetIn(const Targets& side, int space, int armorType) {
    constexpr int kGround = 1;
    // Armour types other than kAny and kUnarmoured all look for armoured units. A space that is
    // neither kAny nor 1 means the sky, judged by the unit's area and not by its own space value.
    const int armor = armorType == kAny || armorType == kUnarmoured ? armorType : kArmoured;
    return std::any_of(side.begin(), side.end(), [=](const Target& unit) {
        return (space == kAny || Area::isSky(unit.area) != (space == kGround)) && matches(unit.armorType, armor);
    });
}
