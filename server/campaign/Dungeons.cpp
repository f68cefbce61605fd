// The daily dungeons. Their difficulties share the tries, and keep no stars.
#include "server/campaign/Dungeons.h"

#include <algorithm>

#include "Classes/framework/data/Lookup.h"
#include "server/battle/Formation.h"
#include "server/campaign/Fields.h"
#include "server/economy/Events.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/player/Goods.h"

using namespace RuvEntity;

namespace server {

// The column holds numbers with commas between them, and whole numbers are compared, so 1 isn't
// found in "10,11".
static bool lists(const TableRow& dungeon, const char* column, int number) {
    const std::vector<int> numbers = dungeon.numbers(column, ',');
    return std::count(numbers.begin(), numbers.end(), number) > 0;
}

static bool isOpenToday(const Player& player, const TableRow& dungeon) {
    constexpr int kThursday = 4;  // the first day of 1970, where Monday is 1
    // Day 0 gives (0 + 3) % 7 + 1 = 4, a Thursday. Day 3 gives 7, a Sunday, and day 4 starts again
    // at 1.
    return lists(dungeon, "Weekdays", (player.day + kThursday - 1) % 7 + 1);
}

static int triesUsed(const Player& player, const TableRow& dungeon) {
    return lookUp(player.dungeonTries, dungeon.i("Id"), 0);
}

static bool isSupplyRun(const TableRow& dungeon) { return dungeon.i("Type") == 1; }  // the others are for training

static int staminaOfAWin() { return setting("DupResUseStaminaWon"); }

CMD_DUPRES_STC_BASEINFO dungeons(const Player& player) {
    enum Status { open = 1, closed };
    CMD_DUPRES_STC_BASEINFO list;
    for (const TableRow& dungeon : table("Duplicate_Resources")) {
        DuplicateResInfo& info = *list.add_duplicates();
        info.set_id(dungeon.i("Id"));
        info.set_curcount(triesUsed(player, dungeon));
        info.set_status(isOpenToday(player, dungeon) ? open : closed);
    }
    return list;
}

static TableRow fieldAt(const TableRow& dungeon, int difficulty) {
    const std::vector<int> ids = dungeon.numbers("BattlefieldId", ',');
    // Difficulties count from 1. One outside the list asks for field 0, and obstacleTo() answers
    // an empty row with DupRes_InvalidDifLevel.
    const bool isListed = difficulty >= 1 && difficulty <= static_cast<int>(ids.size());
    return fieldOf(isListed ? ids[static_cast<size_t>(difficulty - 1)] : 0);
}

static ErrorCode obstacleTo(Player& player, const TableRow& dungeon, const TableRow& field, const Formation& army) {
    // The dungeon is checked before the field, because the field was looked up through it and an
    // unknown dungeon would otherwise be reported as a wrong difficulty.
    if (!dungeon) return DupRes_InvalidDupId;
    if (!field) return DupRes_InvalidDifLevel;
    if (!isOpenToday(player, dungeon)) return DupRes_DupIsClosed;
    if (player.level < std::max(dungeon.i("LimitLevel"), field.i("LevelLimit"))) return DupRes_LessLevel;
    if (triesUsed(player, dungeon) >= dungeon.i("DailyCount")) return DupRes_MaxChallengeCount;
    if (!isAllowed(player, army)) return Formation_DataError;
    return shortageOf(player, {{Stamina, staminaOfAWin()}});
}

static void challenge(Session& session, Player& player, const CMD_DUPRES_CTS_CHALLENGE& request) {
    const TableRow dungeon = table("Duplicate_Resources").find("Id", request.duplicateid());
    const TableRow field = fieldAt(dungeon, request.difficultylevel());
    // The form is that of the player's own formation, while soldiers and skills come from the
    // request. That is why isAllowed() has to check this army before the battle opens.
    const Formation army{player.formation.form,
                         {request.soldiers().begin(), request.soldiers().end()},
                         {request.skills().begin(), request.skills().end()}};
    const ErrorCode obstacle = obstacleTo(player, dungeon, field, army);
    // The game gets this answer in either case, and on success it goes out ahead of the message
    // that starts the battle.
    session.reply(obstacle);
    if (obstacle) return;
    const ActivityType event =
        isSupplyRun(dungeon) ? ActivityType_MultiReward_LeaderDungeonID : ActivityType_MultiReward_ForwardBattleID;
    Encounter encounter = encounterOn(field.i("ID"));
    encounter.spoils = withDoubleDrop(player, event, encounter.spoils);
    openPveBattle(session, player, BST_DupRes, encounter);
    // openPveBattle() has noted the soldiers of the player's formation. The ones sent for this
    // fight must replace them, since payAndLearn() trains those whom the battle names.
    player.battle.soldiers = army.soldiers;
}

void settleDungeon(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome) {
    if (!outcome.isWon) return;
    for (const TableRow& dungeon : table("Duplicate_Resources")) {
        // The battle knows its field but not its dungeon, so the dungeon is found by the field.
        // The first that lists it is settled, and the return below ends the search.
        if (!lists(dungeon, "BattlefieldId", battle.subject)) continue;
        // The try is used here and not when the fight starts, and before the push, so that the
        // list shows it.
        ++player.dungeonTries[dungeon.i("Id")];
        session.push(dungeons(player));
        payAndLearn(session, player, battle, staminaOfAWin(), false);
        const Deed deed = isSupplyRun(dungeon) ? Deed::supplyWin : Deed::trainingWin;
        return countDeed(session, player, deed, 1, dungeon.i("Id"));
    }
}

void addDungeons(Handlers& handlers) { handlers.add(challenge); }

}  // namespace server
