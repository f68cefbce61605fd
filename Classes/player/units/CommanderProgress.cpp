/*
 * Loads the tables of stamina and feature hints by commander level and looks things up in them. A
 * level leads to a list of hint ids, and each id leads to its hint through `getOpenHintById`. The
 * ids are resolved at look-up, so the two hint tables can be loaded in either order.
 */
#include "Classes/player/units/CommanderProgress.h"

#include "Classes/framework/data/Lookup.h"

// For a name "a", a frame gives "a.png", a file the same behind the battlefield folder, and a
// skill plain "a", since that is an id. Another type gives an empty string.
static std::string imageIn(const TableRow& row) {
    const std::string name = row.s("Image");
    switch (static_cast<KovOpenHintImageType>(row.i("ImageType"))) {
        case KovOpenHintImageType::frame:
            return name + ".png";
        case KovOpenHintImageType::file:
            return "Image/Dungeons/BattleField/" + name + ".png";
        case KovOpenHintImageType::skill:
            return name;
    }
    return "";
}

KovCMDOpenHint::KovCMDOpenHint(const TableRow& row)
    : nId(row.i("Id")),
      sImage(imageIn(row)),
      sContent(row.s("Content")),
      nType(static_cast<KovOpenHintType>(row.i("Type"))),
      nImageType(static_cast<KovOpenHintImageType>(row.i("ImageType"))) {
    // The first entry is the action and the second its trailer form; whichever is missing stays
    // empty.
    const std::vector<std::string> actions = row.list("Action");
    if (!actions.empty()) sAction = actions[0];
    if (actions.size() > 1) sTrailerAction = actions[1];
}

void CommanderProgress::initStaminaCostTemplate() {
    staminaPrices_ = PriceLadder(Table("Stamina_NeedGoldConfig"), "BuyCount", "NeedGold");
}

void CommanderProgress::initStaminaEachLevel() {
    for (const TableRow& row : Table("Stamina_EachLevelConfig")) maxStamina_[row.i("Level")] = row.i("MaxStamina");
}

void CommanderProgress::initStaminaLevelUp() {
    for (const TableRow& row : Table("Stamina_LevelUpConfig")) addedStamina_[row.i("Level")] = row.i("AddStamina");
}

void CommanderProgress::initOpenHintConfig() {
    // `KovCMDOpenHint` has no default constructor, which rules out the `[]` used for the other
    // maps.
    for (const TableRow& row : Table("CMD_OpenHintConfig")) hints_.insert_or_assign(row.i("Id"), KovCMDOpenHint(row));
}

void CommanderProgress::initLevelHint() {
    for (const TableRow& row : Table("CMD_LevelOpenHint")) levelHints_[row.i("Level")] = row.numbers("HintId");
}

// -1 tells a level without a row from one whose value is 0.
int CommanderProgress::getStamainaMaxByLevle(int level) const { return lookUp(maxStamina_, level, -1); }
int CommanderProgress::getStamainaAddByLevel(int level) const { return lookUp(addedStamina_, level, -1); }
const KovCMDOpenHint* CommanderProgress::getOpenHintById(int id) const { return lookUp(hints_, id); }
std::vector<int> CommanderProgress::getHintByLevel(int level) const { return lookUp(levelHints_, level, {}); }
