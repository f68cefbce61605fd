#pragma once
#include <vector>

#include "tests/battle/BattleTest.h"

// A new player on his first day, in the first battle. `learn` plays him by the tutorial: he presses what it marks, and
// nothing else while something is marked.
class NewcomerTest : public BattleTest {
protected:
    // As the tutorial knows them.
    static constexpr int kCampaign = 1340003, kEnter = 1340028, kFormation = 1340030, kFight = 1340033;
    static constexpr int kFields[] = {1340029, 1340069, 1340039, 1340040, 1340052,
                                      1340064, 1340067, 1340068, 1340077};  // of the first chapter

    // A button with an open step.
    struct Mark {
        engine::Ref<engine::Node> button;
        int step = 0;
        bool isForced = false;
    };

    void SetUp() override;
    void pressStart();  // in a game that begins anew

    void learn();                            // through talks and battles, until the city rests
    void go(const std::vector<int>& menus);  // from the city, and learns on
    void fightNextField() { go({kCampaign, kEnter, kFields[player().passed.size()], kFight}); }

    // Sees each mark before it is pressed; answers whether that changed the screen.
    virtual bool meet(const Mark&) { return false; }
    virtual void hasPressed(const Mark&) {}

private:
    bool press(engine::Node& button, bool isForced = false);
    bool follow();
};
