#pragma once
#include <optional>
#include <vector>

#include "Classes/economy/signin/KovSignManager.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

class Grid;

// The month's calendar. A tap on the day that is due signs in; the others tell what they hold.
class KovSignLayer : public KovBaseView {
public:
    static KovSignLayer* create();
    bool init();

private:
    void refreshUI();
    void refreshTotalDay();
    void addItem(engine::Node& cell, const KovSignDayData& day);
    void showRewardLayer();
    void showVipError();
    static void showRuleLayer();

    HeldSheets sheets_{"i18n/Image/Sign/Sign.plist", "Image/Sign/Sign.plist"};
    engine::Node* totalPlate_ = nullptr;
    Grid* calendar_ = nullptr;
    std::vector<KovSignDayData> days_;
    int reached_ = 0;  // days up to today's; the calendar scrolls only to a new one
    // The last that was due: what an answer speaks of, also when midnight has come between it and the tap.
    std::optional<KovSignDayData> due_;
};
