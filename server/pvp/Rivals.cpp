/*
 * Makes up the computer's commanders from a single seed, and finds rivals of both kinds by guid,
 * name or strength. The seed and a commander's number start his own dice; draftOf throws them
 * first and make goes on with the same ones, so he comes out the same while the tables and the
 * order of the throws stay as they are. madeCommander keeps each finished one in players.made,
 * while madeStrengths, madeName and rivalNamed work out only as much of him as they need. The seed
 * is shared through seedOf, which sets it on first use.
 */
#include "server/pvp/Rivals.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <random>
#include <tuple>

#include "Classes/player/KovCommandManager.h"
#include "Classes/player/units/UnitTemplates.h"
#include "battle.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "server/battle/Formation.h"
#include "server/machinery/Tables.h"
#include "server/player/Training.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

constexpr std::string_view kGuidStart = "made-";  // a player's is a number

std::string madeGuid(int number) { return std::string(kGuidStart) + std::to_string(number); }

namespace {

constexpr int kHighestLevel = 40, kLowestLevel = 2;
constexpr double kSteepness = 0.4;  // below 1, few are strong and many are weak
constexpr int kLevelsForSoldier = 4, kLevelsForStar = 12, kLevelsForQuality = 8, kLevelsForKind = 3;
constexpr int kFewestSoldiers = 2, kKindsAtFirst = 4, kMostStars = 5;
constexpr int kMostBehind = 3;  // levels that gear, skills and soldiers haven't kept up

// A generator of his own: the engine's would make him depend on all that was drawn before. Only its raw numbers are
// used, since the standard leaves distributions and shuffles to each library.
class Dice {
public:
    // The factor is one more than the highest number, so neighbouring seeds can't run into each
    // other: seed 5 with number 1000 starts at 6005, seed 6 with number 1 at 6007.
    Dice(int64_t seed, int number)
        : numbers_(static_cast<uint64_t>(seed) * (kMadeCommanders + 1) + static_cast<uint64_t>(number)) {}

    int below(int limit) { return static_cast<int>(numbers_() % static_cast<uint64_t>(limit)); }

    std::vector<int> shuffled(std::vector<int> list) {
        // Each place from the last down swaps with a random one up to and including itself. A list
        // of n entries so uses up n - 1 raw numbers, and an empty one none.
        for (size_t n = list.size(); n > 1; --n) std::swap(list[n - 1], list[numbers_() % n]);
        return list;
    }

private:
    std::mt19937_64 numbers_;
};

int levelOf(int number) {
    // Number 1 gets level 40 and number 1000 level 2, with a steep drop at first: for number 100,
    // (99 / 999)^0.4 is about 0.40, and 40 - 38 * 0.40 rounds to 25. Number 500 is already down to
    // 11.
    const double down = std::pow((number - 1.0) / (kMadeCommanders - 1), kSteepness);
    return static_cast<int>(std::lround(kHighestLevel - (kHighestLevel - kLowestLevel) * down));
}

// Each pair of the table's names comes once. All are longer than a player's may be.
void christen(Player& player, int64_t seed, int number) {
    constexpr uint64_t kStride = 389;  // a prime, so that it passes every pair before it comes round
    std::vector<TableRow> names;
    for (const TableRow& row : table("Rival_Names")) names.push_back(row);
    if (names.empty()) return;
    const uint64_t count = names.size();
    // With 100 rows there are 20000 pairs. Seed 5 and number 7 give 5 + 2723 = 2728: even, so
    // gender 0, then 1364 splits into the first name of row 64 and the family name of row 13.
    const uint64_t pair = (static_cast<uint64_t>(seed) + kStride * static_cast<uint64_t>(number)) % (2 * count * count);
    player.gender = static_cast<int>(pair % 2);
    player.name =
        names[pair / 2 % count].s(player.gender == 1 ? "Male" : "Female") + ' ' + names[pair / 2 / count].s("Family");
}

Soldier trained(const Player& owner, const TableRow& unit, Dice& dice) {
    Soldier soldier = recruit(unit.i("Id"), owner.guid + '-' + unit.s("Id"));
    soldier.level = std::max(1, owner.level - dice.below(kMostBehind + 1));
    // An owner of level 31 adds 0 to 5 before the division by 12, so the soldier gains two stars,
    // or three with the highest throw.
    soldier.star = std::min(soldier.star + (owner.level + dice.below(kLevelsForStar / 2)) / kLevelsForStar, kMostStars);
    soldier.quality = std::min(soldier.quality + soldier.level / kLevelsForQuality, unit.i("MaxQuality"));
    // The levels since the last step in quality fill the slots from 1 upwards: level 20 is 4 past
    // 16, which is half of them. madeStrengths relies on this, as it tells worn gear apart by its
    // count alone.
    for (int slot = 1; slot <= kSoldierSlots * (soldier.level % kLevelsForQuality) / kLevelsForQuality; ++slot)
        soldier.worn.insert(slot);
    return soldier;
}

// The dearer kinds stand later in the table, and come with the level. The rankings count reserves too, so he keeps
// some as a player would: the higher his level, the more of the kinds that his formation has no place for.
void mobilise(Player& player, Dice& dice) {
    // At level 2 he knows 4 kinds and wants 2 soldiers; at level 40 it is 17 kinds and 11
    // soldiers, unless kMostSoldiers is lower.
    const auto known = static_cast<size_t>(kKindsAtFirst + player.level / kLevelsForKind);
    const auto wanted = static_cast<size_t>(std::max(kFewestSoldiers, 1 + player.level / kLevelsForSoldier));
    std::vector<int> kinds;
    for (const TableRow& unit : table("Solr_Soldier")) {
        if (isRecruitable(unit) && kinds.size() < known) kinds.push_back(unit.i("Id"));
    }
    std::map<int, size_t> inRow;
    for (const int id : dice.shuffled(kinds)) {
        const TableRow unit = table("Solr_Soldier").find("Id", id);
        const bool hasPlace =
            player.formation.soldiers.size() < std::min(wanted, kMostSoldiers) && inRow[unit.i("Space")]++ < kMostInRow;
        // A kind without a place joins the reserves with a chance of level / 40, a quarter at
        // level 10 and surely at 40. Only such kinds cost a throw.
        if (!hasPlace && dice.below(kHighestLevel) >= player.level) continue;
        player.soldiers.push_back(trained(player, unit, dice));
        if (hasPlace) player.formation.soldiers.push_back(player.soldiers.back().guid);
    }
}

// The quick half of a commander: who he is, his soldiers, and the levels that his gear and skills are yet to get.
struct Draft {
    Player player;
    int gearLevel = 0, skillLevel = 0;
};

// Guid and level are set before mobilise, since trained reads both. A throw added or moved in here
// changes the commanders of every existing seed.
Draft draftOf(int64_t seed, int number, Dice& dice) {
    Draft draft;
    Player& player = draft.player;
    player.guid = madeGuid(number);
    player.level = levelOf(number);
    christen(player, seed, number);
    draft.gearLevel = std::max(1, player.level - dice.below(kMostBehind + 1));
    draft.skillLevel = player.level - dice.below(kMostBehind + 1);
    mobilise(player, dice);
    return draft;
}

Player make(int64_t seed, int number) {
    Dice dice(seed, number);
    Draft draft = draftOf(seed, number, dice);
    Player player = std::move(draft.player);
    equipUpTo(player, draft.gearLevel);
    teachUpTo(player, draft.skillLevel);

    Formation& formation = player.formation;
    formation.skills = dice.shuffled(battleSkills(player));
    if (formation.skills.size() > kMostSkills) formation.skills.resize(kMostSkills);
    // There is no break, so the last allowed form in the shuffled order stays, which gives all
    // allowed ones the same chance.
    for (const int form : dice.shuffled({LIFE_GROUND, LIFE_SKY, MACHINE_GROUND, MACHINE_SKY})) {
        if (isAllowed(player, {form, {}, {}})) formation.form = form;
    }
    const bool showsSoldier = !player.soldiers.empty() && dice.below(2) == 0;
    player.icon = (showsSoldier ? table("Solr_Soldier").find("Id", player.soldiers.front().id)
                                : table("Cmad_Commander").find("Id", commanderId(player.gender)))
                      .s("Icon");
    return player;
}

// Writes the clock's time into the world when there is no seed yet, so even asking for a name
// settles who all the commanders are.
int64_t seedOf(World& world) { return world.seed != 0 ? world.seed : world.seed = engine::wallClock().seconds(); }

void addSoldier(Strength& strength, const Soldier& soldier, const SoldierInfo& info) {
    const bool isGround = info.battle_info().positionarea() == UnitTemplate::kGround;
    (isGround ? strength.ground : strength.sky) += info.fight();
    strength.stars += soldier.star;
}

}  // namespace

const Player& madeCommander(Players& players, int number) {
    const auto [entry, isNew] = players.made.try_emplace(number);
    if (isNew) entry->second = make(seedOf(players.world), number);
    return entry->second;
}

int numberAsStrongAs(Players& players, int fight) {
    // Halves the range until it holds the first commander who isn't stronger than the given value,
    // which makes at most ten of them. If all are stronger, the last number comes back.
    int strong = 1, weak = kMadeCommanders;
    while (strong < weak) {
        const int middle = (strong + weak) / 2;
        const Player& rival = madeCommander(players, middle);
        if (fightOf(rival, rival.formation) > fight)
            strong = middle + 1;
        else
            weak = middle;
    }
    return strong;
}

bool winsByChance(int attack, int defence) {
    // The chance is attack² / (attack² + defence²): 100 against 50 gives 10000 / 12500, or 0.8.
    // With an attack of 0 he can't win, not even against 0.
    const double weight = std::pow(attack, 2);
    return engine::randomFraction() * (weight + std::pow(defence, 2)) < weight;
}

Strength strengthOf(const Player& player) {
    Strength strength{abilityOf(player).fight()};
    for (const Soldier& soldier : player.soldiers) addSoldier(strength, soldier, infoOf(soldier));
    return strength;
}

// Many have the same gear and the same soldiers, so each is weighed only once.
std::vector<Strength> madeStrengths(Players& players) {
    const int64_t seed = seedOf(players.world);
    // Each key has to name whatever sets the fight value of a drafted commander or soldier apart;
    // a new trait that counts must join it, or different ones would share a value.
    std::map<std::tuple<int, int, int>, int> commanders;
    std::map<std::tuple<int, int, int, int, size_t>, SoldierInfo> soldiers;
    std::vector<Strength> all;
    for (int number = 1; number <= kMadeCommanders; ++number) {
        Dice dice(seed, number);
        auto [player, gearLevel, skillLevel] = draftOf(seed, number, dice);
        int& fight = commanders[{player.gender, player.level, gearLevel}];
        if (fight == 0) {
            equipUpTo(player, gearLevel);
            fight = abilityOf(player).fight();
        }
        Strength& strength = all.emplace_back(Strength{fight});
        for (const Soldier& one : player.soldiers) {
            SoldierInfo& info = soldiers[{one.id, one.level, one.star, one.quality, one.worn.size()}];
            // A new entry in the map has no fight value set, which marks it as not weighed yet.
            if (!info.has_fight()) info = infoOf(one);
            addSoldier(strength, one, info);
        }
    }
    return all;
}

std::string madeName(Players& players, int number) {
    Player named;
    christen(named, seedOf(players.world), number);
    return named.name;
}

int numberOf(const std::string& guid) {
    if (guid.compare(0, kGuidStart.size(), kGuidStart) != 0) return 0;
    int number = 0;
    std::from_chars(guid.data() + kGuidStart.size(), guid.data() + guid.size(), number);
    // Turning the number back into text refuses guids that only start like a commander's:
    // "made-7-12", in the form of a soldier's, parses as 7 but isn't equal to "7", and neither is
    // "made-007".
    const bool isMade =
        number >= 1 && number <= kMadeCommanders && guid.substr(kGuidStart.size()) == std::to_string(number);
    return isMade ? number : 0;
}

const Player* findRival(Players& players, const std::string& guid) {
    const int number = numberOf(guid);
    return number != 0 ? &madeCommander(players, number) : players.byGuid(guid);
}

const Player* rivalNamed(Players& players, const std::string& name) {
    for (const Player* const player : players.commanders()) {
        if (player->name == name) return player;
    }
    Player made;
    // Real players have been tried first. This loop only christens, writing over the same Player
    // each time, and the full commander is made for the match alone.
    for (int number = 1; number <= kMadeCommanders; ++number) {
        christen(made, seedOf(players.world), number);
        if (made.name == name) return &madeCommander(players, number);
    }
    return nullptr;
}

SoldierIconInfo iconOf(const Soldier& soldier) {
    SoldierIconInfo icon;
    icon.set_prototype_id(static_cast<uint32_t>(soldier.id));
    icon.set_level(static_cast<uint32_t>(soldier.level));
    icon.set_star(static_cast<uint32_t>(soldier.star));
    icon.set_quality(static_cast<uint32_t>(soldier.quality));
    return icon;
}

int formId(const Player& player, int form) {
    return KovCommandManager::GetCTempIdFromCType(static_cast<CommanderFormType>(form),
                                                  static_cast<KovGender>(player.gender));
}

}  // namespace server
