#pragma once
#include <optional>

#include "server/Player.h"
#include "server/machinery/Session.h"

class TableRow;

// Main, daily and event tasks are rows of Quest_PrototypeConfig. Besides what the game reads, a row has these columns:
//     Deed     what it counts, by the name below      Subject  only deeds of this subject count; 0 or none for all
//     Target   how many finish it                     Rewards  as the Items of Glob_RewardConfig
//     After    a task that must be fetched first      Level    of the commander, from which on it is listed
//     Hours    "12|14": it is finished between these hours and gone afterwards, and counts nothing
//     Event    its row of Activity_Config             Page     its row of Activity_NewServerPage
namespace server {

enum class Deed {
    // These add up.
    normalWin,  // a sweep is a win too; the subject is the field
    eliteWin,
    supplyWin,  // in a dungeon, which is the subject
    trainingWin,
    arenaFight,
    towerFloor,
    skillRaised,
    equipmentRaised,  // the commander's
    equipmentAdvanced,
    soldierRaised,  // by a star or a quality
    soldierEquipped,
    manualRead,
    draw,      // the amount is that of the cards, the subject the type of the box
    exchange,  // in the dollar factory
    purchase,  // the subject is the shop
    signIn,
    goldSpent,
    rechargedAmount,
    recharge,  // one payment; the subject is the good

    // These count once a day at most. Nobody needs to tell of a login.
    rechargeDay,
    loginDay,

    // These are read off the player, whenever he has come by them; `countDeed` only makes the tasks look again.
    level,
    fieldPassed,   // the row's BattleField
    stars,         // in all chapters
    soldierKinds,  // that he owns
    soldierLevel,  // the highest
    soldierStar,
    ultimateCard,
    pageTasks,  // the finished ones on the pages of the new-server event
};
std::optional<Deed> deedOf(const TableRow& task);

// Tells the game of the tasks that have changed by it.
void countDeed(Session& session, Player& player, Deed deed, int amount = 1, int subject = 0);

bool isWaiting(const Player& player, int task);    // to be fetched
bool hasCounted(const Player& player, Deed deed);  // ever, of those that add up

void sendTasks(Session& session, Player& player);  // all that the player has reached, with their rewards
void resumeTasks(Player& player);  // in their present rounds, when the clock was ahead and has come back
void updateTasks(Session& session, Player& player);  // what has changed since the game heard of them
void turnHour(Session& session, Player& player);     // the same when an hour has struck since

// An event's task (Type 4 to 6) is always listed, but counts and can be fetched only while it runs. In a round of
// another number it begins anew.
struct TaskRound {
    bool isRunning = false;
    int number = 0;
    bool isOver = false;  // what is read off the player still shows then
};
TaskRound roundOf(const Player& player, const TableRow& task);  // the events answer this

}  // namespace server
