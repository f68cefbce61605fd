#pragma once
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/ui/lists/Grid.h"

// An exchange that was made.
class KovDollarResult {
public:
    KovDollarResult(int gold, int dollars, int multiplier) : nGold(gold), nDollar(dollars), nMultiply(multiplier) {}

    KOV_PROPERTY(int, nGold)
    KOV_PROPERTY(int, nDollar)
    KOV_PROPERTY(int, nMultiply)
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
