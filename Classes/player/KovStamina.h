#pragma once
#include "Classes/framework/data/Property.h"
#include "Classes/player/Regeneration.h"

// The player's stamina: what the server told last, and what has come back since.
class KovStamina {
public:
    void checkTime(int stamina, int maxStamina);  // it comes back from there, the first point after nCoolTime

    int getnCurrStamina() const { return supply_.points(); }
    int getnCurrMaxStamina() const { return supply_.limit(); }
    int getnTotalCoolTime() const { return supply_.untilFull(); }

    KOV_PROPERTY(int, nCoolTime)     // seconds to the next point, when the server told
    KOV_PROPERTY(int, nHasBuyCount)  // today
    KOV_PROPERTY(int, nTotalBuyCount)

private:
    Regeneration supply_;
};
