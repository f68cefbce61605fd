#pragma once
#include <string>
#include <vector>

#include "common.pb.h"
#include "server/machinery/Players.h"

// Whom a player meets in arena, tower, mines and rankings: the other players, and commanders that the computer makes.
namespace server {

constexpr int kMadeCommanders = 1000;

// From number 1, the strongest. The same for as long as the players' file lasts, which holds only their seed. His
// general formation is the one that he defends with.
const Player& madeCommander(Players& players, int number);
int numberAsStrongAs(Players& players, int fight);  // about: neighbours differ by chance

// A fight that no game plays, between two fight values: twice the other's wins four times in five.
bool winsByChance(int attack, int defence);

// What a commander and all his soldiers are worth, in a formation or not.
struct Strength {
    int commander = 0, sky = 0, ground = 0;  // fight values
    int stars = 0;
};
Strength strengthOf(const Player& player);
std::vector<Strength> madeStrengths(Players& players);  // of all, from number 1, and far quicker than making them

int numberOf(const std::string& guid);                                // of a made commander; 0 for any other guid
const Player* findRival(Players& players, const std::string& guid);   // of either kind, or null
const Player* rivalNamed(Players& players, const std::string& name);  // the same by his name
std::string madeGuid(int number);                                     // this and his name without making him
std::string madeName(Players& players, int number);

RuvEntity::SoldierIconInfo iconOf(const Soldier& soldier);  // without his health
int formId(const Player& player, int form);                 // the commander's template in a CommanderFormType

}  // namespace server
