#pragma once
#include <string>
#include <vector>

#include "Classes/player/items/KovReward.h"
#include "engine/nodes/Node.h"

// What one swept fight has brought, or the whole sweep on top of its fights.
struct KovSweepReward {
    int experience = 0, dollars = 0;
    std::vector<KovReward> items;  // each kind once
};

// The part of a sweep's result that shows one such reward. All on it is hidden at first, for the popup to bring in.
class KovSweepAnimation : public engine::Node {
public:
    static constexpr float kWidth = 420, kIconScale = 0.8f;

    static KovSweepAnimation* createFight(int number, const KovSweepReward& reward);  // from 1
    static KovSweepAnimation* createExtra(const KovSweepReward& reward);

    void showAll();  // at once, whatever is under way

    engine::Node* title = nullptr;
    std::vector<engine::Node*> icons;
    engine::Node* tips = nullptr;  // in place of icons
    engine::Node* exp = nullptr;   // of a fight

private:
    void layOut(const std::string& words, engine::Color color, const std::vector<KovReward>& items, float below);
    void addExp(const KovSweepReward& reward);
    engine::Node* addHidden(engine::Node* part, engine::Point at);
};
