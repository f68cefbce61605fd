/*
 * Maps the number of a purchase to its price, as read from two columns of a table.
 */
#include "Classes/player/PriceLadder.h"

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/data/Table.h"

PriceLadder::PriceLadder(const Table& table, const char* countColumn, const char* priceColumn) {
    for (const TableRow& row : table) prices_[row.i(countColumn)] = row.i(priceColumn);
}

int PriceLadder::priceAfter(int purchases) const {
    // After 2 purchases the price of number 3 is looked up; a number without a row costs as much
    // as the highest one.
    return prices_.empty() ? -1 : lookUp(prices_, bounded(purchases + 1LL), prices_.rbegin()->second);
}
