#pragma once
#include <optional>
#include <vector>

#include "battle.pb.h"
#include "server/Player.h"
#include "server/machinery/Session.h"

// A battle is fought in the game; the server says what it begins with, and hears how it has ended. Whoever offers
// battles checks the challenge, opens one here, and gets a line in `settle` (Battles.cpp) for what follows from it:
//     openPveBattle(session, player, BST_DupRes, encounterOn(1431001));
//     openPvpBattle(session, player, BST_Area, rival);
namespace server {

// Waves of monsters.
struct Encounter {
    int subject = 0;                      // what its source will know it by: a field, a monster
    std::vector<std::vector<int>> waves;  // of soldier templates
    int level = 1, quality = 1;
    int boss = 0;  // the template that carries the items; without one, the last monster does
    Spoils spoils;
};
Encounter encounterOn(int field);  // of a chapter or a dungeon; its drops are rolled now

// The terms of a fight against another commander.
struct Duel {
    int subject = 0;                   // a rank, a floor, a mine
    std::optional<Formation> defence;  // the rival's general formation unless given
    Condition condition;               // the rival's; his fallen soldiers stay away
    int dollars = 0;                   // for a win
};

// Both replace the battle that was open, and send the start.
void openPveBattle(Session& session, Player& player, RuvEntity::BattleSourceType source, const Encounter& encounter);
void openPvpBattle(Session& session, Player& player, RuvEntity::BattleSourceType source, const Player& rival,
                   const Duel& duel = {});

struct Outcome {
    bool isWon = false;
    int stars = 0;
    Condition own, rival;
};
// Nothing for a report that is about another battle, or that no battle can have ended with.
std::optional<Outcome> outcomeOf(const OpenBattle& battle, const RuvEntity::CMD_BATTLE_CTS_BATTLEEND& report);

}  // namespace server
