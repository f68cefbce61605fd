// How records become units on their cells.
#include <algorithm>
#include <tuple>

#include "Classes/battle/scene/KovBattleScene.h"
#include "Classes/battle/units/KovArmsUnit.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/player/units/KovArms.h"

using namespace engine;

namespace {

// Who stands further in front, on either side.
bool ComparePosArg2_Rival(KovUnitData* a, KovUnitData* b) {
    // Fight counts first; the hit points left, as a share of the maximum, only decide between
    // equals.
    const auto strength = [](const KovUnitData* unit) {
        return std::pair(unit->getnFight(), whole(unit->getfPreTowerHp() * static_cast<float>(unit->getnMaxHp())));
    };
    // The strengths are swapped between the two sides, which sorts them downwards while the space
    // argument sorts upwards. With equal space arguments, a fight of 500 comes before one of 300.
    return std::tuple(battle().kindOf(*a).getnSpaceArgu(), strength(b)) <
           std::tuple(battle().kindOf(*b).getnSpaceArgu(), strength(a));
}

KovBattleUnit* createUnit(KovUnitData& record, bool isOwn) {
    // The casts are unchecked, so getbIsArms must agree with the real type of the record.
    if (record.getbIsArms()) return KovArmsUnit::create(static_cast<KovArms&>(record), isOwn);
    return KovCommanderUnit::create(static_cast<KovCommander&>(record), isOwn);
}

// Own ids ignore the wave, while rivals move up by 2000 with each: the third flyer of the rivals
// at wave index 1 gets 4100 + 100 + 2 = 4202.
int firstIdOf(bool isOwn, bool isSky, int wave) { return (isOwn ? 1100 : 2100 + 2000 * wave) + (isSky ? 100 : 0); }

// A unit with its lot for the order of the first attacks.
struct KovUnitAxis {
    KovBattleUnit* unit;
    int key;
};

void spreadEnergies(std::vector<KovUnitAxis> lots) {
    const auto CompareAxisUnit = [](const KovUnitAxis& a, const KovUnitAxis& b) { return a.key > b.key; };
    // Highest lot first; equal lots keep the order of loading.
    std::stable_sort(lots.begin(), lots.end(), CompareAxisUnit);
    int place = 0;
    for (const KovUnitAxis& lot : lots) lot.unit->setnAttackEnergy(startEnergy(place++, static_cast<int>(lots.size())));
}

}  // namespace

void KovBattleScene::LoadBattleUnits(bool withOwn) {
    if (withOwn) addSide(battle().ownSide(), true);
    addSide(battle().rivalSide(), false);
}

void KovBattleScene::addSide(const KovBattleManager::Side& side, bool isOwn) {
    std::vector<KovUnitAxis> lots;
    for (const bool isSky : {false, true}) {
        // A copy, so that sorting leaves the side's own list as it was.
        KovBattleManager::Records records = isSky ? side.sky : side.land;
        std::stable_sort(records.begin(), records.end(), ComparePosArg2_Rival);
        const std::vector<int> cells = cellsFor(records.size(), isSky);
        // Goes by the cells, so records beyond them get no unit. cellsFor must not return more
        // cells than there are records.
        for (size_t i = 0; i < cells.size(); ++i) {
            KovBattleUnit* const unit = createUnit(*records[i], isOwn);
            unit->setnDBId(firstIdOf(isOwn, isSky, battle().getnBatchIndex()) + static_cast<int>(i));
            unit->InitPosAndGrid(*grid().GetGridFromIndex(Area::of(isOwn, isSky), cells[i]), *pMoveLayer);
            isOwn ? battle().PushBUnitToSelfVec(*unit) : battle().PushBUnitToRivalVec(*unit);
            lots.push_back({unit, randomBelow(battle().random(), 100)});
        }
    }
    // Done after both layers, so that land and sky units of a side share one order.
    if (nBattleType != BattleType::tech) spreadEnergies(std::move(lots));
}
