#pragma once
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/ui/lists/Grid.h"

// An exchange that was made.
class KovDollarResult {
public:
    KovDollarResult(int gold, int dollars, int multiplier) : nGold(gold), nDollar(dollars), nMultiply(multiplier) {}

    KOV_READONLY(int, nGold)
    KOV_READONLY(int, nDollar)
    KOV_READONLY(int, nMultiply)
};

// The list under the factory's machine: what each exchange cost and brought, with the newest lowest and in sight. It
// shows from the first one on.
class ExchangeHistory : public engine::Node {
public:
    static ExchangeHistory* create();
    bool init();

    void add(const KovDollarResult& result);

private:
    std::vector<KovDollarResult> vResults;
    Grid* list_ = nullptr;
};
