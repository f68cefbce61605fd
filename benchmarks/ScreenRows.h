#pragma once
#include <vector>

#include "benchmarks/Starts.h"

// A screen, or something that is done on it, and how a player gets there.
struct ScreenRow {
    std::string name;
    std::string way;   // to where its button is; not measured
    std::string open;  // ends with an `until` of its words, where it has any
    From from = From::city;
    void (*call)() = nullptr;  // opens what has no button, before the way
};

extern const std::vector<ScreenRow> kScreens;  // all of the game; a new one gets a row

// Goes all but the last step, from where the row begins.
void approach(PracticeGame& game, const ScreenRow& row);
