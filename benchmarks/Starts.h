#pragma once
#include "benchmarks/PracticeGame.h"

// Where the way to a screen begins.
enum class From {
    launch,  // the first frame of all
    login,
    city,
    leaving,     // the city, for the login or a battle
    largeCity,   // of a player with 30 chapters, 200 soldiers and 500 kinds of item: for all screens that list them
    inNeed,      // the large player without golden tools and a medic's handbooks
    promotions,  // the large player, whose soldiers wear all their gear, with handbooks for another star
    newLevel,    // five at once, which open four features
    attacked,    // in the arena, so often that its log is full
    towerTop,    // with the last box to be opened
    miner,       // with a mine in the first slot, and a full log
    monster,     // who comes into the city
    fullBox,     // of letters, and with more that wait
    chat,        // with a world channel that is full of long lines
    guild,       // a full one, which the player leads
};

constexpr const char* kAtLogin = "until \"Home beach\"";  // a script

// Leads there, from the first frame or from the login screen.
void begin(PracticeGame& game, From from);
