#pragma once
#include <vector>

#include "Classes/ui/lists/Grid.h"

class KovActivity;
class KovTask;

// The tasks of an event, or of one of its days, as a list with those on top that can be fetched.
class KovActivityRecharge : public engine::Layer {
public:
    static KovActivityRecharge* create(const KovActivity& event);
    bool init(const KovActivity& event);

private:
    void onTaskUpdate();

    const KovActivity* event_ = nullptr;
    std::vector<KovTask*> tasks_;  // as they are listed
    Grid* table_ = nullptr;
};
