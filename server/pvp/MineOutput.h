#pragma once
#include "Classes/framework/data/Table.h"
#include "server/player/Goods.h"

// What a mine holds at a given time. Nothing runs while it digs, so it also digs while the server is off.
namespace server {

TableRow mineKind(int kind);
int diggingTime(int kind);           // seconds
Good yieldOf(int kind, int amount);  // so much of what it digs

struct Output {
    int amount = 0;              // without what was robbed
    int left = 0, nextGain = 0;  // seconds; both at least 1 while it digs, and 0 when it is dug out
};
Output outputOf(const Mine& mine, int64_t time);
Output outputOf(const Mine& mine);  // now

// One of the kinds, which leaves the list; the table tells how often each comes. 0 if none can.
int drawKind(std::vector<int>& kinds);
std::vector<int> allMineKinds();

}  // namespace server
