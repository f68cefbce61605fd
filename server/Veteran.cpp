/*
 * Builds a commander who is well into the game and still has room to rise. `makeVeteran` wipes the
 * player, sets her name and level, and lets helpers fill one part each from the tables; the level
 * must be there before them, and the day begins after them. `addVeteran` checks the name, makes
 * the account in the loaded data, runs `makeVeteran` on it and saves. Errors come back as text,
 * and an empty text means success.
 */
#include "server/Veteran.h"

#include <algorithm>
#include <map>

#include "common.pb.h"
#include "server/Time.h"
#include "server/battle/Formation.h"
#include "server/campaign/Chapters.h"
#include "server/machinery/Limits.h"
#include "server/machinery/Players.h"
#include "server/machinery/Tables.h"
#include "server/machinery/Writing.h"
#include "server/player/Guides.h"
#include "server/player/Supplies.h"
#include "server/player/Training.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

namespace {

constexpr int kLevel = 35;
constexpr int kTrainedTo = 28;  // the level that gear, skills and soldiers have kept up with
constexpr int kDollars = 5000000, kGold = 50000, kOtherCoins = 20000, kVipExp = 2000, kMonthCardDays = 20;
constexpr int kOfEachItem = 60;
constexpr int kStars = 3, kQualitiesGained = 2;
constexpr int kTalentPoints = 6;  // spent in each tree

void enrich(Player& player) {
    player.purse = {{Coin, kDollars}, {Gold, kGold}};
    for (const RewardType coin : {ArenaCoin, TowerCoin, LeagueCoin, LeagueWarCoin}) player.purse[coin] = kOtherCoins;
    player.vipExp = kVipExp;
    player.monthCardEnd = today() + kMonthCardDays;
    player.stamina.points = staminaRule(player).limit;
    player.skillPoints.points = skillPointRule().limit;
    for (const TableRow& item : table("Prop_ItemPrototype")) {
        // A stack keeps to the item's own limit: a `MaxCount` of 20 gives 20, one of 999 gives 60.
        if (!isSoldierCard(item)) player.bag[item.i("Id")] = std::min(kOfEachItem, item.i("MaxCount"));
    }
}

void mobilise(Player& player) {
    std::map<int, size_t> inRow;
    for (const TableRow& unit : table("Solr_Soldier")) {
        if (!isRecruitable(unit)) continue;
        // The reference holds only until the next `emplace_back`, which may move the vector.
        Soldier& soldier = player.soldiers.emplace_back(recruit(unit.i("Id"), player.guid + "-" + unit.s("Id")));
        soldier.level = kTrainedTo;
        soldier.star = std::max(soldier.star, kStars);
        soldier.quality = std::min(soldier.quality + kQualitiesGained, unit.i("MaxQuality"));
        soldier.worn = {1, 2, 3};
        // Table order decides who fights. The row's count is compared before it grows, so
        // `kMostInRow` get in; the others stay as reserves.
        if (player.formation.soldiers.size() < kMostSoldiers && inRow[unit.i("Space")]++ < kMostInRow)
            player.formation.soldiers.push_back(soldier.guid);
    }
}

void teach(Player& player) {
    teachUpTo(player, kTrainedTo);
    player.formation.skills = battleSkills(player);
    // Without the test, `resize` would lengthen a short list with zeros.
    if (player.formation.skills.size() > kMostSkills) player.formation.skills.resize(kMostSkills);
    std::map<int, int> spent;  // a talent's row follows those that it needs
    for (const TableRow& talent : table("Cmad_TalentSkill")) {
        // A refused talent adds to the sum too, which closes its tree, so none is taken after a
        // gap. Costs of 1, 2, 3 and 2 add up to 1, 3, 6 and 8: three are taken.
        if ((spent[talent.i("Type")] += talent.i("NeedAPoint")) <= kTalentPoints)
            player.talents.push_back(talent.i("Id"));
    }
}

// The last field of the normal chapters, and all of the elite ones, are yet to be won. No chest is opened.
void campaign(Player& player) {
    constexpr int kNormal = 0;  // type of chapter
    std::vector<int> lastFields;
    for (const TableRow& chapter : table("Chapter_Config")) {
        if (chapter.i("Type") == kNormal) lastFields = chapter.numbers("BattleFieldIDs", ',');
    }
    if (!lastFields.empty()) advanceTo(player, lastFields.back());
}

}  // namespace

void makeVeteran(Player& player) {
    // Kept aside because the next line clears everything, the gender included.
    const std::string name = player.name.empty() ? "Ada" : player.name;
    player = {};
    player.guid = player.name = name;
    player.icon = table("Cmad_Commander").find("Id", commanderId(player.gender)).s("Icon");
    player.level = kLevel;
    skipTutorial(player);
    player.exp = expOfLevel("Cmad_LevelUpConfig", kLevel) / 3;
    enrich(player);
    equipUpTo(player, kTrainedTo);
    mobilise(player);
    teach(player);
    campaign(player);
    beginDay(player);
    refill(player);
}

std::string addVeteran(const std::string& name) {
    if (checkWriting(name, kNameLength) != WritingFault::none)
        return name + " can't be a commander's name, which has up to " + std::to_string(kNameLength) + " letters.";
    Players players;
    if (!players.failure().empty()) return players.failure();
    if (players.isKnown(name) || players.isNameTaken(name)) return name + " plays here already.";
    Player& player = players.ofAccount(name);
    player.name = name;
    makeVeteran(player);
    // Until now the name was the guid. The soldiers' guids still begin with it, as do those in the
    // formation, so the two match.
    player.guid = players.newGuid();
    players.save();
    return players.failure();
}

}  // namespace server
