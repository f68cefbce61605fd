#pragma once
#include "Classes/economy/events/panels/KovActivityRechargeCell.h"

// A row of the new-server event. While its task is under way, it may lead to where that is done.
class KovActivityNewServerCell : public KovActivityRechargeCell {
public:
    static KovActivityNewServerCell* create();

private:
    void showCorner(const KovActivity& event, const KovTask& task) override;
};
