#pragma once
#include <vector>

#include "Classes/ui/lists/Grid.h"

class KovActivity;
class KovTask;

// The new-server event: pages of tasks that open one after the other, over a banner that counts towards its grand
// prize.
class KovActivityNewServer : public engine::Layer {
public:
    static KovActivityNewServer* create(const KovActivity& event);
    bool init(const KovActivity& event);

private:
    void onTaskUpdate();
    void onTabButton(size_t index);
    void switchToTab(size_t index);
    void showTabs();
    void updateProgress();

    const KovActivity* event_ = nullptr;
    size_t selected_ = 0;
    std::vector<KovTask*> tasks_;  // of that page, as they are listed
    engine::ScrollView* tabs_ = nullptr;
    Grid* table_ = nullptr;
    engine::Node* banner_ = nullptr;
};
