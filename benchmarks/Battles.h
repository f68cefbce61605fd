#pragma once
#include <vector>

#include "benchmarks/Starts.h"
#include "server/battle/Battles.h"

// Battles that begin without the screens that lead to them. The doors close with the next frames.

constexpr int kLastField = 1410206;  // of the campaign, which the veteran has yet to win

void challenge(int field);  // of a chapter, by the game's own request

// The server sends these unasked.
void startEncounter(PracticeGame& game, RuvEntity::BattleSourceType source, const server::Encounter& encounter);
void startDuel(PracticeGame& game, RuvEntity::BattleSourceType source);  // against another veteran

struct BattleKind {
    const char* name;
    void (*start)(PracticeGame& game);
    From from = From::city;
};
extern const std::vector<BattleKind> kBattles;  // one of each kind

bool showsResult();
constexpr const char* kLeaveResult = "tap \"OK\" \n gone \"Stats\"";  // a script
