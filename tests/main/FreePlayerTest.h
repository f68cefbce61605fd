#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "tests/main/NewcomerTest.h"

class KovArms;
class KovBattleField;
class KovTask;

// A newcomer who pays nothing and goes on playing. At each visit he fetches what waits for him, spends what he has, and
// fights until his stamina is used up. He decides by what the game shows, asks for it as the screens do, and fights
// real battles; nothing is given to him.
class FreePlayerTest : public NewcomerTest {
protected:
    void rest(int hour);  // until the clock next shows it
    void visit();         // from the city

    static int level();
    static int dollars();
    static int gold();
    static int stamina();
    static constexpr int kNoField = 0;
    static int power(int field = kNoField);  // of those who go into battle there

    struct Tally {
        int won = 0, lost = 0, swept = 0;
        int upgrades = 0;
        int64_t earned = 0;  // dollars
    };
    Tally tally;

private:
    void ask(const std::function<void()>& request);
    void countMoney();
    void countFights();
    void study();

    // --- FreePlayerTestChores.cpp ---
    void collect();
    void fetch(std::vector<KovTask*> tasks);
    void openChests();
    void draw();
    void empty();
    void spend();
    void dress();
    void feed();
    void lineUp(int field);
    static bool isAskedFor(const KovArms& soldier, int field);
    static std::vector<KovArms*> armyFor(int field);  // once it has beaten him; kNoField for any other fight
    std::vector<KovArms*> pupils() const;
    std::set<int> wishes() const;  // items that would bring his soldiers on

    // --- fights; each answers whether there was one ---
    bool fightRival();
    bool fightMonster();
    bool fightElite();
    bool fightForSupplies();
    bool fightOn();  // the next field, or one that he knows
    bool attack(KovBattleField& field);
    bool sweep(const KovBattleField& field);
    bool fight(const std::function<void()>& challenge);
    void keepFiles();
    bool dares(const KovBattleField& field) const;

    int purse_ = 0;
    int monsters_ = 0;             // in this visit
    std::set<int> known_;          // hints that he has left alone
    std::map<int, int> defeats_;   // by field that he hasn't won since, the power that wasn't enough
    std::set<std::string> files_;  // that stay loaded
};
