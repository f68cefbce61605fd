#pragma once
#include <map>

class Table;

// What a purchase costs that gets dearer with each one of the same day. After the last step the price stays.
class PriceLadder {
public:
    PriceLadder() = default;
    PriceLadder(const Table& table, const char* countColumn, const char* priceColumn);

    int priceAfter(int purchases) const;  // of the next one; -1 without a table

private:
    std::map<int, int> prices_;
};
