#include "Classes/main/city/CityFormation.h"

#include <algorithm>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/player/KovProtagonistManager.h"

using namespace engine;

constexpr int kRows = 3;  // places are counted row by row, column by column from the right
constexpr float kRowScales[kRows] = {1, 0.925f, 0.85f};

// The places that one side of the formation takes, by how many stand there.
using Slots = std::vector<std::vector<int>>;

struct Side {
    Slots slots;
    Point first, row, column;  // design pixels
    float scale;
};
static const Side kStreet = {
    {{}, {7}, {4, 7}, {4, 6, 8}, {4, 6, 8, 10}, {1, 4, 6, 8, 10}}, {640, 195}, {70, 50}, {-160, 0}, 1};
// Those that fly do so side by side, or one would sit on the other's tail.
static const Side kAir = {{{}, {4}, {1, 4}, {1, 4, 7}, {1, 3, 5, 7}}, {525, 465}, {70, 65}, {-160, 0}, 0.9f};

// The commander leads; then in the order that the table gives, and the weaker of two first.
static bool isBefore(const std::string& a, const std::string& b) {
    const auto rank = [](const std::string& guid) {
        KovUnitData* const unit = player().GetUnitDataByInstanceId(guid);
        const UnitTemplate* const kind = unit && unit->getbIsArms() ? unit->getpBaseData() : nullptr;
        return std::pair(kind ? kind->getnSpaceArgu() : 0, unit ? unit->getnFight() : 0);
    };
    return rank(a) < rank(b);
}

static void place(std::vector<std::string> guids, const Side& side, std::vector<CityPlace>& places) {
    std::stable_sort(guids.begin(), guids.end(), isBefore);
    for (size_t i = 0; i < guids.size(); ++i) {
        const int slot = guids.size() < side.slots.size() ? side.slots[guids.size()][i] : 0;
        const int row = slot % kRows, column = slot / kRows;
        const Point at = side.first + side.row * static_cast<float>(row) + side.column * static_cast<float>(column);
        places.push_back({guids[i], at, kRowScales[row] * side.scale, kRows - 1 - row});
    }
}

std::vector<CityPlace> placeFormation() {
    const KovBattleManager& battles = *KovBattleManager::sharedInstance();
    const std::string commander = player().GetCommander()->getsInstanceID();
    std::vector<std::string> street = battles.getvSelfLandDatas(), air = battles.getvSelfSkyDatas();
    if (const auto flying = std::find(air.begin(), air.end(), commander); flying != air.end()) {
        street.push_back(commander);
        air.erase(flying);
    }
    std::vector<CityPlace> places;
    place(std::move(street), kStreet, places);
    place(std::move(air), kAir, places);
    return places;
}
