/*
 * Turns a battle's type and a field's picture names into the background tiles to draw. The arena
 * and the monster battle have fixed pictures; other types go through one comma-separated list,
 * laid from left to right on two layers.
 */
#include "Classes/battle/Landscape.h"

#include "Classes/framework/text/TextHelpers.h"

constexpr float kLeft = -82, kTileWidth = 1000, kFarBottom = 339, kNearBottom = -130;
constexpr size_t kFarTiles = 2;
constexpr const char* kTowerImage = "BattleBack_13,BattleBack_14,BattleFore_19,BattleFore_20,BattleFore_21";
constexpr const char* kMineImage = "BattleBack_9,BattleBack_10,BattleFore_25,BattleFore_26,BattleFore_27";

static LandscapeTile tile(const std::string& name, bool isFar, size_t place = 0) {
    const float x = kLeft + kTileWidth * static_cast<float>(place);
    return {"Image/BattleScene/" + name + ".png", isFar, {x, isFar ? kFarBottom : kNearBottom}};
}

std::vector<LandscapeTile> landscapeOf(BattleType type, std::string fieldImage) {
    if (type == BattleType::arena) return {tile("BattlePvpBack", true), tile("BattlePvpFore", false)};
    if (type == BattleType::monster) return {tile("BattleMainFore", false)};
    // A type without a field ignores the names that were passed in.
    if (!hasField(type) || fieldImage.empty()) fieldImage = type == BattleType::mine ? kMineImage : kTowerImage;

    std::vector<LandscapeTile> tiles;
    // The number of tiles placed so far decides the layer: of five names, the first two are far at
    // x -82 and 918, and the other three near at -82, 918 and 1918.
    for (const std::string& name : getCmdParts(fieldImage, ',')) {
        const bool isFar = tiles.size() < kFarTiles;
        tiles.push_back(tile(name, isFar, isFar ? tiles.size() : tiles.size() - kFarTiles));
    }
    return tiles;
}
