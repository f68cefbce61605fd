#pragma once
#include "benchmarks/PracticeGame.h"

// Makes the game as large as it may grow in years, with copies of what it ships: 30 normal chapters, of which the
// veteran has won all but the last field, and she has 200 soldiers and 500 kinds of item. Before the login.
void enlarge(PracticeGame& game);
