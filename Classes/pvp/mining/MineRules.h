#pragma once
#include <vector>

class Table;

// The arithmetic of the mines. Game and server share it, so that what a screen promises is what the player gets.

// What a formation of some fight value digs out of one kind of mine in an hour.
struct MineYield {
    double raw(int fight) const;
    int perHour(int fight) const;
    int bonusPerHour(int fight) const;  // on top of that

    bool isItem = false;  // or a currency
    int bonus = 0;        // in 100,000
};

int robShare(int output, int percent);

struct RefreshPrice {
    int freeLeft = 0;
    int dollars = 0, gold = 0;  // one of them at most; neither where the table has run out of prices
};

// A day's refreshes of an offer are free at first, then cost dollars, then gold. The last gold price stays.
class RefreshPrices {
public:
    static RefreshPrices of(int free, const Table& rows);

    RefreshPrice after(int refreshes) const;  // of the next one

    int free = 0;
    std::vector<int> dollars, gold;
};
