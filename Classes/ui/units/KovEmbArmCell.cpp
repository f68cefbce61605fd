/*
 * Fills one place of a formation's row with a unit's icon or a closed picture, and works out which
 * units a row holds and in what order. unitsInRow looks up the guids and sorts what it finds by
 * ComparePosArg.
 */
#include "Classes/ui/units/KovEmbArmCell.h"

#include <algorithm>
#include <tuple>

#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/icons/KovIcon.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

KovEmbArmCell* KovEmbArmCell::create() {
    return make<KovEmbArmCell>(frames().get("Public_V2_Icon_WeiAnZhuangBingZhong.png"));
}

void KovEmbArmCell::setData(KovUnitData* unit, bool showTowerHp, int form) {
    if (!unit) return;
    KovIcon* const icon = KovIcon::create();
    // This flag decides which cast is valid; the form matters to commanders alone.
    if (unit->getbIsArms())
        icon->setArms(static_cast<KovArms*>(unit), withDetails(showTowerHp));
    else
        icon->setCommander(static_cast<KovCommander*>(unit), withDetails(showTowerHp), form);
    place(this, icon, middle());
}

void KovEmbArmCell::setSpecialNull() { setFrame(frames().get("Public_V2_CannotSetup.png")); }

bool ComparePosArg(KovUnitData& a, KovUnitData& b) {
    const auto rank = [](KovUnitData& unit) {
        const UnitTemplate* const kind = unit.getpBaseData();
        // Negated below, so that of two otherwise equal units the one with less tower HP goes
        // first: 0.5 of 200 gives -100, which beats -160 from 0.8.
        const int towerHp = static_cast<int>(unit.getfPreTowerHp() * static_cast<float>(unit.getnMaxHp()));
        return std::tuple(kind ? kind->getnSpaceArgu() : 0, unit.getnFight(), -towerHp);
    };
    return rank(a) > rank(b);
}

std::vector<KovUnitData*> unitsInRow(const std::vector<std::string>& guids) {
    std::vector<KovUnitData*> units;
    for (const std::string& guid : guids) {
        if (KovUnitData* unit = KovProtagonistManager::sharedInstance()->GetUnitDataByInstanceId(guid))
            units.push_back(unit);
    }
    // Stable, so units equal in all three ranks keep the order of their guids.
    std::stable_sort(units.begin(), units.end(), [](KovUnitData* a, KovUnitData* b) { return ComparePosArg(*a, *b); });
    return units;
}
