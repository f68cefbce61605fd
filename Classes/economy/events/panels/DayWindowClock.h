#pragma once
#include <functional>

#include "Classes/framework/time/KovCountDown.h"
#include "Classes/ui/Place.h"

class KovActivity;

// The time that is left of today, in an event that counts by the day. It tells of each day that it comes to count, at
// once of the present one; after the last it stays at zero.
class DayWindowClock : public engine::Node {
public:
    using DayBegan = std::function<void(const KovActivity& day)>;

    static DayWindowClock* create(const KovActivity& event, const Spot& words, DayBegan began);
    bool init(const KovActivity& event, const Spot& words, DayBegan began);

private:
    void update();

    const KovActivity *event_ = nullptr, *day_ = nullptr;
    DayBegan began_;
    engine::Label* words_ = nullptr;
    engine::Ref<KovCountDown> ticks_;
};
