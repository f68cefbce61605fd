#pragma once
#include <deque>
#include <vector>

#include "Classes/economy/factory/ExchangeHistory.h"
#include "Classes/economy/factory/ExchangeRules.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

namespace engine {
class Label;
class MenuItem;
}  // namespace engine

// The machine that makes dollars of gold, once or ten times. At rest it shows the next exchange; those that the server
// has made it plays one after another, and takes no new order meanwhile.
class KovDollarFactoryLayer : public KovBaseView {
public:
    static void open();                      // unless it is open; it takes the place of the recharge screen
    static KovDollarFactoryLayer* create();  // null below the level that opens it, which the player is told
    bool init();

private:
    void addMachine();
    void addDisplay();
    void addButtons();
    void show(int count, int gold, int dollars);
    void onUpdateCountInfo();

    static bool hasRuns(DollarFactoryType type);  // left today
    static bool checkCount(DollarFactoryType type);
    static bool checkGold(DollarFactoryType type);
    static void onOneBtnClick();
    static void onTenBtnClick();
    static void onTenBtnCheck_Ok(int offeredGold, int offeredDollars);

    void runAnimation();
    void runNext();
    void onRound(const KovDollarResult& result);
    void finishAnimation();

    HeldSheets sheets_{"Image/DollarFactory/DollarFactory.plist"};
    engine::Node* frame_ = nullptr;
    engine::Label *count_ = nullptr, *cost_ = nullptr, *dollars_ = nullptr;
    std::vector<engine::MenuItem*> buttons_;                        // once, ten times
    std::vector<std::pair<engine::Sprite*, const char*>> machine_;  // with their animations
    ExchangeHistory* history_ = nullptr;

    bool isPlaying_ = false;
    std::deque<KovDollarResult> steps_;  // yet to be played
    int nShownCount = 0;                 // of the one that is being played
};
