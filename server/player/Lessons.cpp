// When each lesson opens. A forced one leaves no way out, so it opens only while every press that it asks for works.
#include "server/player/Lessons.h"

#include <algorithm>

#include "server/State.h"
#include "server/battle/Formation.h"
#include "server/campaign/Fields.h"
#include "server/economy/Calendar.h"
#include "server/economy/Draws.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"
#include "server/player/Training.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

namespace {

constexpr int kFirstField = 1410001, kSecondField = 1410002, kThirdField = 1410003, kFourthField = 1410004;
constexpr int kLastOfFirstChapter = 1410009, kFirstEliteField = 1420001, kFirstEliteChapter = 1400101;
constexpr int kFirstMission = 129101001, kDailyDrawTask = 129202001;
constexpr int kRifleman = 102001;

// The constant is a template argument, so that each instance takes nothing but the player and can
// stand in the table of `lessons` as a condition.
template <int lesson>
bool isOver(Player& player) {
    return player.lessons.count(lesson) > 0;
}

template <int field>
bool hasPassed(Player& player) {
    return player.passed.count(field) > 0;
}

template <Deed deed>
bool hasTried(Player& player) {
    return hasCounted(player, deed);
}

// Whether the stamina lasts for one normal fight. `shortageOf` answers with an error code, and
// Success counts as false, hence the negation.
bool canFight(Player& player) { return !shortageOf(player, {{Stamina, setting("ChapterNormalUseStamina")}}); }

// --- soldiers ---

// He stands in the city while he is in the formation.
const Soldier* riflemanInCity(const Player& player) {
    // Takes the first rifleman in the order of the formation. Null when none is in it, even if the
    // player owns one, so callers have to check.
    for (const std::string& guid : player.formation.soldiers) {
        const Soldier* const soldier = findSoldier(player, guid);
        if (soldier && soldier->id == kRifleman) return soldier;
    }
    return nullptr;
}

bool canEquipRifleman(Player& player) {
    const Soldier* const soldier = riflemanInCity(player);
    if (!soldier || soldier->worn.count(1) || !hasPassed<kFirstField>(player)) return false;
    // The row for his present quality names the piece for the first slot. That name is an id among
    // the equipment but an ActionId among the items, while the bag counts by item id, so it has to
    // be translated before the bag can be asked.
    const std::string piece =
        table("Solr_SoldierQuality").find("Id", kRifleman, "Quality", soldier->quality).s("EquipHole1");
    const int item = table("Prop_ItemPrototype").find("ActionId", piece).i("Id");
    return player.bag.count(item) && soldier->level >= table("Prop_ItemEquipment").find("Id", piece).i("LimitLevel");
}

bool hasEquippedRifleman(Player& player) {
    const Soldier* const soldier = riflemanInCity(player);
    return soldier && soldier->worn.count(1) > 0;
}

// All slots must be filled, a row for the next quality must exist, and the dollars must suffice.
// The price stands in the row of the present quality, not in the next one.
bool canPromoteRifleman(Player& player) {
    const Soldier* const soldier = riflemanInCity(player);
    if (!soldier || static_cast<int>(soldier->worn.size()) < kSoldierSlots) return false;
    const Table& qualities = table("Solr_SoldierQuality");
    const int price = qualities.find("Id", kRifleman, "Quality", soldier->quality).i("Coin");
    return qualities.find("Id", kRifleman, "Quality", soldier->quality + 1) && !shortageOf(player, {{Coin, price}});
}

// Compares each soldier with the quality in his kind's own row, so a promotion of anybody counts,
// not only the rifleman's.
bool hasPromotion(Player& player) {
    return std::any_of(player.soldiers.begin(), player.soldiers.end(), [](const Soldier& soldier) {
        return soldier.quality > table("Solr_Soldier").find("Id", soldier.id).i("Quality");
    });
}

// Looks for one kind that the player doesn't own yet and could pay for now, with both the item and
// the dollars of the row for the star that the kind starts with. Kinds without such a row are
// passed over.
bool canRecruit(Player& player) {
    for (const TableRow& unit : table("Solr_Soldier")) {
        if (!isRecruitable(unit) || ownsKind(player, unit.i("Id"))) continue;
        const TableRow star = table("Solr_SoldierStar").find("Id", unit.i("Id"), "Star", unit.i("Star"));
        const Goods price = {{Item, star.i("Count"), star.i("ItemId")}, {Coin, star.i("Coin")}};
        if (star && !shortageOf(player, price)) return true;
    }
    return false;
}

// The list begins with the strongest, so all of them must have room to grow.
bool canFeedFirstSoldier(Player& player) {
    // The limit for soldiers depends on the commander's level. A single soldier who has reached it
    // closes the lesson, whatever the others could still take.
    const int limit = table("Cmad_LevelUpConfig").find("Level", player.level).i("MaxSoldierLevel");
    const bool isHungry = std::all_of(player.soldiers.begin(), player.soldiers.end(),
                                      [limit](const Soldier& soldier) { return soldier.level < limit; });
    return isHungry && std::any_of(player.bag.begin(), player.bag.end(), [](const auto& item) {
               return experienceIn(table("Prop_ItemPrototype").find("Id", item.first)) > 0;
           });
}

// Room is needed twice, in the formation as a whole and in the row of the soldier who would join.
// If one row is full and another isn't, a spare soldier for the full row doesn't count.
bool hasReserves(Player& player) {
    if (player.formation.soldiers.size() >= kMostSoldiers) return false;
    const auto rowOf = [](const Soldier& soldier) { return table("Solr_Soldier").find("Id", soldier.id).i("Space"); };
    std::map<int, size_t> inRow;
    for (const std::string& guid : player.formation.soldiers) {
        if (const Soldier* const soldier = findSoldier(player, guid)) ++inRow[rowOf(*soldier)];
    }
    return std::any_of(player.soldiers.begin(), player.soldiers.end(), [&](const Soldier& soldier) {
        const auto& chosen = player.formation.soldiers;
        // `inRow` makes an entry of 0 for a row where nobody stands, so an empty row has room.
        return !std::count(chosen.begin(), chosen.end(), soldier.guid) && inRow[rowOf(soldier)] < kMostInRow;
    });
}

bool canReinforce(Player& player) {
    // Only between the third and the fourth field: passing the fourth also marks this lesson as
    // done in the table below.
    return hasPassed<kThirdField>(player) && !hasPassed<kFourthField>(player) && hasReserves(player) &&
           canFight(player);
}

// --- the commander ---

bool canRaiseFirstSkill(Player& player) {
    const std::vector<int> known = battleSkills(player);
    if (known.empty()) return false;
    const Table& levels = table("Cmad_CommanderSkillConfig");
    // Levels of a skill have ids in sequence, so the next one is the id plus 1. The cost is read
    // from the present level, but the commander's level needed from the next.
    const TableRow now = levels.find("Id", known[0]), next = levels.find("Id", known[0] + 1);
    const Goods price = {{SkillPoint, now.i("SkillPoint")}, {Coin, now.i("Coin")}};
    return next && player.level >= next.i("UpgradeLevel") && !shortageOf(player, price);
}

// Repeats for slot 1 the checks that `plan` in Equipment.cpp makes for strengthening, and must
// change with them. If ids 7 and 8 differ in Quality, a piece 7 can't be strengthened but only
// advanced, so the answer is no. The level that opens equipment isn't checked here, as the
// lesson's own row demands it.
bool canStrengthenFirstPiece(Player& player) {
    const auto piece = player.equipment.find(1);
    if (piece == player.equipment.end()) return false;
    const TableRow now = table("Cmad_Equipment").find("Id", piece->second);
    const TableRow next = table("Cmad_Equipment").find("Id", piece->second + 1);
    return next && next.i("Quality") == now.i("Quality") && player.level >= now.i("LimitLevel") &&
           !shortageOf(player, {{Coin, now.i("Coin")}});
}

// The hints are at the third and fourth place of the list.
bool hasSpareSkill(Player& player) {
    const std::vector<int> known = battleSkills(player);
    const std::vector<int>& chosen = player.formation.skills;
    // Needs a free place in the formation and a third known skill that isn't chosen; the size is
    // tested before `known[2]` is read.
    return chosen.size() < kMostSkills && known.size() > 2 && !std::count(chosen.begin(), chosen.end(), known[2]);
}

// --- the rest ---

template <int lottery>
bool isDrawFree(Player& player) {
    const CMD_CARDLOTTERY_STC_LOTTERYINFO all = freeDraws(player);
    for (const LotteryInfo& draws : all.info()) {
        // A free draw must be left and its waiting time must be over. A lottery that isn't listed
        // counts as not free.
        if (draws.type() == lottery) return draws.remaincount() > 0 && draws.remiantime() == 0;
    }
    return false;
}

bool isBlueSoldierFree(Player& player) {
    return isOver<kYellowLesson>(player) && isDrawFree<kBlueDraw>(player) && holdsNewSoldier(player, kBlueDraw);
}
// Asks for the free draw of this lottery alone. The deed that ends the yellow lesson wouldn't do,
// since it doesn't tell which lottery was drawn.
bool hasDrawnBlue(Player& player) { return player.freeDraws.count(kBlueDraw) > 0; }

template <int task>
bool waits(Player& player) {
    return isWaiting(player, task);
}

template <int task>
bool isFetched(Player& player) {
    // A task without a record counts as not fetched.
    const auto record = player.tasks.find(task);
    return record != player.tasks.end() && record->second.isFetched;
}

bool canSweep(Player& player) {
    const auto field = player.passed.find(kThirdField);
    // The field must be passed with all the stars that its row allows; merely having won it isn't
    // enough.
    const bool isMastered = field != player.passed.end() && field->second.stars == fieldOf(kThirdField).i("MaxStar");
    return isMastered && player.bag.count(setting("ChapterSweepItem")) && canFight(player);
}

bool hasMonster(Player& player) { return player.monsters.monster != 0; }
bool hasBeatenMonster(Player& player) { return player.monsters.counted > 0; }

// The balloon over the city.
bool isAdvertised(Player& player) {
    const TableRow event = table("Activity_Config").find("Id", setting("Main_AdActivityId"));
    const auto prize = player.tasks.find(setting("Main_AdTaskId"));
    // Without a record of the task the prize is still to be had, so the balloon counts as long as
    // the event runs on the player's day.
    const bool isFetched = prize != player.tasks.end() && prize->second.isFetched;
    return event && runsOn(player, event, player.day) && !isFetched;
}

bool hasForm(const Player& player, std::initializer_list<CommanderFormType> forms) {
    return std::count(forms.begin(), forms.end(), static_cast<CommanderFormType>(player.formation.form)) > 0;
}
bool wearsArmour(Player& player) { return hasForm(player, {MACHINE_GROUND, MACHINE_SKY}); }
bool flies(Player& player) { return hasForm(player, {LIFE_SKY, MACHINE_SKY}); }

// For lessons that wait for nothing but their level. A null condition would mean the opposite:
// `updateGuides` never opens such a lesson.
bool always(Player&) { return true; }

}  // namespace

// Each row gives the id, the lowest level, the condition to open and the deed that makes the
// lesson needless. Rows with a null condition are opened elsewhere, the first battle by
// `beginGuides`. Where the deed is missing, or is only that the same lesson is over, as for
// recruiting and the guild, no deed ends it early. The list is built anew with each call, so
// callers that search it keep a copy.
std::vector<Lesson> lessons() {
    const int eliteLevel = table("Chapter_Config").find("ID", kFirstEliteChapter).i("LevelLimit");
    // The draws begin with a hint. Whoever follows it at once has them before the rest.
    const int afterDraws = setting("LotteryOpenLevel") + 1;
    // The order is a priority. `updateGuides` goes through it from the top, and once a lesson with
    // a forced first step is open, those further down wait for a later pass. A deed already done
    // closes a lesson even below its level.
    return {
        {kFirstBattle, 1, nullptr},
        {2, 1, canFight, hasPassed<kFirstField>},
        {3, 1, hasPassed<kFirstField>, isOver<kGearLesson>},
        {kGearLesson, 1, canEquipRifleman, hasEquippedRifleman},
        {4, 1, isOver<kGearLesson>, hasPassed<kSecondField>},
        {13, setting("TaskOpenLevel"), waits<kFirstMission>, isFetched<kFirstMission>},
        {kReserveLesson, 2, canReinforce, hasPassed<kFourthField>},
        {kYellowLesson, setting("LotteryOpenLevel"), isDrawFree<kYellowDraw>, hasTried<Deed::draw>},
        {kBlueLesson, setting("LotteryOpenLevel"), isBlueSoldierFree, hasDrawnBlue},
        {kRecruitLesson, afterDraws, canRecruit, isOver<kRecruitLesson>},
        {96, afterDraws, canFeedFirstSoldier, hasTried<Deed::manualRead>},
        {46, afterDraws, canPromoteRifleman, hasPromotion},
        {12, setting("LotteryOpenLevel"), waits<kDailyDrawTask>, isFetched<kDailyDrawTask>},
        {27, afterDraws, isAdvertised},
        {9, setting("DollarFactoryOpenLevel"), always, hasTried<Deed::exchange>},
        {95, setting("OpenUpSkillLevel"), canRaiseFirstSkill, hasTried<Deed::skillRaised>},
        {24, setting("RandomMonsterOpenLevel"), hasMonster, hasBeatenMonster},
        {86, setting("OpenUpEquipmentLevelBattleFieldId"), canStrengthenFirstPiece, hasTried<Deed::equipmentRaised>},
        {92, setting("ArenaOpenLevel"), always, hasTried<Deed::arenaFight>},
        {kGuildLesson, setting("UnionOpenLevel"), always, isOver<kGuildLesson>},
        // Hints only, which may stand beside each other.
        {16, afterDraws, canSweep},
        {kSkillLesson, 1, hasSpareSkill},
        {15, eliteLevel, hasPassed<kLastOfFirstChapter>, hasPassed<kFirstEliteField>},
        {14, setting("RankingListArenaRealTimeOpenLevel"), always},
        {94, setting("Cmd_CAttr_OpenLevel"), always, wearsArmour},
        {6, setting("ResourceOpenLevel"), always, hasTried<Deed::supplyWin>},
        {7, setting("DuplicateOpenLevel"), always, hasTried<Deed::trainingWin>},
        {19, setting("Cmd_CArea_OpenLevel"), always, flies},
        {10, setting("TowerOpenLevel"), always, hasTried<Deed::towerFloor>},
        {11, setting("MiningOpenLevel"), always},
        {kFirstDefeat, 1, nullptr},
    };
}

}  // namespace server
